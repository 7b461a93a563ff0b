#include "ui/widgets/ui_tweener.h"

#include "engine/math.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/scene/object_extension.h"

namespace UI {

float RealTime::time()
{
    HOTFIX_STATIC(time);
    return Clock::realtimeSinceStartup();
}

float RealTime::deltaTime()
{
    HOTFIX_STATIC(deltaTime);
    return Clock::unscaledDeltaTime();
}

// Running

void UITweener::restart(float duration)
{
    mStarted = false;
    this->duration = duration;
    way_.mFactor = 0;
    way_.mAmountPerDelta = std::abs(amountPerDelta());
    style = Style::Once;
    animationCurve = plainCurve();
    setEnabled(true);
}

void UITweener::Play(bool forward)
{
    HOTFIX(Play, forward);
    float amount = std::abs(amountPerDelta());
    way_.mAmountPerDelta = forward ? amount : -amount;
    setEnabled(true);
    Update();
}

void UITweener::Toggle()
{
    HOTFIX(Toggle);
    float amount = amountPerDelta();
    way_.mAmountPerDelta = way_.mFactor > 0 ? -amount : std::abs(amount);
    setEnabled(true);
}

void UITweener::ResetToBeginning()
{
    HOTFIX(ResetToBeginning);
    mStarted = false;
    way_.mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(way_.mFactor, false);
}

float UITweener::amountPerDelta()
{
    HOTFIX(amountPerDelta);
    return way_.amountFor(duration);
}

UITweener::Direction UITweener::direction()
{
    HOTFIX(direction);
    return amountPerDelta() < 0 ? Direction::Reverse : Direction::Forward;
}

void UITweener::onStart()
{
    if (!mStarted) // else it was played before
        Update();
}

void UITweener::Update()
{
    HOTFIX(Update);
    float delta = ignoreTimeScale ? RealTime::deltaTime() : Clock::deltaTime();
    delta *= scaledTime;
    if (!std::exchange(mStarted, true)) {
        delayLeft_ = delay;
        delta = 0;
    }
    if (std::exchange(lastFrame_, Clock::frameCount()) != Clock::frameCount())
        delayLeft_ -= delta;
    if (delayLeft_ > 0)
        return;

    if (way_.advance(delta * amountPerDelta(), duration, style))
        return finish();
    Sample(way_.mFactor, false);
}

void UITweener::finish()
{
    Sample(way_.mFactor, true);
    setEnabled(false);
    if (current == this) // a listener has played it again
        return;
    auto previous = std::exchange(current, this);
    onFinished.fire();
    current = previous;
}

void UITweener::Sample(float factor, bool isFinished)
{
    HOTFIX(Sample, factor, isFinished);
    float value = eased(method, std::clamp(factor, 0.0f, 1.0f), steeperCurves);
    OnUpdate(animationCurve.empty() ? value : animationCurve.at(value), isFinished);
}

// The end

void UITweener::SetOnFinished(std::function<void()> call)
{
    HOTFIX(SetOnFinished, call);
    ObjectExtension::SetListener(onFinished, std::move(call));
}

Shared<UiListener> UITweener::AddOnFinished(std::function<void()> call)
{
    HOTFIX(AddOnFinished, call);
    return onFinished.add(std::move(call));
}

} // namespace UI
