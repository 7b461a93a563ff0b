#pragma once
#include "app/hot/ref_type.h"
#include "battle/models/sprite_anim.h"
#include "battle/projectiles/trap_base.h"

class ParticleSystem;

namespace TQ {

/// It just hurts.
class NormalTrap final : public TrapBase {
    REFLECT_DERIVED(NormalTrap, TrapBase)
};

/// Something slides to and fro.
class GearTrap final : public TrapBase {
public:
    Ref<SceneObject> root; // what moves
    Vector2 length;        // where it turns back; on the other side likewise
    float speed = 5;       // units a second
    bool isReverse = false;

private:
    void OnUpdate(float delta) override;
    REFLECT_DERIVED(GearTrap, TrapBase, root, length, speed, isReverse)
};

/// Spikes that come and go.
class StabTrap final : public TrapBase {
public:
    enum class State : int32_t { Uping, Downing };

    SRAnim downAnim, upAnim;
    float downTime = 0, upTime = 0; // seconds
    State state = State::Uping;

private:
    void OnUpdate(float delta) override;
    float totalTime = 0; // in this state
    REFLECT_DERIVED(StabTrap, TrapBase, downAnim, upAnim, downTime, upTime, state)
};

/// Goes off once.
class MineTrap final : public TrapBase {
public:
    float destroyTime = 0;     // seconds that the explosion lasts
    Ref<SceneObject> activeGo; // the explosion

private:
    void OnTrapDamage(Ptr<ObjectBase> obj) override;
    bool isEnd = false;
    REFLECT_DERIVED(MineTrap, TrapBase, destroyTime, activeGo)
};

/// Catches the hero and holds it for a while.
class SpiderTrap final : public TrapBase {
public:
    Ref<SceneObject> beginEffect, loopEffect, endEffect; // one after the other
    float beginTime = 0;                                 // seconds of the first one
    float time = 5;                                      // of the whole imprisonment
    float nextTime = 2;                                  // until it can catch again

private:
    void OnTrapDamage(Ptr<ObjectBase> obj) override;
    Routine hold(Ref<ObjectBase> obj);
    REFLECT_DERIVED(SpiderTrap, TrapBase, beginEffect, loopEffect, endEffect, beginTime, time,
                    nextTime)
};

/// Fires in a cycle, and hurts at its end.
class LauncherTrap final : public TrapBase {
public:
    enum class State : int32_t { Null, Playing, Stop };

    void onStart() override;
    void onLateUpdate() override;

    float damageTime = 4; // seconds of the cycle after which it hurts
    float loopTime = 6;   // of the whole cycle
    State state = State::Null;

private:
    void Reset();

    std::vector<Ref<ParticleSystem>> particleSystems;
    float lastResetTime = 0; // battle time
    REFLECT_DERIVED(LauncherTrap, TrapBase, damageTime, loopTime, state)
};

} // namespace TQ
