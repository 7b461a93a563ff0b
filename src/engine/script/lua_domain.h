#pragma once
#include "engine/script/script_domain.h"

/// The same as makeLuaDomain(). After ten calls in a row that took too long every further one fails
/// at once, and `onStopped` lets the owner release the scripts.
std::unique_ptr<IScriptDomain> makeLuaDomain(std::function<void()> onStopped);
