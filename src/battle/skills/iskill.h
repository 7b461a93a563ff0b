#pragma once
#include "battle/skills/ihit.h"
#include "battle/skills/skill_target.h"
#include "config/records/combat/skill_effect.h"

namespace TQ {

/// One cast of a skill. It stays while something of it is under way: a timer, a projectile.
class ISkill : public Battle::IHit, public Referable, public std::enable_shared_from_this<ISkill> {
public:
    /// Answers whether the caster stays in its state; else it becomes idle.
    using OnEnd = std::function<bool(Ptr<ISkill> skill)>;

    /// `target` and `onEnd` may be none. Before it the others do nothing.
    virtual void Begin(Ptr<const Config::SkillEffectConfigLO> config, Ptr<IObject> fire,
                       Shared<SkillTarget> target, OnEnd onEnd) = 0;
    /// Each frame of a cast that is the caster's state.
    virtual void Update() = 0;
    virtual void Interrupt() = 0;
    virtual bool isEnd() const = 0;
    virtual Ptr<IObject> fire() const = 0; // may be destroyed by now

    REFLECT(ISkill, Update, Interrupt, isEnd, fire)
};

struct SkillFactroy {
    /// None, with an error in the log, for an unknown category.
    static Shared<ISkill> Create(Ptr<const Config::SkillEffectConfigLO> config);
    REFLECT(SkillFactroy, Create)
};

} // namespace TQ
