#pragma once
#include "battle/actors/state_mgr.h"
#include "resources/assets/asset_pools.h"

namespace TQ {

/// An effect that an actor wears while one of its states lasts.
class StateEffect {
public:
    /// From the battle's templates.
    void Open(StateBase& state, const std::string& resName);
    void Close();

    Lent object; // none while it loads

private:
    Run showing;
};

} // namespace TQ
