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
    mFactor = 0;
    mAmountPerDelta = std::abs(amountPerDelta());
    style = Style::Once;
    animationCurve = plainCurve();
    setEnabled(true);
}

void UITweener::Play(bool forward)
{
    HOTFIX(Play, forward);
    float amount = std::abs(amountPerDelta());
    mAmountPerDelta = forward ? amount : -amount;
    setEnabled(true);
    Update();
}

void UITweener::Toggle()
{
    HOTFIX(Toggle);
    float amount = amountPerDelta();
    mAmountPerDelta = mFactor > 0 ? -amount : std::abs(amount);
    setEnabled(true);
}

void UITweener::ResetToBeginning()
{
    HOTFIX(ResetToBeginning);
    mStarted = false;
    mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(mFactor, false);
}

float UITweener::amountPerDelta()
{
    HOTFIX(amountPerDelta);
    if (std::exchange(mDuration, duration) != duration && duration != 0)
        mAmountPerDelta = std::copysign(1 / duration, mAmountPerDelta);
    return duration == 0 ? 1000 : mAmountPerDelta;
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
    delayLeft_ -= delta;
    if (delayLeft_ > 0)
        return;

    mFactor += duration == 0 ? 1 : delta * amountPerDelta();
    bool left = mFactor < 0 || mFactor > 1;
    if (style == Style::Once && (duration == 0 || left))
        return finish();
    if (style == Style::Loop && left)
        mFactor -= std::floor(mFactor);
    if (style == Style::PingPong && left) {
        float beyond = std::abs(mFactor) - std::floor(std::abs(mFactor));
        mFactor = mFactor > 1 ? 1 - beyond : beyond;
        mAmountPerDelta = -mAmountPerDelta;
    }
    Sample(mFactor, false);
}

void UITweener::finish()
{
    mFactor = std::clamp(mFactor, 0.0f, 1.0f);
    Sample(mFactor, true);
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
