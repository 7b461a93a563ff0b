#include "ui/richtext/tweener.h"

#include "engine/reflection/hotfix.h"

namespace QEL {

static float fraction(float value)
{
    return value - std::floor(value);
}

float Tweener::amountPerDelta()
{
    HOTFIX(amountPerDelta);
    if (std::exchange(mDuration, duration) != duration && duration != 0)
        mAmountPerDelta = std::copysign(1 / duration, mAmountPerDelta);
    return duration == 0 ? 1000 : mAmountPerDelta;
}

void Tweener::Update(float deltaTime)
{
    HOTFIX(Update, deltaTime);
    mFactor += duration == 0 ? 1 : amountPerDelta() * deltaTime;
    bool over = mFactor > 1, under = mFactor < 0;
    if (style == Style::Once && (duration == 0 || over || under)) {
        mFactor = std::clamp(mFactor, 0.0f, 1.0f);
        return Sample(mFactor, true);
    }
    if (style == Style::Loop && over)
        mFactor = fraction(mFactor);
    if (style == Style::PingPong && (over || under)) {
        mFactor = over ? 1 - fraction(mFactor) : fraction(-mFactor);
        mAmountPerDelta = -mAmountPerDelta;
    }
    Sample(mFactor, false);
}

void Tweener::Sample(float factor, bool isFinished) const
{
    HOTFIX(Sample, factor, isFinished);
    if (OnUpdate)
        OnUpdate(eased(method, std::clamp(factor, 0.0f, 1.0f)), isFinished);
}

void Tweener::Play(bool forward)
{
    HOTFIX(Play, forward);
    float amount = std::abs(amountPerDelta());
    mAmountPerDelta = forward ? amount : -amount;
}

void Tweener::ResetToBeginning()
{
    HOTFIX(ResetToBeginning);
    mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(mFactor, false);
}

void Tweener::Toggle()
{
    HOTFIX(Toggle);
    mAmountPerDelta = mFactor > 0 ? -amountPerDelta() : std::abs(amountPerDelta());
}

void Tweener::setTweenFactor(float factor)
{
    HOTFIX(setTweenFactor, factor);
    mFactor = std::clamp(factor, 0.0f, 1.0f);
}

} // namespace QEL
