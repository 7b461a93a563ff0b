#pragma once
#include "ui/widgets/easing.h"

#include <functional>

namespace QEL {

/// Runs from 0 to 1 and tells of each value on the way.
class Tweener {
public:
    using Method = TweenMethod;
    using Style = TweenStyle;

    void Update(float deltaTime);
    void Sample(float factor, bool isFinished) const;
    static float BounceLogic(float v) { return eased(Method::BounceIn, v); }
    /// Forward or back, from where it is.
    void Play(bool forward);
    void ResetToBeginning();
    /// Turns round; at the beginning it goes forward.
    void Toggle();

    float tweenFactor() const { return way_.mFactor; }
    void setTweenFactor(float factor);
    /// The way in a second, negative on the way back.
    float amountPerDelta();

    Method method = Method::Linear;
    Style style = Style::Once;
    float duration = 1; // seconds
    std::function<void(float value, bool isFinished)> OnUpdate;

private:
    TweenFactor way_;
};

} // namespace QEL
