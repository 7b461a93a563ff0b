#pragma once
#include "config/records/combat/fly.h"
#include "config/text_fields.h"

namespace TQ {

/// What a frame event of a skill does.
enum class SkillBehavior : int32_t {
    Null,
    FireEffect,
    EndBindEffect,
    BeginSplit,
    ShakeScreen,
    SoundEffect,
    FlyConfigid,
    EndFlyConfigid,
    HideModelPart,
    ShatterFly,
    FrozenEnemy,
    FireScreenEffect,
    ArtilleryFire,
    EffectFly
};

namespace Battle {

enum class FlyRoute : int32_t { Line, Parabola, FixedPoint, TrackTarget, Point, VerticalDrop };

} // namespace Battle
} // namespace TQ

namespace Config {

/// What runs the cast.
enum class SkillCategory : int32_t { Normal, Continued, Assault, Jump, JumpClose, Global };

/// A frame event some seconds after the cast began: "0.5;fire_1".
struct TimeEvent {
    float time = 0;
    std::string sfeid;
    REFLECT(TimeEvent, time, sfeid)

    static std::optional<TimeEvent> ReaderBinary(std::string_view text);
};

/// A frame event at an event of the caster's animation: "attack:fire_1".
struct SEFEvent : TextValue<SEFEvent, ':'> {
    std::string id;
    std::string sfeid;
    REFLECT(SEFEvent, id, sfeid)
};

/// A bullet layout some seconds after the frame event: "0.5;12" or "0.5;12;7".
struct BulletInfo : TextValue<BulletInfo, ';', 2> {
    float time = 0;
    int32_t id = 0;
    int32_t flyid = 0; // in place of the event's, unless it is 0
    REFLECT(BulletInfo, time, id, flyid)
};

/// A frame of an animation: "attack;12".
struct FrameInfo : TextValue<FrameInfo, ';'> {
    std::string name;
    int32_t frameIndex = 0;
    REFLECT(FrameInfo, name, frameIndex)
};

/// What happens at one moment of a cast.
struct SkillFrameEventConfigLO : Table<SkillFrameEventConfigLO, std::string>, TQ::IPreload {
    std::string id;
    TQ::SkillBehavior behavior{};
    int32_t flyId = 0;
    std::vector<std::optional<BulletInfo>> bulletInfos;
    int32_t artilleryId = 0;
    float frozeTime = 0;
    float damageValue = 0;
    std::string effect;
    bool isBindBone = false;
    std::string boneName;
    Vector3 offset;
    Vector3 eulerAngles;
    int32_t splite_monsterid = 0;
    int32_t splite_count = 0;
    float shakeTime = 0;
    float shakeAmount = 0;
    float shakeFactor = 0;
    std::string soundName;
    bool isFireOnce = false;
    std::vector<int32_t> flyFeatureIds;
    REFLECT(SkillFrameEventConfigLO, id, behavior, flyId, bulletInfos, artilleryId, frozeTime,
            damageValue, effect, isBindBone, boneName, offset, eulerAngles, splite_monsterid,
            splite_count, shakeTime, shakeAmount, shakeFactor, soundName, isFireOnce, flyFeatureIds)

    void Preload(TQ::AssetCache& cache, Set& sets) const override;
    /// Where the caster's projectiles leave.
    Vector2 GetFirePosition(const TQ::SkillTarget& fire) const;
};

/// A skill as it is cast in a battle, by whomever.
struct SkillEffectConfigLO : Table<SkillEffectConfigLO, int32_t>, TQ::IPreload {
    int32_t id = 0;
    TQ::Battle::FlyRoute flyRoute{};
    SkillCategory type{};
    std::vector<std::optional<TimeEvent>> timeEvents;
    int32_t launcherId = 0;
    std::vector<std::optional<BulletInfo>> bulletInfos;
    std::vector<float> extraDirs;      // degrees from the aim, one more projectile each
    std::vector<float> extraParallels; // distances to the side, likewise
    std::vector<std::optional<SEFEvent>> frameEvents;
    bool isFireDir = false;
    float ewTime = 0; // seconds of warning before the cast
    bool isewDir = false;
    std::string ewType;
    bool isTargetDir = false;
    std::string stateValue;
    float time = 0;
    float speed = 0;
    std::string stateValue1;
    float damge = 0; // a factor on the caster's attack
    int32_t fixDamage = 0;
    int32_t damgetype = 0;
    REFLECT(SkillEffectConfigLO, id, flyRoute, type, timeEvents, launcherId, bulletInfos, extraDirs,
            extraParallels, frameEvents, isFireDir, ewTime, isewDir, ewType, isTargetDir,
            stateValue, time, speed, stateValue1, damge, fixDamage, damgetype)

    /// Those of the event, or of the skill if the event has none.
    const std::vector<std::optional<BulletInfo>>&
    GetBulletInfo(const SkillFrameEventConfigLO& event) const;
    void Preload(TQ::AssetCache& cache, Set& sets) const override;
};

struct ModelSettingLO : Table<ModelSettingLO, int32_t> {
    int32_t id = 0;
    std::string name;
    std::string model;
    std::string attackEffect;
    std::string SkillEffect;
    REFLECT(ModelSettingLO, id, name, model, attackEffect, SkillEffect)
};

} // namespace Config
