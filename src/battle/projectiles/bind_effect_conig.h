#pragma once
#include "battle/actors/object_base.h"
#include "battle/skills/ihit.h"
#include "resources/assets/asset_pools.h"

class Collider;
namespace Config {
struct BuffEffectConfigLO;
struct EffectConfigLO;
} // namespace Config
namespace TQ {

class BlockMono;
class ICustomCollider;

/// An effect that stays around an actor as long as one of its buffs does. It may hurt the enemies
/// that it touches, or stop their projectiles. On the root of the actor's model, one for each.
class BindEffectConig final : public Component, public Battle::IHit {
public:
    /// One that is free.
    static Ptr<BindEffectConig> GetOrCreate(SceneObject& go);
    /// Of all that are open.
    static void SetPause(bool value);

    void Open(Ptr<const Config::EffectConfigLO> config, Ptr<IObject> obj);
    void Close();
    void Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter,
                Battle::DamageResult& result) override;

    void onUpdate() override;
    void onLateUpdate() override;
    void onDisabled() override;

    Lent effectRoot; // none while it loads, and when it has ended by itself
    Ptr<const Config::EffectConfigLO> config;
    Ptr<const Config::BuffEffectConfigLO> buffConfig; // whoever opens it sets that
    Ref<IObject> obj;                                 // the owner

private:
    void take(SceneObject& effect);
    void block(SceneObject& effect);
    void strike();
    bool IsInArea(const IObject& target) const;
    bool isRot() const;
    static void ResetRot(SceneObject& go);

    Ref<SceneObject> areas; // of the effect, also when others show it
    Run opening;
    bool isSpreadDue = false; // the turning effects of this actor have become more
    std::vector<Ref<Collider>> colliders;
    std::vector<Ref<ICustomCollider>> customCollider;
    std::vector<Bounds> currentBounds; // of the colliders, in this frame
    std::vector<Ref<BlockMono>> BlockMonos;
    std::unordered_map<ObjID, float> effectObjs; // when each was hit last, in battle time
    int32_t layer = -1;                          // its own, while it lies on that of blocks

    REFLECT_DERIVED(BindEffectConig, Component, obj, Close)
};

} // namespace TQ
