#include "ui/widgets/target_followers.h"

#include "engine/hotfix.h"

namespace TQ::UI {

static Ptr<RectTransform> targetOf(const Ref<SceneObject>& rect)
{
    return rect ? rect->rect() : nullptr;
}

static float limited(float value, float least, float most)
{
    if (least > -1)
        value = std::max(value, least);
    return most > -1 ? std::min(value, most) : value;
}

void TargetSizeFitter::SetDirty()
{
    HOTFIX(SetDirty);
    auto& own = object().addRect();
    auto target = targetOf(rect);
    float width = target && size.x > -1 ? target->size().x + size.x : own.size().x;
    width = limited(width, MinWidthLimit, PreferWidthLimit);
    if (width != own.size().x)
        own.setWidth(width);
    float height = target && size.y > -1 ? target->size().y + size.y : own.size().y;
    height = limited(height, MinHeightLimit, PreferHeightLimit);
    if (height != own.size().y)
        own.setHeight(height);
}

void TargetRectSize::onLateUpdate()
{
    auto target = targetOf(rect);
    auto own = object().rect();
    if (target && own && distance(own->sizeDelta() - target->sizeDelta(), size) > 1e-5f)
        own->setSize(target->sizeDelta() + size);
}

void TargetAnchorPosition::onUpdate()
{
    auto target = targetOf(rect);
    auto own = object().rect();
    if (!target || !own)
        return;
    Vector2 place = target->anchoredPosition(), present = own->anchoredPosition();
    own->setAnchoredPosition({applyX ? place.x : present.x, applyY ? place.y : present.y});
}

} // namespace TQ::UI
