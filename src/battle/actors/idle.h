#pragma once
#include "battle/actors/state_mgr.h"

namespace TQ {

/// Stands.
class Idle : public StateBase {
protected:
    void OnEnter(const Any& p) override;
    REFLECT_DERIVED(Idle, StateBase)
};

/// Held by a trap, which lets it go.
class Prison : public Idle {
    REFLECT_DERIVED(Prison, Idle)
};

} // namespace TQ
