/*
 * Runs one countdown at a time on a button's label, as a routine that rewrites the text each
 * frame. Both public delays go through begin, which replaces a running countdown; the end restores
 * text and state, and presses the button if asked to.
 */
#include "ui/input/button_delay.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ::UI {

void ButtonDelay::SetDelayToDisabled(float delay)
{
    HOTFIX(SetDelayToDisabled, delay);
    begin(1, delay, false);
}

void ButtonDelay::SetDelayToInvoke(float delay)
{
    HOTFIX(SetDelayToInvoke, delay);
    begin(0, delay, true);
}

void ButtonDelay::begin(int32_t state, float delay, bool clicks)
{
    if (sr)
        sr->CurrentState(state);
    // During a countdown the label shows the seconds left, so a restart must not store it as the
    // original.
    if (buttonText && !isCounting)
        originalText = buttonText->text();
    stopAll();
    isCounting = true;
    start(count(delay, clicks));
}

Routine ButtonDelay::count(float left, bool clicks)
{
    for (; left > 0; left -= Clock::deltaTime()) {
        if (buttonText)
            buttonText->setText(Lang::To("{0}秒", filled("{0:F0}", left)));
        co_await nextFrame;
    }
    // Comes before the click, so that a handler that starts a new countdown finds isCounting false
    // and the original text on the label.
    showNormal();
    if (clicks)
        OnClick();
}

void ButtonDelay::showNormal()
{
    isCounting = false;
    if (buttonText)
        buttonText->setText(originalText);
    if (sr)
        sr->CurrentState(0);
}

void ButtonDelay::OnClick()
{
    HOTFIX(OnClick);
    if (button)
        button->onClick.fire();
}

void ButtonDelay::onDisabled()
{
    HOTFIX(onDisabled);
    // Disabling drops the countdown: the label is restored, but a pending press never happens.
    stopAll();
    if (isCounting)
        showNormal();
}

} // namespace TQ::UI
