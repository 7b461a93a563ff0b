#pragma once
#include "battle/actors/object_base.h"
#include "battle/skills/ihit.h"
#include "resources/assets/asset_pools.h"

namespace TQ {

class SceneLogic;

/// A short effect at a fixed point, which may hit the enemies of its owner there once. On the root
/// of the owner's model.
class BindSimpleEffect final : public Component, public Battle::IHit {
public:
    struct SimpleEffectData {
        Vector2 center;
        std::string resPath;
        float raduis = 0;     // squared: 9 reaches 3 units
        float damageDely = 0; // seconds
        float duration = 0;   // 0: without end
        float damageRate = 0; // of the owner's attack; 0: no hit
        REFLECT(SimpleEffectData, center, resPath, raduis, damageDely, duration, damageRate)
    };

    /// Null for an owner without a model.
    static Ptr<BindSimpleEffect> Add(Ptr<IObject> obj, SimpleEffectData effectData);
    void Close();
    void Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter,
                Battle::DamageResult& result) override;

    void onUpdate() override;
    void onDisabled() override;

    Lent effectRoot;      // none while it loads, and when it has ended by itself
    Ref<IObject> obj;     // the owner
    Ref<SceneLogic> room; // it goes with it

private:
    void Open(SimpleEffectData data, Ptr<IObject> owner);
    void strike();

    SimpleEffectData effectData;
    float startTime = 0;  // battle time
    bool isShown = false; // it has loaded
    bool settlement = false;
    Run opening;

    REFLECT_DERIVED(BindSimpleEffect, Component, obj, Close)
};

} // namespace TQ
