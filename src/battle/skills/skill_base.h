#pragma once
#include "battle/skills/iskill.h"
#include "foundation/event.h"
#include "foundation/owner_timer.h"

namespace Config {
struct FlyEffectConfigLO;
}
namespace TQ {

class AEAgent;
namespace Battle {
class Fly;
}

/// What the kinds of skills share: the animation, its events and timers, and all that they fire.
class SkillBase : public ISkill {
public:
    using Event = Config::SkillFrameEventConfigLO;
    using FlyRow = Config::FlyEffectConfigLO;
    using OnFly = std::function<void(Battle::Fly* fly)>;

    SkillBase();
    ~SkillBase() override;

    void Begin(const Config::SkillEffectConfigLO* config, IObject* fire,
               std::shared_ptr<SkillTarget> target, OnEnd onEnd = {}) override;
    void Update() override;
    void Interrupt() override;
    void End();
    bool isEnd() const override { return isEnd_; }
    IObject* fire() const override { return fire_.get(); }
    void Damage(IObject* target, Battle::IHit* hitter, Battle::DamageResult& result) override;

    const Config::SkillEffectConfigLO* config = nullptr;
    std::shared_ptr<SkillTarget> target;     // may be none
    std::shared_ptr<SkillTarget> skill_fire; // the caster

private:
    std::shared_ptr<IObject> fire_;
    bool isEnd_ = false;
};

} // namespace TQ
