/*
 * Runs one skill as a state of its actor: it turns to the target, may show a warning for the
 * configured time, and then starts the skill. OnEnter casts at once or leaves that to a timer, and
 * OnUpdate drives the skill once the turn is over. The phases are told apart by config, skill and
 * isRoting, which OnLeave resets.
 */
#include "battle/actors/normal_attack.h"

#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/early_warn.h"
#include "battle/skills/att_set.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

void NormalAttack::OnEnter(const Any& p)
{
    HOTFIX(OnEnter, p);
    data = fit<Data>(p).value_or(Data());
    config = Config::SkillEffectConfigLO::Get(data.skillId);
    if (!config)
        return;
    // The turn's result is ignored: one that was cut short lets the skill run as well.
    if (data.target)
        owner().RotTo(data.target->currentPosition(),
                      [self = Ref(this)](bool) { self->isRoting = false; });
    isRoting = true; // for good without a target
    if (config->ewTime < 0.01f)
        return Cast();
    if (!config->ewType.empty())
        Warn();
    timer().Register(config->ewTime, 1, [this] { Cast(); });
}

bool NormalAttack::isAimed() const
{
    HOTFIX(isAimed);
    return data.target && data.target->target;
}

void NormalAttack::Warn()
{
    HOTFIX(Warn);
    owner().model->SetAnimInteger("StateID", 0);
    auto show = [self = Ref(this), config = config, target = data.target](Ptr<SceneObject> loaded) {
        if (!loaded)
            return;
        auto warn = loaded->get<IEarlyWarn>();
        if (!warn)
            Log::Error("非预警资源:{0}!", config->ewType);
        // Loading may outlast the warning: with an ewTime of 0.5 and a load of 0.8 s the skill
        // exists already, so the object is switched off. After OnLeave config no longer matches,
        // with the same effect.
        if (!warn || !self || !self->isIng || self->config != config || self->skill)
            return loaded->setActive(false);
        self->earlyWarn = warn;
        warn->Begin(config, std::make_shared<SkillTarget>(&self->owner()), target);
    };
    BattleMgr::instance->assetCache.LoadTemplate(config->ewType, show);
}

void NormalAttack::EndWarn()
{
    HOTFIX(EndWarn);
    if (earlyWarn)
        earlyWarn->End();
    // Cast and OnLeave both come here; the second call finds nothing to end.
    earlyWarn = nullptr;
}

void NormalAttack::Cast()
{
    HOTFIX(Cast);
    EndWarn();
    skill = SkillFactroy::Create(config);
    if (skill)
        skill->Begin(config, &owner(), data.target, data.onEnd);
}

void NormalAttack::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (!config)
        return mgr->Enter(StateType::Idle);
    if (!isRoting && skill)
        skill->Update();
    else if (!isRoting && config->isewDir && data.target)
        owner().SetRot(data.target->currentPosition());
    // Read only after the skill's update, which may have left this state and emptied data.
    auto target = data.target ? data.target->target.get() : nullptr; // none once it has ended
    if (target && target->attSet->isDeath())
        mgr->Enter(StateType::Idle);
}

void NormalAttack::OnLeave()
{
    HOTFIX(OnLeave);
    if (auto running = std::exchange(skill, nullptr)) // its end may leave this state once more
        running->Interrupt();
    EndWarn();
    isRoting = false;
    config = nullptr;
    data = {};
}

} // namespace TQ
