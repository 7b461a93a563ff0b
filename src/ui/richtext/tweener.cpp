/*
 * Moves a factor between 0 and 1 as time passes and hands its eased value to OnUpdate. Update()
 * advances the factor and samples it; the sign of the amount per delta holds the direction, which
 * Play() and Toggle() set.
 */
#include "ui/richtext/tweener.h"

#include "engine/reflection/hotfix.h"

namespace QEL {

float Tweener::amountPerDelta()
{
    HOTFIX(amountPerDelta);
    return way_.amountFor(duration);
}

void Tweener::Update(float deltaTime)
{
    HOTFIX(Update, deltaTime);
    bool isFinished = way_.advance(amountPerDelta() * deltaTime, duration, style);
    Sample(way_.mFactor, isFinished);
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
    way_.mAmountPerDelta = forward ? amount : -amount;
}

void Tweener::ResetToBeginning()
{
    HOTFIX(ResetToBeginning);
    // On the way back the beginning is 1.
    way_.mFactor = amountPerDelta() < 0 ? 1 : 0;
    Sample(way_.mFactor, false);
}

void Tweener::Toggle()
{
    HOTFIX(Toggle);
    // At 0 the sign doesn't matter, as only forward is left.
    way_.mAmountPerDelta = way_.mFactor > 0 ? -amountPerDelta() : std::abs(amountPerDelta());
}

void Tweener::setTweenFactor(float factor)
{
    HOTFIX(setTweenFactor, factor);
    way_.mFactor = std::clamp(factor, 0.0f, 1.0f);
}

} // namespace QEL
