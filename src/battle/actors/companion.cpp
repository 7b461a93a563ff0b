/*
 * Moves an actor that belongs to another one. Each update in the idle state either enters `Follow`
 * or calls `OnNear`, which looks for a target to shoot. Hits have no effect, and enmity is the
 * owner's judgement.
 */
#include "battle/actors/companion.h"

#include "battle/actors/monster.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/skill_mgr.h"
#include "battle/skills/skill_target.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void Companion::OnHit(Ptr<Battle::IHit> fly)
{
    HOTFIX(OnHit, fly);
}

bool Companion::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    // Without an owner nobody is an enemy, and the owner itself never is.
    return owner && owner != obj && owner->isEnemy(obj);
}

Ptr<IObject> Companion::GetEnemy() const
{
    HOTFIX(GetEnemy);
    return nullptr;
}

std::string Companion::GetTitleRes() const
{
    HOTFIX(GetTitleRes);
    return "";
}

Ptr<const StateFactory> Companion::GetStateFactory() const
{
    HOTFIX(GetStateFactory);
    return StateMisc::GetPetFactorys();
}

void Companion::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (!isIn(StateType::Idle) || !owner)
        return;
    // The limit itself counts as too far: with the default of 3, a distance of 3 starts following
    // and 2.9 does not.
    if (distance(owner->position(), position()) >= followDistance())
        stateMgr->Enter(StateType::Follow, owner);
    else
        OnNear();
}

void Companion::OnNear()
{
    HOTFIX(OnNear);
    // Firing waits until the state has lasted 1.
    if (stateMgr->current->enterTime() >= 1)
        FindTarget();
}

void Companion::FindTarget()
{
    HOTFIX(FindTarget);
    if (!isCanSkill())
        return;
    if (auto target = BattleMgr::instance->logic()->GetDis(position()))
        skillMgr->Fire(defaultSkillid(), std::make_shared<SkillTarget>(target));
}

} // namespace TQ

DESCRIBE(TQ::Companion);
