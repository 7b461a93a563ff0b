/*
 * Tweens a target's scale in answer to pointer and selection events. The handlers go through
 * OnHover and OnPress, which make sure the base scale is recorded, ask isValid and then start a
 * tween to that base times a factor. Disabling puts the base scale back at once, and enabling
 * picks the hover or normal size by the current selection.
 */
#include "ui/widgets/button_scale.h"

#include "engine/reflection/hotfix.h"
#include "engine/ui/event_system.h"
#include "engine/ui/graphic.h"
#include "ui/widgets/tweens.h"

namespace UI {

bool ButtonScale::IsHighlighted(const SceneObject& go)
{
    HOTFIX_STATIC(IsHighlighted, go);
    Ptr<EventSystem> events = EventSystem::current();
    return events && events->selected() == &go;
}

void ButtonScale::onStart()
{
    HOTFIX(onStart);
    // OnHover and OnPress call this too, so that an early event finds mScale set; reading it again
    // later could take a half-tweened scale for the base.
    if (std::exchange(mStarted, true))
        return;
    if (!tweenTarget)
        tweenTarget = &object();
    mScale = tweenTarget->localScale();
}

bool ButtonScale::isValid() const
{
    if (!isEnabled() || !tweenTarget)
        return false;
    auto graphic = tweenTarget->get<Graphic>();
    Ptr<Material> material = graphic ? graphic->material() : nullptr;
    return !isDisableByGrey || !material || material->name() != "UIGray";
}

void ButtonScale::scaleTo(const Vector3& factor)
{
    // Relative to mScale, not to the current scale, so repeated presses don't add up: base 2 with
    // 0.95 gives 1.9 each time.
    auto& tween = TweenScale::Begin(*tweenTarget, duration, mScale * factor);
    tween.method = UITweener::Method::EaseInOut;
}

void ButtonScale::OnHover(bool isOver)
{
    HOTFIX(OnHover, isOver);
    onStart();
    if (isValid())
        scaleTo(isOver ? hover : Vector3(1, 1, 1));
}

void ButtonScale::OnPress(bool isPressed)
{
    HOTFIX(OnPress, isPressed);
    onStart();
    if (isValid())
        scaleTo(isPressed ? pressed : IsHighlighted(object()) ? hover : Vector3(1, 1, 1));
}

void ButtonScale::onEnabled()
{
    HOTFIX(onEnabled);
    if (mStarted)
        OnHover(IsHighlighted(object()));
}

void ButtonScale::onDisabled()
{
    HOTFIX(onDisabled);
    // Otherwise a release missed while disabled would make onPointerExit ignore later exits.
    isPointerDown = false;
    auto tween = mStarted && tweenTarget ? tweenTarget->get<TweenScale>() : nullptr;
    if (!tween)
        return;
    tween->setValue(mScale);
    tween->setEnabled(false);
}

void ButtonScale::onPointerEnter(PointerEvent& event)
{
    HOTFIX(onPointerEnter, event);
    OnHover(true);
}

void ButtonScale::onPointerExit(PointerEvent& event)
{
    HOTFIX(onPointerExit, event);
    // While held, the pressed size stays when the pointer leaves; onPointerUp ends it.
    if (!isPointerDown)
        OnHover(false);
}

void ButtonScale::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    isPointerDown = true;
    OnPress(true);
}

void ButtonScale::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    isPointerDown = false;
    OnPress(false);
}

void ButtonScale::onDeselect(EventData& event)
{
    HOTFIX(onDeselect, event);
    OnHover(false);
}

} // namespace UI
