/*
 * Starts an actor's skills and keeps their cooldowns. An ordinary skill is handed to the actor's
 * Skill state, while a global one is created and begun here, so that it runs beside the state.
 * Global casts are remembered by weak pointers, which don't keep them alive but let Interrupt
 * reach those still running.
 */
#include "battle/skills/skill_mgr.h"

#include "battle/actors/normal_attack.h"
#include "battle/actors/object_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/time/frame_timer.h"

namespace TQ {

using XTools::TimerMgrObj;

void CDMgr::StartCD(int32_t id, float time)
{
    HOTFIX(StartCD, id, time);
    // Starting again replaces the old end, whether it was earlier or later.
    cdTimes[id] = TimerMgrObj::realtimeSinceStartup() + time;
}

bool CDMgr::isEnd(int32_t id)
{
    HOTFIX(isEnd, id);
    auto end = cdTimes.find(id);
    if (end != cdTimes.end() && TimerMgrObj::realtimeSinceStartup() < end->second)
        return false;
    // An id whose time is over is forgotten, and one that was never started counts as ready as
    // well.
    cdTimes.erase(id);
    return true;
}

bool SkillMgr::Fire(int32_t skillid, Shared<SkillTarget> target)
{
    HOTFIX(Fire, skillid, target);
    if (skillid == 0 || !owner->isCanSkill())
        return false;
    auto config = Config::SkillEffectConfigLO::Get(skillid);
    if (!config)
        return false;
    if (config->type == Config::SkillCategory::Global)
        return FireGlobal(skillid, target);
    owner->stateMgr->Enter(StateType::Skill, NormalAttack::Data{skillid, target});
    return true;
}

bool SkillMgr::Fire(int32_t skillid, Vector2 target)
{
    HOTFIX(Fire, skillid, target);
    if (skillid == 0 || owner->isDeath()) // a kill may come after its killer's end
        return false;
    auto point = std::make_shared<SkillTarget>(target);
    auto config = Config::SkillEffectConfigLO::TryGetValue(skillid);
    if (config && config->type == Config::SkillCategory::Global)
        return FireGlobal(skillid, point); // which would never lead back out of the state
    owner->stateMgr->Enter(StateType::Skill, NormalAttack::Data{skillid, point});
    return true;
}

bool SkillMgr::FireGlobal(int32_t skillid, Shared<SkillTarget> target)
{
    HOTFIX(FireGlobal, skillid, target);
    // A target that is a mere point passes, for it has no actor that could be destroyed.
    if (owner->isDestroy() || (target && target->target && target->target->isDestroy()))
        return false;
    auto config = Config::SkillEffectConfigLO::Get(skillid);
    auto skill = config ? SkillFactroy::Create(config) : nullptr;
    if (!skill)
        return false;
    // Clears out finished casts here, so the list doesn't grow with each one fired.
    std::erase_if(casts, [](auto& cast) { return cast.expired(); });
    // Listed before Begin, so an Interrupt that Begin sets off already finds it.
    casts.push_back(skill);
    skill->Begin(config, owner, target, {});
    return true;
}

void SkillMgr::Interrupt()
{
    HOTFIX(Interrupt);
    // Takes the list away first, so a global skill fired during an interruption goes into the new
    // list and doesn't disturb this loop.
    for (auto& cast : std::exchange(casts, {}))
        if (auto skill = cast.lock())
            skill->Interrupt();
}

} // namespace TQ
