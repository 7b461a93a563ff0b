#pragma once
#include "battle/actors/object_id.h"
#include "config/records/combat/buff.h"
#include "foundation/time/owner_timer.h"

namespace TQ {

class BindEffectConig;
class Monster;

/// A row of the buff table at work on an actor. Its kind decides what its start and a kill do.
class Buff : public Referable {
public:
    Buff(Ptr<IObject> owner, Ptr<const Config::BuffEffectConfigLO> config);
    Buff(const Buff&) = delete;
    ~Buff();

    /// Also begins it anew.
    void Begin();
    void End();
    void OnKillMonster(Ptr<Monster> monster); // also while it is off
    int32_t buffid() const { return config ? config->id : 0; }
    bool is(Config::BuffType type) const { return config && config->buffType == type; }

    /// What it adds to its owner's attributes while it is on; null for most kinds.
    Ptr<const Config::AttributeMap> Atts() const;

    void Enable();
    void Disable();
    /// On battle time; what is pending ends with the buff.
    qTimer::ITimerMgr& Timer();

    Ptr<IObject> const owner;
    Ptr<const Config::BuffEffectConfigLO> const config; // may be null
    Config::BuffTarget target;                          // whom it acts on
    bool available = false;                             // it is on
    bool isUsedUp = false;                              // by `End`, until it begins anew

private:
    void openFor(float duration);
    void beginWindows(const Config::WiDiParam& param);
    void beginTimeAtt(const Config::TimeAttParam& param);
    void cure(const Config::TimeAttParam& param);
    void beginPropertyDamage();
    void beginTimeAttDamage(const Config::TimeAttDamageParam& param);
    void damageOwner(const Config::TimeAttDamageParam& param);
    void conjure(Ptr<Monster> monster, const Config::ConjureMonsterParam& param);

    std::unique_ptr<qTimer::SimpleTimer> timer;
    int32_t count = 0;   // damages left
    int32_t closing = 0; // the timer that ends the present window
    Ref<BindEffectConig> effect;

public:
    REFLECT(Buff, owner, config, buffid, target, available, Begin, End, Enable, Disable)
};
using IBuff = Buff;

} // namespace TQ
