/*
 * Steers a monster by its current state, frame by frame. Once a short random delay is over, idling
 * leads to a patrol, a chase or a cast, the moving states try a cast, and the skill state keeps
 * pushing last_skill_time forward. Casts go through PlaySkill, which checks target, range and
 * waiting time. The model must be there before construction, since the constructor reads its
 * animEvent.
 */
#include "battle/actors/object_ai.h"

#include "battle/actors/state_mgr.h"
#include "battle/battle_base.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_base.h"
#include "battle/skills/skill_mgr.h"
#include "config/records/combat/monster.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

static float drawInterval(float interval)
{
    // An interval of 2 gives 1.8 to 2.2; a negative one comes back unchanged.
    float drawn = chance::between(interval * 0.9f, interval * 1.1f);
    return drawn < 0 ? interval : drawn;
}

ObjectAI::ObjectAI(IObject& obj, const Config::MonsterAIConfigLO& config)
    : obj(obj), config(config), interval_skill(drawInterval(config.interval_skill)),
      delayTime(chance::between(0.0f, 0.7f)),
      aeAgent(std::make_unique<AEAgent>(obj.model->animEvent.get()))
{
    // Whatever ends the state in which it hides brings it up.
    auto hide = [&obj](bool isHidden) {
        obj.stateMgr->current->hold().Set({.isUntouchable = isHidden});
    };
    aeAgent->Subscribe(AnimEvent::BeginStealth, [hide] { hide(true); });
    aeAgent->Subscribe(AnimEvent::EndStealth, [hide] { hide(false); });
    HOTFIX_CTOR(obj, config);
}

// Defined here because the unique_ptr needs the complete AEAgent, which the header only declares.
ObjectAI::~ObjectAI() = default;

void ObjectAI::Update()
{
    HOTFIX(Update);
    taTime += FightTime::deltaTime;
    if (taTime < delayTime || !obj.stateMgr->current)
        return;
    switch (obj.stateMgr->current->st) {
    case StateType::Idle:
        return OnIdle();
    case StateType::Move:
    case StateType::Patrol:
    case StateType::Chase:
    case StateType::Repel:
        return PlaySkill();
    case StateType::Skill:
        // Written on each update during the cast, so the wait counts from its end: with a wait of
        // 2, a cast that ends at 11.5 allows the next at 13.5.
        last_skill_time = FightTime::time;
        return;
    default:
        return;
    }
}

void ObjectAI::OnIdle()
{
    HOTFIX(OnIdle);
    if (obj.stateMgr->current->enterTime() < 1)
        return;
    // With a patrolDis of 0 the monster stays idle and casts from where it stands.
    if (config.patrolDis > 0)
        obj.stateMgr->Enter(StateType::Patrol);
    else if (config.patrolDis == -1)
        obj.stateMgr->Enter(StateType::Chase);
    else
        PlaySkill();
}

bool ObjectAI::isCanFireSkill() const
{
    HOTFIX(isCanFireSkill);
    if (!obj.isCanSkill() || obj.isIn(StateType::Skill))
        return false;
    float wait = BattleMgr::instance->fixRatio() * interval_skill;
    // The first cast has no wait, as last_skill_time starts at minus infinity.
    return FightTime::time - last_skill_time >= wait;
}

void ObjectAI::PlaySkill()
{
    HOTFIX(PlaySkill);
    auto target = obj.GetEnemy();
    if (!target || target->isDeath())
        return;
    float d = distance(target->position(), obj.position());
    // Both limits belong to the range: with 1 and 5, a distance of 5 still casts.
    if (d > config.fireSkillMaxDis || d < config.fireSkillMinDis || !isCanFireSkill())
        return;
    obj.RotTo(target->position());
    obj.skillMgr->Fire(obj.defaultSkillid(), std::make_shared<SkillTarget>(target));
}

} // namespace TQ
