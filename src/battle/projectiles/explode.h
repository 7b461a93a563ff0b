#pragma once
#include "battle/actors/object_id.h"
#include "engine/math.h"

#include <unordered_set>

namespace Config {
struct FlyExplodeConfigLO;
}
namespace TQ {
class SkillTarget;
}
namespace TQ::Battle {

class Fly;

/// A hit that leaps on to the nearest enemies. Each of them may pass it on, but a chain strikes
/// nobody twice.
struct Explode {
    using Objs = std::unordered_set<Ptr<const IObject>>;

    Ptr<const Config::FlyExplodeConfigLO> config;
    Shared<Objs> objs; // struck by the whole chain
    int32_t currentDepth = 0;   // 1 for the first explosion of a chain

    /// The usual explosion at a point.
    static void Fire(Ptr<IObject> fire, const SkillTarget& target);
    static void Fire(Ptr<IObject> fire, int32_t id, const SkillTarget& target, Ptr<const Explode> parent);
    /// Of a projectile that has hit the target. It sends others like itself.
    static void Fire(int32_t id, Ptr<Fly> fly, const SkillTarget& target);
};

} // namespace TQ::Battle
