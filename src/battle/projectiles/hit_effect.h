#pragma once
#include "battle/projectiles/block.h"

namespace Config {
struct FlyEffectConfigLO;
}
namespace TQ::Battle {

/// What a projectile's hit does to see: a knock-back and an effect.
struct HitEffect {
    void Set(const Config::FlyEffectConfigLO& row, const Vector3& angles);
    /// The knock-back goes along `dir`.
    void Hit(const BlockTarget& met, Vector2 dir) const;
    void Hit(Vector2 point) const;

    std::string objectEffect;  // the template at an actor that was hit
    std::string collider;      // and at anything else
    bool isBindTarget = false; // the former follows that bone
    std::string boneName;
    Vector3 localEulerAngles;
    bool isRepel = true;
    float repel_dis = 5;
    float repel_time = 0.5f; // seconds

    REFLECT(HitEffect, objectEffect, collider, isBindTarget, boneName, localEulerAngles, isRepel,
            repel_dis, repel_time)
};

/// The depth at which an effect is shown.
class ZAxisValue : public Component {
public:
    float zValue = 0;
    REFLECT_DERIVED(ZAxisValue, Component, zValue)
};

/// Keeps an effect at a bone.
class BindBone : public Component {
public:
    static void Bind(SceneObject& object, Ptr<SceneObject> bone);

    void onEnabled() override;
    void onUpdate() override;
    void onDisabled() override { bone = nullptr; } // the object's next use may need none

    Ref<SceneObject> bone;
    Ref<ZAxisValue> zAxisValue; // of the same object

    REFLECT_DERIVED(BindBone, Component, bone)
};

} // namespace TQ::Battle
