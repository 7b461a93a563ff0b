#pragma once
#include "panels/screen.h"

/// What the sect's screens share.

namespace TQ::UI {

class CommonCost;

/// The sect's resource points that the player has.
int64_t ownedDevote();
void showDevote(CommonCost& cost);

/// Empty for what is no job.
std::string jobName(int32_t jobId);
/// The line that tells the player's job.
std::string ownJobLine();

} // namespace TQ::UI
