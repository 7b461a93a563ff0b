#pragma once
#include <functional>

namespace threads {

/// Runs the work on one of a few pool threads; pieces begin in the order in which they came.
void post(std::function<void()> work);
/// Waits until nothing is running or waiting.
void drain();

} // namespace threads
