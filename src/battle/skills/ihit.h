#pragma once
#include "battle/actors/object_id.h"
#include "config/records/combat/buff_param.h"

namespace TQ::Battle {

/// What one hit does to its target.
struct DamageResult {
    bool fire_KILL = false; // at once, whatever the target has left
    bool fire_CRIT = false;
    bool target_EVA = false; // evaded
    bool target_BLOCK = false;
    double damage_value = 0; // never more than the target has left
    PropertyDamageType damageType{};
    REFLECT(DamageResult, fire_KILL, fire_CRIT, target_EVA, target_BLOCK, damage_value, damageType)
};

/// What can hit an actor: skills, projectiles, effects.
class IHit {
public:
    /// Only computes. `hitter` is this object again: the formulas ask for its kind.
    virtual void Damage(Ptr<IObject> target, Ptr<IHit> hitter, DamageResult& result) = 0;

protected:
    virtual ~IHit() = default;
};

} // namespace TQ::Battle
