#pragma once
#include "engine/files/files.h"
#include "engine/scene/routine.h"

// Who starts the game twice at once has two starts, which would write the same files. So they take
// turns: each locks the folder until its File is closed.

/// False while another start has it. Where nothing can be locked, everybody has it.
bool takeTurn(const std::string& folder, File* turn);
/// Ends with the turn in the game's own folder. The player is told what he waits for.
Routine waitForTurn(File* turn);
