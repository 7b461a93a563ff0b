/*
 * Three components that read another rectangle each frame and copy its size or position to their
 * own. Where the reference is empty or its object has no rectangle, the two simpler ones do
 * nothing, while TargetSizeFitter still applies its limits to its present size.
 */
#include "ui/widgets/target_followers.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

static Ptr<RectTransform> targetOf(const Ref<SceneObject>& rect)
{
    return rect ? rect->rect() : nullptr;
}

static float limited(float value, float least, float most)
{
    if (least > -1)
        value = std::max(value, least);
    // The upper limit comes last and wins if the two contradict each other.
    return most > -1 ? std::min(value, most) : value;
}

void TargetSizeFitter::SetDirty()
{
    HOTFIX(SetDirty);
    auto target = targetOf(rect);
    // A target 300 wide with a margin of 20 gives 320, which an upper limit of 310 cuts to 310.
    float width = target && size.x > -1 ? target->size().x + size.x : curWidth();
    width = limited(width, minWidth(), preferWidth());
    if (width != curWidth())
        object().rect()->setWidth(width);
    float height = target && size.y > -1 ? target->size().y + size.y : curHeight();
    height = limited(height, minHeight(), preferHeight());
    if (height != curHeight())
        object().rect()->setHeight(height);
}

void TargetRectSize::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    auto target = targetOf(rect);
    auto own = object().rect();
    // Compares the present difference with the wanted margin; the tolerance keeps rounding from
    // setting the size every frame.
    if (target && own && distance(own->sizeDelta() - target->sizeDelta(), size) > 1e-5f)
        own->setSize(target->sizeDelta() + size);
}

void TargetAnchorPosition::onUpdate()
{
    HOTFIX(onUpdate);
    auto target = targetOf(rect);
    auto own = object().rect();
    if (!target || !own)
        return;
    Vector2 place = target->anchoredPosition(), present = own->anchoredPosition();
    // An axis that isn't applied keeps its own value.
    own->setAnchoredPosition({applyX ? place.x : present.x, applyY ? place.y : present.y});
}

} // namespace TQ::UI
