#pragma once
#include "battle/actors/state_mgr.h"

namespace TQ {

/// Frozen for a while, under an effect.
class Frozen : public StateBase {
public:
    struct Data {
        std::string resName;
        float time = 0;
    };
};

} // namespace TQ
