#pragma once
#include "engine/animation/curve.h"
#include "engine/scene/object.h"
#include "engine/ui/ui_event.h"
#include "ui/widgets/easing.h"

namespace UI {

/// The clock that goes on while the game's stands still.
struct RealTime {
    static float time();      // seconds since the start
    static float deltaTime(); // of this frame

    REFLECT(RealTime, time, deltaTime)
};

struct AnimationOrTween {
    enum class Direction : int32_t { Reverse = -1, Toggle = 0, Forward = 1 };
};

/// The base of the components that move one value of their object over time. One runs while it is
/// enabled; when it has ended it disables itself.
///
///     auto& tween = UI::TweenScale::Begin(icon, 0.2f, {1.2f, 1.2f, 1});
///     tween.method = UI::UITweener::Method::EaseOut;
///     tween.SetOnFinished([self = Ref(this)] { self->Next(); });
class UITweener : public Component {
public:
    using Method = TweenMethod;
    using Style = TweenStyle;
    using Direction = AnimationOrTween::Direction;

    /// The tween of that class on the object, set back and running.
    template <class Tween>
    static Tween& Begin(SceneObject& go, float duration)
    {
        Ptr<Tween> present;
        for (Ptr<Tween> tween : go.getAll<Tween>())
            if (!present && tween->tweenGroup == 0)
                present = tween;
        Tween& tween = present ? *present : go.add<Tween>();
        tween.restart(duration);
        return tween;
    }

    void Play(bool forward);
    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Toggle();
    void ResetToBeginning();
    void Sample(float factor, bool isFinished);
    void Update();

    /// The only listener: those of the content are switched off.
    void SetOnFinished(std::function<void()> call);
    Shared<UiListener> AddOnFinished(std::function<void()> call);
    void RemoveOnFinished(UiListener& listener) { listener.end(); }

    float amountPerDelta(); // the factor's change a second, negative backwards
    float tweenFactor() const { return way_.mFactor; }
    void setTweenFactor(float factor) { way_.mFactor = std::clamp(factor, 0.0f, 1.0f); }
    Direction direction();

    virtual void SetStartToCurrentValue() {}
    virtual void SetEndToCurrentValue() {}

    Method method{};
    Style style{};
    Curve animationCurve = plainCurve(); // passed after the method; an empty one is left out
    bool ignoreTimeScale = true;         // runs on RealTime
    float delay = 0;                     // seconds
    float duration = 1;
    bool steeperCurves = false;
    float scaledTime = 1; // speed
    int32_t tweenGroup = 0;
    UiEvent<> onFinished;                 // of a `Once` tween
    static inline Ref<UITweener> current; // whose `onFinished` is running

    void onStart() override;
    void onUpdate() override { Update(); }
    void onDisabled() override { mStarted = false; }

protected:
    /// The factor is eased and may leave 0 to 1.
    virtual void OnUpdate(float factor, bool isFinished) = 0;

private:
    static Curve plainCurve() { return {{{0, 0, 0, 1}, {1, 1, 1, 0}}}; }
    void restart(float duration);
    void finish();

    bool mStarted = false;
    double delayLeft_ = 0;
    int32_t lastFrame_ = -1; // that counted
    TweenFactor way_;

public:
    REFLECT_DERIVED(UITweener, Component, method, style, animationCurve, ignoreTimeScale, delay,
                    duration, steeperCurves, scaledTime, tweenGroup, onFinished, Play, PlayForward,
                    PlayReverse, Toggle, ResetToBeginning, Sample, SetOnFinished, tweenFactor,
                    setTweenFactor, SetStartToCurrentValue, SetEndToCurrentValue, current)
};

} // namespace UI
