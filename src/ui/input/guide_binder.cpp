/*
 * Keeps a highlight on a target object and waits for the click that ends the step. Binder stores
 * the target and callbacks and adds a click interceptor; onUpdate moves the highlight each frame.
 * A fitting click or disabling leads to OnResultEnd, which clears everything before it calls back,
 * while Release clears without calling. A binder holds one step at a time.
 */
#include "ui/input/guide_binder.h"

#include "app/guide/guide_manager.h"
#include "engine/draw/screen.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"
#include "ui/widgets/ui_tools.h"

namespace TQ::UI {

void GuideBinder::Binder(Ptr<SceneObject> target, OnClickEnd onclick, OnFree onfree)
{
    HOTFIX(Binder, target, onclick, onfree);
    // Binding again replaces the former step, whose callbacks are dropped without being called.
    EventHandler::pointerClickHandler.Remove(onclickid);
    this->target = target;
    this->onclick = std::move(onclick);
    this->onfree = std::move(onfree);
    auto click = [self = Ref(this)](EventHandler::Handler::Data& data) {
        return self && self->OnClick(data);
    };
    onclickid = EventHandler::pointerClickHandler.Add(click, -1);
}

void GuideBinder::SetGuideDesc(const std::string& text)
{
    HOTFIX(SetGuideDesc, text);
    // An empty text hides the description.
    if (guideDescObj)
        guideDescObj->setActive(!text.empty());
    if (guideContentTxt)
        guideContentTxt->setText(text);
}

void GuideBinder::Release()
{
    HOTFIX(Release);
    EventHandler::pointerClickHandler.Remove(std::exchange(onclickid, 0));
    target = nullptr;
    onclick = nullptr;
    onfree = nullptr;
    // Done at once, without waiting for the next update to notice that the target is gone.
    moveAway();
}

/// Shown over it, as a dialog is.
static bool isInFront(const SceneObject& object, const SceneObject& of)
{
    auto rank = [](const SceneObject& object) {
        auto canvas = object.inParents<Canvas>();
        auto camera = canvas ? canvas->camera() : nullptr;
        return std::pair(camera ? camera->depth : 0, canvas ? canvas->currentOrder() : 0);
    };
    // Pairs compare the camera's depth first and the canvas order only on a tie: depth 1 with
    // order 0 is in front of depth 0 with order 5. Equal ranks are not in front.
    return rank(object) > rank(of);
}

/// A forced step takes all other clicks away, but for those on what covers its element.
bool GuideBinder::OnClick(EventHandler::Handler::Data& data)
{
    HOTFIX(OnClick, data);
    if (!target || !data.go)
        return true;
    auto pointer = cast<PointerEvent>(data.eventData);
    auto touched = pointer ? pointer->current.object.get() : nullptr;
    // Either the receiver or the object under the pointer may match, since a click on a part of
    // the target can be received by something else. The click still goes on to its receiver.
    if (data.go->isBelow(*target) || (touched && touched->isBelow(*target))) {
        OnResultEnd(true);
        return true;
    }
    bool isForced = GuideManager::current && GuideManager::current->IsForceGuide();
    // A target that is inactive blocks nothing, so the player is not locked out while it cannot be
    // clicked.
    if (isForced && target->activeInHierarchy() && !isInFront(*data.go, *target))
        data.isOutValue = false;
    return true;
}

void GuideBinder::OnResultEnd(bool isSuc)
{
    HOTFIX(OnResultEnd, isSuc);
    EventHandler::pointerClickHandler.Remove(std::exchange(onclickid, 0));
    target = nullptr;
    // Both callbacks are taken out before either runs. So each is called at most once, and a next
    // step bound inside the first keeps its own callbacks instead of having them cleared or called
    // here.
    auto end = std::exchange(onclick, nullptr); // it may bind the next step
    auto free = std::exchange(onfree, nullptr);
    if (end)
        end(isSuc);
    if (free)
        free(*this);
}

/// Where the description has room, from the corner of the screen that the point is in.
static int32_t bubbleState(Vector2 point, Vector2 screen)
{
    constexpr float margin = 200; // pixels
    // On a screen of 1920 x 1080, (100, 100) gives 1, (1800, 100) gives 0, (1800, 1000) gives 2
    // and (100, 1000) gives 3. All points away from the corners give 0.
    bool left = point.x<margin, right = point.x> screen.x - margin;
    if (point.y < margin && (left || right))
        return right ? 0 : 1;
    if (point.y > screen.y - margin)
        return right ? 2 : left ? 3 : 0;
    return 0;
}

bool GuideBinder::follow()
{
    if (!target || !target->inParents<Canvas>() || !guide || !guide->canvas())
        return false;
    Vector2 point = screenPoint::of(*target, {});
    Vector2 size = screen::size();
    // A target whose point is off the screen gets no highlight; it returns once the point is back,
    // as this is asked every frame.
    if (point.x < 0 || point.y < 0 || point.x > size.x || point.y > size.y)
        return false;
    auto& own = guide->rect();
    if (auto rect = target->rect()) {
        // Anchors and pivot decide what a position means, so they are copied before the highlight
        // is placed.
        own.setAnchors(rect->anchorMin(), rect->anchorMax());
        own.setPivot(rect->pivot());
    }
    UITools::FollowScreenPosition(*guide->canvas(), guide->object(), point);
    if (sr)
        sr->CurrentState(bubbleState(point, size));
    return true;
}

void GuideBinder::moveAway()
{
    // The highlight is only put far outside and stays active, so follow can bring it back by
    // position alone.
    if (guide)
        guide->rect().setAnchoredPosition({10000, 10000});
}

void GuideBinder::onUpdate()
{
    HOTFIX(onUpdate);
    if (!follow())
        moveAway();
}

void GuideBinder::onDisabled()
{
    HOTFIX(onDisabled);
    // Reports the step as given up. Without a bound step there are no callbacks left, and nothing
    // is called.
    OnResultEnd(false);
}

} // namespace TQ::UI
