/*
 * BeginStart runs DoPlay as a routine, which draws the length and duration of the spin and then
 * calls UpdateRotation once a frame until that reports the end. StopPlay only clears the flag; the
 * routine notices it on its next pass and leaves the wheel where it is.
 */
#include "ui/widgets/prize_wheel.h"

#include "engine/random.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

static constexpr float sector = 40; // degrees

void PrizeWheel::BeginStart(int32_t index)
{
    HOTFIX(BeginStart, index);
    start(DoPlay(index));
}

Routine PrizeWheel::DoPlay(int32_t TargetElementIdx)
{
    HOTFIX(DoPlay, TargetElementIdx);
    return spin(TargetElementIdx);
}

void PrizeWheel::StopPlay()
{
    HOTFIX(StopPlay);
    mIsPlaying = false;
}

Routine PrizeWheel::spin(int32_t index)
{
    if (mIsPlaying)
        co_return;
    float from = _Wheel->localEulerAngles().z;
    mIsPlaying = true;
    // The older routine would find mIsPlaying set again by the new spin; the number tells it to
    // end.
    int32_t own = ++spins_; // another one may begin after a stop in the same frame
    float way = deltaAngle(from, sector * float(index));
    // Keeps the direction the same for every prize: from 80 to 40 degrees the way is -40, so it
    // becomes 320. The turns added next are rounded up to whole ones, so they don't change where
    // it ends.
    if (way < 0)
        way += 360;
    way += 360 * std::ceil(chance::between(_Rotation_MinCycles, _Rotation_MaxCycles));
    float time = chance::between(_Rotation_MinTime, _Rotation_MaxTime);
    double begin = Clock::time();
    while (mIsPlaying && own == spins_) {
        if (UpdateRotation(from, way, begin, time, _SpeedUpTime)) {
            mIsPlaying = false;
            co_return;
        }
        co_await nextFrame;
    }
}

bool PrizeWheel::UpdateRotation(float initialAngle, float totalRotation, double initialTime,
                                float totalTime, float speedUpTime)
{
    HOTFIX(UpdateRotation, initialAngle, totalRotation, initialTime, totalTime, speedUpTime);
    float passed = float(Clock::time() - initialTime), progress = 1;
    // Both are shares of the total time. For 0.2 of 4 seconds `s` is 0.05; the two curves meet
    // there at progress 0.05, and the second one slows down towards 1.
    float t = passed / totalTime, s = speedUpTime / totalTime;
    if (passed < totalTime)
        progress = t < s ? s * std::pow(t / s, _Friction)
                         : s + (1 - s) * (1 - std::pow(1 - (t - s) / (1 - s), _Friction));
    // The curve creeps at its end, so the last half degree is skipped and the spin can finish
    // early.
    if (std::abs((1 - progress) * totalRotation) < 0.5f)
        progress = 1;
    _Wheel->setLocalEulerAngles({0, 0, initialAngle + progress * totalRotation});
    return progress >= 1;
}

} // namespace TQ
