#pragma once
#include "battle/actors/state_mgr.h"
#include "battle/skills/iskill.h"

namespace TQ {

class EarlyWarnBase;

/// The state `Skill`: turns to the target, warns of the skill and casts it.
class NormalAttack : public StateBase {
public:
    struct Data {
        int32_t skillId = 0;
        Shared<SkillTarget> target; // may be none
        ISkill::OnEnd onEnd;
        REFLECT(Data, skillId, target, onEnd)
    };

    /// At somebody, not at a place.
    bool isAimed() const;

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

    Ptr<const Config::SkillEffectConfigLO> config; // none: nothing to cast

private:
    void Warn();
    void EndWarn();
    void Cast();

    Data data;
    Shared<ISkill> skill;
    Ref<EarlyWarnBase> earlyWarn;
    bool isRoting = false;
    REFLECT_DERIVED(NormalAttack, StateBase)
};

} // namespace TQ
