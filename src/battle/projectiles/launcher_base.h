#pragma once
#include "app/hot/ref_type.h"
#include "config/records/combat/bullet_layout.h"
#include "engine/math.h"
#include "foundation/time/owner_timer.h"

namespace TQ {

class SceneLogic;
class SkillBase;
namespace Battle {
class Fly;
}

/// Creates a skill's projectiles and releases them on a schedule of its own.
///
/// Nobody keeps it: it lives through its timers until its last projectile has left.
class LauncherBase : public Referable, public std::enable_shared_from_this<LauncherBase> {
public:
    explicit LauncherBase(Ptr<const Config::LauncherConfigLO> config) : config(config) {}
    LauncherBase(const LauncherBase&) = delete;
    virtual ~LauncherBase() = default;

    void Begin(Shared<SkillBase> skill, Vector2 startPos, Vector2 dir);
    void End();
    /// On battle time; ends with the launcher, and with the room.
    qTimer::ITimerMgr& Timer();

    Ptr<const Config::LauncherConfigLO> const config;
    Shared<SkillBase> skill;
    Vector2 startPos, dir; // the aim

protected:
    Ref<SceneLogic> room; // it goes with it

    virtual void OnBegin() = 0;
    virtual void OnEnd() = 0;

private:
    std::unique_ptr<qTimer::SimpleTimer> timer;

    REFLECT(LauncherBase, config, skill, startPos, dir, Begin, End, Timer)
};
using ILauncher = LauncherBase;

/// Projectiles in lines across the aim.
class RectLauncher final : public LauncherBase {
public:
    using LauncherBase::LauncherBase;

    std::vector<Vector2> emissionPos; // line by line, each from left to right
    int32_t lineNumber = 0;           // places of one line

private:
    void OnBegin() override;
    void OnEnd() override {}

    void CalculationEmissionPos();
    void CreateAndEmission();
    void CreateFly(size_t index);
    bool isWaiting() const;
    void BeginEmission();
    /// So many projectiles at a time, every `interval` seconds.
    void emit(float interval, size_t count);
    void OnBeginFire(size_t index);
    void OnNextEmission();

    struct Held {
        Ref<Battle::Fly> fly;
        Ref<Run> flight;
    };
    std::vector<Held> flys; // of this batch, by their places
    size_t pending = 0;     // have not arrived
    size_t next = 0;        // to be released
    int32_t currentBatch = 0;

    REFLECT_DERIVED(RectLauncher, LauncherBase, emissionPos, lineNumber, currentBatch)
};

/// A launcher that a class of the hot-fix assembly writes:
///
///     TQ.LauncherFactory.Reg("spiral", function(config)
///         return TQ.HotLauncher(config, "hot.Spiral")
///     end)
class HotLauncher final : public LauncherBase {
public:
    /// The object of the class gets this launcher.
    HotLauncher(Ptr<const Config::LauncherConfigLO> config, const std::string& typeName);

    const qel::RefType refType;

private:
    void OnBegin() override;
    void OnEnd() override;

    REFLECT_DERIVED(HotLauncher, LauncherBase, refType)
};

struct LauncherFactory {
    using Factory = std::function<Shared<ILauncher>(Ptr<const Config::LauncherConfigLO>)>;

    /// None, with an error in the log, for an unknown type.
    static Shared<ILauncher> Create(Ptr<const Config::LauncherConfigLO> config);
    /// For one type of rows; none removes it.
    static void Reg(const std::string& type, Factory factory);
    REFLECT(LauncherFactory, Create, Reg)
};

} // namespace TQ
