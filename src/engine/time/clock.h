#pragma once
#include <cstdint>

/// The engine's clocks, in seconds. All but the real time stand still during a frame. Any thread
/// may read them.
namespace Clock {

double realTime(); // since the start of the program
float realtimeSinceStartup();
double time();             // game time: the sum of the frame times
float deltaTime();         // this frame's game time, at most a third of a second
float unscaledDeltaTime(); // this frame's length as it was
int32_t frameCount();

/// Begins a frame; called by the engine alone.
void advance(double seconds);
/// Tests step the real time by hand from here on.
void setRealTime(double seconds);
/// Back to the start of the program, with the real clock.
void reset();

} // namespace Clock
