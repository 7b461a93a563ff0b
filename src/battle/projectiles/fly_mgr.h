#pragma once
#include "battle/actors/object_id.h"
#include "engine/math.h"
#include "engine/scene/ref.h"

class SceneObject;
namespace Config {
struct FlyEffectConfigLO;
struct SkillFrameEventConfigLO;
} // namespace Config
namespace TQ {

class SkillBase;
class SkillTarget;
namespace Battle {
class Fly;
}

/// Fires projectiles and knows all that are under way, by numbers that never repeat.
///
///     int32_t id = flyMgr->FireFlyDir(row, fly, skill, fire, dir);
///     flyMgr->DestroyFly(id);
///
/// `onLoadEnd` runs before the projectile starts, inside the call or when its template is there;
/// `disable` gets the number when it has gone.
class FlyMgr : public Referable {
public:
    using OnFly = std::function<void(Ptr<Battle::Fly> fly)>;
    using OnGone = std::function<void(int32_t id)>;

    FlyMgr() = default;
    FlyMgr(const FlyMgr&) = delete;

    /// `sfe` says at which bone it begins; it may be null, as `skill` may.
    int32_t FireFlyDir(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                       Ptr<const Config::FlyEffectConfigLO> config, Shared<SkillBase> skill,
                       Shared<SkillTarget> fire, Vector2 dir, OnFly onLoadEnd = {},
                       OnGone disable = {});
    int32_t FireFlyTarget(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                          Ptr<const Config::FlyEffectConfigLO> config, Shared<SkillBase> skill,
                          Shared<SkillTarget> fire, Vector2 target, OnFly onLoadEnd = {},
                          OnGone disable = {});
    /// From a point to another one, or along a direction. 0: there is no such row.
    int32_t FireFlyDir(int32_t flyid, Vector2 start, Vector2 dst, Ptr<IObject> fire,
                       Shared<SkillBase> skill, OnFly onend, bool dstIsDir);

    void DestroyFly(int32_t id);
    /// All but those that `obj` has fired.
    void ShatterAll(Ptr<IObject> obj);
    void SetPause(bool value);
    void Release();
    /// How a projectile hits an actor.
    void OnHitFlyHit(Ptr<Battle::Fly> fly, Ptr<IObject> obj);

    struct Data {
        int32_t id = 0;
        Ref<Battle::Fly> fly; // none while it loads
        REFLECT(Data, id, fly)
    };
    std::vector<Data> flys; // the smallest number first
    int32_t flyId = 0;      // the last one

private:
    struct Shot;
    class Disabled;

    int32_t shoot(Shot shot);
    Data Add();
    void OnLoadEnd(int32_t id, const Shot& shot, SceneObject& object);
    void OnEffectDisabled(Ptr<SceneObject> object, const Data& data);
    Data* find(int32_t id);
    bool forget(int32_t id);

    REFLECT(FlyMgr, flyId, DestroyFly, ShatterAll, SetPause, Release, OnHitFlyHit, flys)
};

} // namespace TQ
