#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterAIConfigLO;
struct MonsterConfigLO;
} // namespace Config

namespace TQ {

/// An enemy of the hero. `Init` takes its SceneLogicConfig::Npc.
class Monster : public ObjectBase {
public:
    Monster(const ObjID& oid, const Config::MonsterConfigLO* config);

    /// Not while it sneaks about unseen.
    bool isCanSelect() const;
    /// A projectile has hit it.
    void OnHitHpEffect();

    const Config::MonsterConfigLO* const config;
    const Config::MonsterAIConfigLO* const aiConfig; // null: it does nothing of its own
};

} // namespace TQ
