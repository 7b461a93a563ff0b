#pragma once
#include <algorithm>
#include <cstdint>

namespace TQ::UI {

/// How many pictures a film goes on in that time; `gathered` keeps what is left of it. A film
/// without a speed stands still, and a long frame counts as one second.
inline int32_t framesDue(float& gathered, float seconds, float fps)
{
    gathered = fps > 0 ? gathered + std::min(1.0f, seconds) : 0;
    auto due = int32_t(gathered * fps);
    gathered -= float(due) / std::max(fps, 1e-3f);
    return due;
}

} // namespace TQ::UI
