#pragma once
#include "battle/actors/normal_attack.h"

namespace TQ {

/// A monster dies, some only after a last skill; a second later it is gone.
class Death : public NormalAttack {
protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    void SetDeath();
    bool OnSkillEnd(Ptr<ISkill> skill); // the last one; none if it takes too long

    bool isFireSkill = false;
    bool isSetDeath = false;
    REFLECT_DERIVED(Death, NormalAttack)
};

/// The hero dies. The battle may revive it.
class LocalDeath : public StateBase {
protected:
    void OnEnter(const Any& p) override;
    void OnLeave() override;
    REFLECT_DERIVED(LocalDeath, StateBase)
};

} // namespace TQ
