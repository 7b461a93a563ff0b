#pragma once
#include "battle/actors/object_id.h"

#include <unordered_set>

namespace Config {
struct FlyExplodeConfigLO;
}
namespace TQ::Battle {

/// One leap of a hit to the nearest enemies. Each of them may pass it on, but a chain strikes
/// nobody twice.
struct Explode {
    using Objs = std::unordered_set<Ptr<const IObject>>;

    Ptr<const Config::FlyExplodeConfigLO> config;
    Shared<Objs> objs;                 // struck by the whole chain
    std::vector<Ref<IObject>> sources; // those that it has leapt from
    int32_t currentDepth = 0;          // 1 for the first explosion of a chain
    REFLECT(Explode, config, currentDepth)
};

} // namespace TQ::Battle
