/*
 * Applies hits to an actor and answers what its state lets it do. OnHit has the projectile work
 * out the damage, takes it off the current HP and then triggers the visible reactions. The queries
 * read the current state through isIn, which is false where there is no state. Silence is a flag
 * with an end time, kept apart from the states.
 */
#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/hit_look.h"
#include "battle/skills/att_set.h"
#include "battle/skills/ihit.h"
#include "config/records/combat/role.h"
#include "engine/draw/material.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

/// Hits, and what they and other actors may do to an actor at present.
namespace TQ {

void ObjectBase::OnHit(Ptr<Battle::IHit> fly)
{
    HOTFIX(OnHit, fly);
    // Hits on an actor that is still being set up or already destroyed are dropped whole, damage
    // included.
    if (initState != InitState::Inited)
        return;
    isHitTrigger = true;
    hitframeCount = XTools::TimerMgrObj::frameCount;
    model->SetAnimTrigger("Hit");
    Battle::DamageResult result;
    fly->Damage(this, fly, result);
    attSet->setCurrentHp(attSet->CURRENT_HP - result.damage_value);
    BattleMgr::instance->FireHurl(this, {chance::between(-1.0f, 1.0f), chance::between(2.0f, 3.0f)},
                                  result);
    auto skin = roleSkinConfig();
    // This ends the method, so these skins, and an actor without a skin, don't shake either.
    if (!skin || skin->id == 1 || skin->id == 2) // the hero never flashes
        return;
    ModelEffectBase::Open<HittedMatEffect>(model.get());
    if (skin->hitAction != 0)
        HitAction(skin);
}

void ObjectBase::HitAction(Ptr<const Config::RoleSkinLO> skin)
{
    HOTFIX(HitAction, skin);
    // One component serves every hit, so repeated hits don't pile up components on the root.
    auto& shake = root->getOrAdd<HitShake>();
    shake.Init(model.get(), skin); // it may have changed
    shake.OnOpen();
}

bool ObjectBase::IsCanRepel() const
{
    HOTFIX(IsCanRepel);
    // Repel itself isn't listed, so an actor already being knocked back doesn't qualify again.
    return isIn(StateType::Idle) || isIn(StateType::Move) || isIn(StateType::Patrol) ||
           isIn(StateType::Chase);
}

void ObjectBase::Revival(float rate)
{
    HOTFIX(Revival, rate);
    stateMgr->Enter(StateType::Idle);
    // A rate of 0.5 with 200 HP_MAX gives 100; a rate of 1.5 is capped at 200.
    attSet->setCurrentHp(std::min(attSet->HP_MAX, attSet->HP_MAX * rate));
}

void ObjectBase::BeginSilence(float time)
{
    HOTFIX(BeginSilence, time);
    isSilence = true;
    // Silences add up: at time 10 with an end at 12, 3 more seconds make it 15. Once the old end
    // has passed, the new one counts from now, giving 13.
    endSilenceTime = std::max(FightTime::time, endSilenceTime) + time;
}

void ObjectBase::EndSilence()
{
    HOTFIX(EndSilence);
    isSilence = false;
    endSilenceTime = 0;
}

bool ObjectBase::isCanSkill() const
{
    HOTFIX(isCanSkill);
    return !isSilence;
}

bool ObjectBase::isCanMove() const
{
    HOTFIX(isCanMove);
    return stateMgr && stateMgr->current && !isIn(StateType::Death) && !isIn(StateType::Frozen) &&
           !isIn(StateType::Prison);
}

bool ObjectBase::isIn(StateType st) const
{
    HOTFIX(isIn, st);
    return stateMgr && stateMgr->current && stateMgr->current->st == st;
}

bool ObjectBase::isDeath() const
{
    HOTFIX(isDeath);
    // An actor without a state counts as dead, so callers such as PlayerAI leave it alone; the log
    // names the part that was absent.
    const char* missing = !stateMgr            ? "stateMgr"
                          : !stateMgr->current ? "stateMgr.current"
                                               : nullptr;
    if (!missing)
        return isIn(StateType::Death);
    Log::Error("{0} == null", missing);
    return true;
}

} // namespace TQ
