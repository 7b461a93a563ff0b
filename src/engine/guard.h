#pragma once
#include "engine/console.h"
#include "engine/scene/ref.h"

/// Logs the exception that is being handled: Gone as a warning, once for each place that caused it.
void logCaught(std::source_location place = std::source_location::current());

/// Runs a callback whose failure must not reach the caller. Answers whether it ended well.
template <class F>
bool guarded(F&& callback, std::source_location place = std::source_location::current())
{
    try {
        callback();
        return true;
    } catch (...) {
        logCaught(place);
        return false;
    }
}
