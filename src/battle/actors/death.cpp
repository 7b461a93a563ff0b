/*
 * Takes an actor out of the battle. `Death` may first run a monster's last skill as a normal
 * attack, and `SetDeath` follows when that ends, or at once if there is none. `LocalDeath` only
 * plays the animation and tells the battle, without destroying the actor.
 */
#include "battle/actors/death.h"

#include "battle/actors/monster.h"
#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/models/model_base.h"
#include "battle/models/title.h"
#include "config/records/combat/monster.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void Death::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    owner().model->title()->SetActive(false);
    owner().SetEnableCollider(false);
    auto monster = cast<Monster>(&owner());
    int32_t last = monster && monster->aiConfig ? monster->aiConfig->die_fire_skillid : 0;
    if (last != 0)
        NormalAttack::OnEnter(Data{
            last, nullptr, [self = Ref(this)](Ptr<ISkill> it) { return self->OnSkillEnd(it); }});
    isFireSkill = config;
    if (!isFireSkill)
        SetDeath();
}

bool Death::OnSkillEnd(Ptr<ISkill> skill)
{
    HOTFIX(OnSkillEnd, skill);
    if (isIng) // else the actor leaves this state
        SetDeath();
    return true;
}

void Death::SetDeath()
{
    HOTFIX(SetDeath);
    // Once the time limit below has passed, each update comes here again. Only the first call may
    // start the timer, fire the event and report the reward.
    if (std::exchange(isSetDeath, true))
        return;
    owner().model->SetAnimBool("Die", true);
    owner().model->SetAnimInteger("StateID", 99);
    timer().Register(1, 1, [actor = Ref(&owner())] { actor->Destroy(); });
    owner().eventSet.FireEvent(ObjEvent::Death, Ref(&owner()));
    auto monster = cast<Monster>(&owner());
    if (auto battle = BattleMgr::instance->current.get(); battle && monster)
        battle->OnRewardMonster(monster);
}

void Death::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (!isFireSkill)
        return;
    // Without this limit, a skill that never reports its end would keep the actor from dying.
    if (enterTime() >= 3) // the skill has no end
        OnSkillEnd(nullptr);
    else
        NormalAttack::OnUpdate();
}

void Death::OnLeave()
{
    HOTFIX(OnLeave);
    NormalAttack::OnLeave();
    // Lets the actor die again if it comes back to this state.
    isSetDeath = false;
    owner().SetEnableCollider(true);
    owner().model->title()->SetActive(true);
    owner().model->SetAnimBool("Die", false);
}

void LocalDeath::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    owner().model->SetAnimBool("Die", true);
    owner().model->SetAnimInteger("StateID", 99);
    owner().eventSet.FireEvent(ObjEvent::Death, Ref(&owner()));
    if (auto battle = BattleMgr::instance->current.get())
        battle->OnRoleDeath();
}

void LocalDeath::OnLeave()
{
    HOTFIX(OnLeave);
    owner().model->SetAnimBool("Die", false);
}

} // namespace TQ
