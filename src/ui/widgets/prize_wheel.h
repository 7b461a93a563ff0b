#pragma once
#include "engine/scene/object.h"

namespace TQ {

/// A wheel of nine prizes that spins until the drawn one is on top.
class PrizeWheel : public Component {
public:
    Ref<SceneObject> _Wheel;
    // A spin's whole turns beyond the way to the prize, and its seconds, are drawn between these:
    float _Rotation_MinCycles = 2, _Rotation_MaxCycles = 4;
    float _Rotation_MinTime = 3, _Rotation_MaxTime = 4;
    float _SpeedUpTime = 0.2f; // seconds
    float _Friction = 5;       // how steeply it gets faster, and slower again

    bool IsPlaying() const { return mIsPlaying; }
    /// Does nothing while it spins.
    void BeginStart(int32_t index);
    Routine DoPlay(int32_t TargetElementIdx);
    void StopPlay();
    /// Turns the wheel to where it is now. True: the spin is over.
    bool UpdateRotation(float initialAngle, float totalRotation, double initialTime,
                        float totalTime, float speedUpTime);

    void onDisabled() override { StopPlay(); }

private:
    Routine spin(int32_t index);

    bool mIsPlaying = false;
    int32_t spins_ = 0;

    REFLECT_DERIVED(PrizeWheel, Component, _Wheel, _Rotation_MinCycles, _Rotation_MaxCycles,
                    _Rotation_MinTime, _Rotation_MaxTime, _SpeedUpTime, _Friction, IsPlaying,
                    BeginStart, StopPlay)
};

} // namespace TQ
