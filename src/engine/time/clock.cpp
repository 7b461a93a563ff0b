/*
 * Keeps a steady real time, which a value set by hand can replace, and the frame values that
 * `advance` renews. The values are separate atomics: each read is whole, but two reads may fall on
 * different sides of a frame change.
 */
#include "engine/time/clock.h"

namespace Clock {
namespace {

using Steady = std::chrono::steady_clock;

Steady::time_point start = Steady::now();
// Negative means that the steady clock counts.
std::atomic<double> byHand = -1;
// Written by the main thread, read by any.
std::atomic<double> gameTime = 0;
std::atomic<float> frameTime = 0;
std::atomic<float> unscaled = 0;
std::atomic<int32_t> frames = 0;

} // namespace

double realTime()
{
    double set = byHand.load(std::memory_order_relaxed);
    return set >= 0 ? set : std::chrono::duration<double>(Steady::now() - start).count();
}

float realtimeSinceStartup()
{
    return float(realTime());
}

double time()
{
    return gameTime;
}

float deltaTime()
{
    return frameTime;
}

float unscaledDeltaTime()
{
    return unscaled;
}

int32_t frameCount()
{
    return frames;
}

void advance(double seconds)
{
    unscaled = float(seconds);
    // After a frame of 2 s the game moves on by a third of a second, while `unscaled` keeps the 2.
    frameTime = std::min(float(seconds), 1.0f / 3);
    // A read and a separate write, which is sound only with a single writing thread.
    gameTime = gameTime + std::min(seconds, 1.0 / 3);
    ++frames;
}

void setRealTime(double seconds)
{
    byHand = seconds;
}

void reset()
{
    start = Steady::now();
    byHand = -1;
    gameTime = frameTime = unscaled = 0;
    frames = 0;
}

} // namespace Clock
