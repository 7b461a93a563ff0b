#pragma once
#include "engine/time/calendar.h"
#include "engine/ui/slider.h"
#include "panels/screen.h"

namespace TQ::UI {

/// Of something that takes its time: a task, an exercise, an adventure. In the order of their
/// states in the templates.
enum Progress : int32_t { Idle, Running, Finished };

inline constexpr float progressInterval = 0.01f; // seconds between two looks

/// Shows what is left of so many minutes. False once the time is up.
inline bool showProgress(Text& clock, Slider& bar, int64_t ticksLeft, int64_t minutes)
{
    auto whole = float(minutes), left = float(double(ticksLeft) / calendar::ticksPerSecond / 60);
    clock.setText(clockText(ticksLeft / calendar::ticksPerSecond));
    bar.setValue(minutes > 0 ? (whole - left) / whole : 0);
    return ticksLeft > 0;
}

} // namespace TQ::UI
