#pragma once
#include "battle/actors/state_mgr.h"

namespace TQ {

class ISkill;
class SkillTarget;

/// The state `Skill`: turns to the target, warns of the skill and casts it.
class NormalAttack : public StateBase {
public:
    struct Data {
        int32_t skillId = 0;
        std::shared_ptr<SkillTarget> target; // may be null
        /// Answers whether the actor stays in its state.
        std::function<bool(ISkill* skill)> onEnd;
    };
};

} // namespace TQ
