#pragma once
#include "battle/models/model_hold.h"
#include "battle/skills/iskill.h"
#include "foundation/events/event.h"
#include "foundation/time/owner_timer.h"
#include "resources/assets/asset_pools.h"

namespace Config {
struct BulletLayoutConfigLO;
}
namespace TQ {

class AEAgent;
namespace Battle {
class Fly;
}

/// What the kinds of skills share: the animation with its events, the timers, and all that a cast
/// shows and fires.
///
/// What still runs for a cast owns it: its timers, its animation events and its projectiles.
class SkillBase : public ISkill {
public:
    using FrameRow = Config::SkillFrameEventConfigLO;
    using FlyRow = Config::FlyEffectConfigLO;
    using OnFly = std::function<void(Ptr<Battle::Fly> fly)>;

    /// A projectile under way.
    struct FlyData {
        int32_t instanceid = 0; // the projectile manager's number
        int32_t configid = 0;
        REFLECT(FlyData, instanceid, configid)
    };

    /// A bullet of a layout, before it is fired.
    struct Bullet {
        Vector2 start;
        Vector2 target; // a direction of length 1, or a point
        bool isDir = true;
        REFLECT(Bullet, start, target, isDir)
    };

    SkillBase();
    ~SkillBase() override;

    void Begin(Ptr<const Config::SkillEffectConfigLO> config, Ptr<IObject> fire,
               Shared<SkillTarget> target, ISkill::OnEnd onEnd = {}) override;
    void Update() override;
    void Interrupt() override;
    void End();
    bool isEnd() const override { return isEnd_; }
    Ptr<IObject> fire() const override { return skill_fire ? skill_fire->target.get() : nullptr; }
    void Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter,
                Battle::DamageResult& result) override;

    /// Names a state of the animation: "Skill02", or "Skill02@3" for the third one after it.
    void SetAnimInteger(const std::string& name);
    /// On battle time; ends with the cast.
    qTimer::ITimerMgr& Timer();
    /// Now or later on battle time, even after the cast, but not after the room.
    void BeginAction(float delay, std::function<void()> action);
    void EndConfigId(int32_t flyid);

    // What happens at one moment of the cast (skill_frames.cpp)
    void OnTimeEvent(const Config::TimeEvent& event);
    void FrameEvent(Ptr<const FrameRow> row);
    void FireEffect(Ptr<const FrameRow> row, std::function<void()> then);
    void DestroyBindEffects();
    void OnFireFly(Ptr<const FrameRow> row);
    /// For routes that the client does not know: does nothing.
    void OnCreateFly(Ptr<const FrameRow> row);

    // Projectiles (skill_volley.cpp)
    /// The same for a bullet of a layout.
    void OnCreateFly(const Bullet& bullet, Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                     const Config::BulletInfo& info);
    void FireFlyByDir(Ptr<const FrameRow> row, Ptr<const FlyRow> fly);
    void FireDirCount(Vector2 dir, Ptr<const FrameRow> row, Ptr<const FlyRow> fly, int32_t count,
                      std::span<const float> tilts, int32_t ballistictType);
    void FireParallel(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 dir, float sideAngle,
                      int32_t count, float space, int32_t ballistictType);
    void FireParallel(float sideAngle, Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 dir,
                      std::span<const float> offsets, int32_t ballistictType);
    void FireFlyDir(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 dir,
                    int32_t ballistictType, OnFly onLoadEnd = {});
    void FireFlyTarget(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 point,
                       OnFly onLoadEnd = {});
    /// A bullet layout.
    void OnFireBullet(Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                      const Config::BulletInfo& info);
    void OnBeginWarnTarget(Vector2 point, Ptr<Battle::Fly> fly);

    Ptr<const Config::SkillEffectConfigLO> config;
    Shared<SkillTarget> target;     // may be none
    Shared<SkillTarget> skill_fire; // the caster
    Vector2 startTargetPosition;    // the aim
    std::vector<FlyData> flys;

protected:
    // Places for the kinds, and for scripts.
    virtual void OnBegin();
    virtual void OnUpdate();
    virtual void OnInterrupt();
    virtual void OnEnd();

    /// Keeps the cast while somebody holds it.
    template <class Skill = SkillBase>
    Shared<Skill> held()
    {
        return std::static_pointer_cast<Skill>(shared_from_this());
    }

    std::unique_ptr<AEAgent> aeAgent;

private:
    bool isRunning() const { return config && !isEnd_; }
    bool isAnimated() const;
    void listen();
    void runRow(const std::string& sfeid);
    void updateSpeed();
    void OnFlyDisable(int32_t instanceid);
    void DestroyFly(const std::function<bool(const FlyData&)>& matches);

    void placeEffect(SceneObject& effect, const FrameRow& row);
    void hideModelPart(const std::string& name);
    void split(Ptr<const FrameRow> row);
    void hitAllEnemies();
    bool launch(Ptr<const FrameRow> row);
    void fireAtPoint(Ptr<const FrameRow> row, Ptr<const FlyRow> fly);
    void fireVolleys(Ptr<const FrameRow> row, Ptr<const FlyRow> fly);

    bool fireBulletInfos(Ptr<const FrameRow> row, Ptr<const FlyRow> fly);
    Vector2 layoutStart(Ptr<const FrameRow> row, const Config::BulletLayoutConfigLO& layout,
                        Vector2 aim) const;
    void fireBullet(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, const Bullet& bullet,
                    const Config::BulletInfo& info, const OnFly& toStart);

    ISkill::OnEnd onEnd;
    bool isEnd_ = false;
    std::unique_ptr<qTimer::SimpleTimer> timer;
    std::optional<ModelHold> pace; // of the caster's animations
    CommonBase::IConnection attConnection, pauseFight;
    std::vector<Lent> bindEffects;
    std::vector<Ref<SceneObject>> hideBones;
    std::vector<Ptr<const FrameRow>> onceFires;

public:
    REFLECT_DERIVED(SkillBase, ISkill, config, target, skill_fire, startTargetPosition, End,
                    SetAnimInteger, EndConfigId, FrameEvent, DestroyBindEffects, OnFireFly, flys)
};

} // namespace TQ
