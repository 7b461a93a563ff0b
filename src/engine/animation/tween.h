#pragma once
#include "engine/math.h"

#include <functional>
#include <memory>

class SceneObject;

enum class Ease : uint8_t { Linear, SineIn, SineOut, QuadOut };

/// A movement that runs by itself, whatever is hidden or paused meanwhile. Its first step comes in
/// the next frame; then it starts from where things are. One that is started by the end of another
/// loses no time.
///
///     tween::localPosition(body, {0, 4, 0}, 0.4f).ease(Ease::SineOut).onEnd([self = Ref(this)] {
///         self->land();
///     });
///
/// It ends silently when its object is destroyed.
class Tween {
public:
    Tween() = default; // none

    Tween& ease(Ease ease);
    Tween& delay(float seconds);
    Tween& repeat(); // from the start, for ever
    Tween& onStep(std::function<void()> call);
    Tween& onEnd(std::function<void()> call);

    bool isRunning() const;
    void kill();   // stays where it is, and nobody hears of it
    void finish(); // goes to its end at once

    struct State;

private:
    friend struct TweenList;
    explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}

    std::shared_ptr<State> state_;
};

/// Durations are seconds; without one a tween ends with its first step.
namespace tween {

Tween value(std::function<float()> get, std::function<void(float)> set, float to, float duration);
Tween localPosition(SceneObject& object, const Vector3& to, float duration);
Tween position(SceneObject& object, const Vector3& to, float duration);
Tween localScale(SceneObject& object, const Vector3& to, float duration);

// These turn an object to and fro, `vibrato` times, and end where they began. Strengths are
// degrees.
/// `randomness`: how many degrees each swing leaves its way; `fadeOut`: they get weaker.
Tween shakeRotation(SceneObject& object, float duration, const Vector3& strength, int32_t vibrato,
                    float randomness, bool fadeOut);
/// `elasticity`, 0 to 1: how far it swings back beyond its start.
Tween punchRotation(SceneObject& object, const Vector3& strength, float duration, int32_t vibrato,
                    float elasticity);

} // namespace tween
