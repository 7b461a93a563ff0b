#pragma once
#include "config/block_type.h"
#include "config/table.h"
#include "engine/math.h"
#include "resources/assets/preload.h"

namespace TQ {
class ObjectBase;
class SkillTarget;
namespace Battle {
struct Explode;
class Fly;
} // namespace Battle
} // namespace TQ

/// Projectiles. What battles do with these rows stands in src/battle/projectiles.
namespace Config {

/// A projectile, whatever fires it.
struct FlyEffectConfigLO : Table<FlyEffectConfigLO, int32_t>, TQ::IPreload {
    int32_t id = 0;
    std::string resName;
    float delayTime = 0;
    float speed = 0;
    float acc = 0;
    float maxSpeed = 0;
    bool isSetRot = false;
    bool isReflex = false;
    int32_t reflexCount = 0;
    bool isRebound = false;
    float flyMaxDis = 0;
    TQ::BlockType throughType{};
    bool isRepel = false;
    float repelSpeed = 0; // the distance that what is hit is pushed
    float repelTime = 0;
    std::string hitEffect;
    bool isHitBindBone = false;
    std::string hitBoneName;
    Vector3 hitBonePos;
    Vector3 hitBoneDir;
    std::string colliderHitEffect;
    float damageRound = 0;      // the radius around its landing; above 0 once loaded
    int32_t damageMaxCount = 0; // enemies that one landing harms; at least 1 once loaded
    std::vector<int32_t> collideSkills;
    std::vector<int32_t> flyFeatureIds;
    REFLECT(FlyEffectConfigLO, id, resName, delayTime, speed, acc, maxSpeed, isSetRot, isReflex,
            reflexCount, isRebound, flyMaxDis, throughType, isRepel, repelSpeed, repelTime,
            hitEffect, isHitBindBone, hitBoneName, hitBonePos, hitBoneDir, colliderHitEffect,
            damageRound, damageMaxCount, collideSkills, flyFeatureIds)

    bool isHasFeature() const;
    void Preload(TQ::AssetCache& cache, Set& sets) const override;
    void OnMade();
};

/// An explosion that leaps from whom it hit to the nearest enemies.
struct FlyExplodeConfigLO : Table<FlyExplodeConfigLO, int32_t> {
    int32_t id = 0;
    int32_t targetCount = 0;
    float radius = 0; // 0 or less: without limit
    bool isCheckCollider = false;
    int32_t flyid = 0;
    std::string lightningRes;
    int32_t damageType = 0;
    std::string hitEffect;
    REFLECT(FlyExplodeConfigLO, id, targetCount, radius, isCheckCollider, flyid, lightningRes,
            damageType, hitEffect)

    /// The usual explosion at a point.
    static void Fire(Ptr<TQ::ObjectBase> fire, const TQ::SkillTarget& target);
    static void Fire(Ptr<TQ::ObjectBase> fire, int32_t id, const TQ::SkillTarget& target,
                     Ptr<const TQ::Battle::Explode> parent);
    /// Of a projectile that has hit the target. It sends others like itself.
    static void Fire(int32_t id, Ptr<TQ::Battle::Fly> fly, const TQ::SkillTarget& target);
    /// The enemies that it reaches, the nearest first.
    std::vector<Ptr<TQ::ObjectBase>>
    GetTargetObjs(Ptr<const TQ::ObjectBase> fire, Vector2 center,
                  const std::unordered_set<Ptr<const TQ::ObjectBase>>& exception,
                  float maxDis) const;
};

/// A projectile that another one splits into: "7;-30;30", or "7;15" for an exact angle.
struct FlySplit {
    int32_t flyId = 0; // 0: the same again
    float minAngle = 0;
    float maxAngle = 0;
    REFLECT(FlySplit, flyId, minAngle, maxAngle)

    static std::optional<FlySplit> ReaderBinary(std::string_view text);
};

/// What a projectile does some time after its start: it turns (type 1) or splits (type 2).
struct FlyFeatureConfigLO : Table<FlyFeatureConfigLO, int32_t> {
    int32_t id = 0;
    float minTime = 0;
    float maxTime = 0;
    int32_t probability = 0; // of 10000
    int32_t type = 0;
    float minAngle = 0;
    float maxAngle = 0;
    std::vector<std::optional<FlySplit>> splits;
    float restoreTime = 0;
    REFLECT(FlyFeatureConfigLO, id, minTime, maxTime, probability, type, minAngle, maxAngle, splits,
            restoreTime)

    using Action = std::function<void(Ptr<const FlyFeatureConfigLO> row, Ptr<TQ::Battle::Fly> fly)>;

    static void Begin(Ptr<TQ::Battle::Fly> fly, const std::vector<int32_t>& featureid);
    /// What the rows of a type do; none removes it.
    static void Reg(int32_t type, Action action);
    static Action GetActionByType(int32_t type);
    /// By chance between both.
    static float Angle(float min, float max);
};

} // namespace Config
