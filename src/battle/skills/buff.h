#pragma once
#include "battle/actors/object_id.h"
#include "config/records/combat/buff.h"
#include "foundation/owner_timer.h"

namespace TQ {

class BindEffectConig;
class Monster;

/// A row of the buff table at work on an actor. Its kind decides what its start and a kill do.
class Buff : public Referable {
public:
    Buff(IObject* owner, const Config::BuffEffectConfigLO* config);
    Buff(const Buff&) = delete;

    /// Also begins it anew.
    void Begin();
    void End();
    /// Whether it is on or not.
    void OnKillMonster(Monster* monster);
    int32_t buffid() const { return config ? config->id : 0; }
    /// On battle time; ends with the buff.
    qTimer::ITimerMgr& Timer();

    IObject* const owner;
    const Config::BuffEffectConfigLO* const config; // may be null
    bool available = false;                         // it is on
    Config::BuffTarget target;                      // of whom it is a buff

    void Enable();
    void Disable();

private:
    template <class T>
    const T* param() const;
    void window(const Config::WiDiParam& param);

    std::unique_ptr<qTimer::SimpleTimer> timer;
    int32_t count = 0; // ticks left
    Ref<BindEffectConig> effect;

public:
    REFLECT(Buff, buffid, config, available, target, Begin, End, Enable, Disable)
};
using IBuff = Buff;

} // namespace TQ
