#pragma once
#include "battle/models/model_hold.h"
#include "battle/skills/skill_base.h"
#include "engine/scene/routine.h"

namespace TQ {

/// Its animation, with the events.
class NormalSkill final : public SkillBase {
    REFLECT_DERIVED(NormalSkill, SkillBase)
};

/// Changes to a second animation after a while.
class ContinuedSkill final : public SkillBase {
    void OnBegin() override;
    REFLECT_DERIVED(ContinuedSkill, SkillBase)
};

/// A dash to where the target stood. It ends at the first obstacle and hits the first enemy.
class AssaultSkill final : public SkillBase {
    void OnBegin() override;
    void OnUpdate() override;

    Vector2 targetPosition, dir;
    bool isBeginMove = false, isEndAssault = false;
    REFLECT_DERIVED(AssaultSkill, SkillBase, targetPosition, dir, isBeginMove, isEndAssault)
};

/// A leap to a random point nearby.
class JumpSkill final : public SkillBase {
    void OnBegin() override;
    void OnUpdate() override;
    void OnEnd() override;
    Vector2 GetTargetPosition() const;

    Vector2 startPos, targetPosition;
    float startTime = 0;           // seconds of this cast
    std::optional<ModelHold> leap; // since it has left the ground
    bool isEndJump = false;
    REFLECT_DERIVED(JumpSkill, SkillBase, startPos, targetPosition, startTime, isEndJump)
};

/// A leap onto the target that strikes it.
class JumpCloseSkill final : public SkillBase {
    void OnBegin() override;
    void OnEnd() override;
    void rise();
    static Routine leapUp(Shared<JumpCloseSkill> self);
    bool fly(float time);
    void strike();

    Vector2 startPos, targetPosition;
    std::optional<ModelHold> leap;
    bool isFlying = false;
    REFLECT_DERIVED(JumpCloseSkill, SkillBase, targetPosition)
};

/// Runs beside what the caster does, and ends by time.
class GlobalSkill final : public SkillBase {
    void OnBegin() override;
    REFLECT_DERIVED(GlobalSkill, SkillBase)
};

} // namespace TQ
