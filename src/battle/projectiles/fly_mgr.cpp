/*
 * Starts projectiles and follows them until their objects are hidden or destroyed. Both ways of
 * firing pack a Shot for shoot, which enters a new number in flys and asks for the template;
 * OnLoadEnd then resets the object's Fly, places and configures it and calls begin. From there the
 * Disabled component reports the end, and OnEffectDisabled takes the number out of flys. Entries
 * can vanish during calls that end a projectile, so pointers into flys must not be kept across
 * them.
 */
#include "battle/projectiles/fly_mgr.h"

#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly.h"
#include "battle/skills/skill_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

using Battle::Fly;

/// What a projectile needs when its template is there.
struct FlyMgr::Shot {
    Ptr<const Config::SkillFrameEventConfigLO> sfe;
    Ptr<const Config::FlyEffectConfigLO> config;
    Shared<SkillTarget> fire;
    OnFly begin;
    OnGone disable;
};

/// Tells when a projectile's object is hidden or destroyed.
class FlyMgr::Disabled : public Component {
public:
    using Action = std::function<void(Ptr<SceneObject> object)>;

    static void SetAction(SceneObject& object, Action action);
    void onDisabled() override;

private:
    Action action;
    REFLECT_DERIVED(Disabled, Component)
};

void FlyMgr::Disabled::SetAction(SceneObject& object, Action action)
{
    HOTFIX_STATIC(SetAction, object, action);
    object.getOrAdd<Disabled>().action = std::move(action);
}

void FlyMgr::Disabled::onDisabled()
{
    HOTFIX(onDisabled);
    // Taken out before the call, so that one SetAction leads to one call at most, though the
    // object may be hidden again or destroyed later.
    if (auto gone = std::exchange(action, nullptr))
        gone(&object());
}

// Firing

int32_t FlyMgr::FireFlyDir(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                           Ptr<const Config::FlyEffectConfigLO> config, Shared<SkillBase> skill,
                           Shared<SkillTarget> fire, Vector2 dir, OnFly onLoadEnd, OnGone disable)
{
    HOTFIX(FireFlyDir, sfe, config, skill, fire, dir, onLoadEnd, disable);
    auto begin = [skill, fire, dir, onLoadEnd = std::move(onLoadEnd)](Ptr<Fly> fly) {
        // Runs first, so the caller can still place the projectile or set its fields before it
        // starts.
        if (onLoadEnd)
            onLoadEnd(fly);
        fly->PlayDir(skill, fire, dir);
    };
    return shoot({sfe, config, fire, std::move(begin), std::move(disable)});
}

int32_t FlyMgr::FireFlyTarget(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                              Ptr<const Config::FlyEffectConfigLO> config, Shared<SkillBase> skill,
                              Shared<SkillTarget> fire, Vector2 target, OnFly onLoadEnd,
                              OnGone disable)
{
    HOTFIX(FireFlyTarget, sfe, config, skill, fire, target, onLoadEnd, disable);
    auto begin = [skill, fire, target, onLoadEnd = std::move(onLoadEnd)](Ptr<Fly> fly) {
        if (onLoadEnd)
            onLoadEnd(fly);
        fly->PlayTarget(skill, fire, target);
    };
    return shoot({sfe, config, fire, std::move(begin), std::move(disable)});
}

int32_t FlyMgr::FireFlyDir(int32_t flyid, Vector2 start, Vector2 dst, Ptr<IObject> fire,
                           Shared<SkillBase> skill, OnFly onend, bool dstIsDir)
{
    HOTFIX(FireFlyDir, flyid, start, dst, fire, skill, onend, dstIsDir);
    auto config = Config::FlyEffectConfigLO::Get(flyid);
    if (!config)
        return 0;
    // From (1, 1) to (4, 5) the difference is (3, 4) and the direction (0.6, 0.8); a dst that is a
    // direction already keeps its length.
    Vector2 dir = dstIsDir ? dst : normalized(dst - start);
    // onend is called as the projectile begins, and a position that it sets is overwritten by
    // start.
    auto prepare = [start, onend = std::move(onend)](Ptr<Fly> fly) {
        if (onend)
            onend(fly);
        fly->object().setPosition(start);
    };
    return FireFlyDir(nullptr, config, std::move(skill), std::make_shared<SkillTarget>(fire), dir,
                      std::move(prepare));
}

FlyMgr::Data FlyMgr::Add()
{
    HOTFIX(Add);
    // The growing numbers keep flys sorted, which find needs for its binary search.
    return flys.emplace_back(Data{++flyId, nullptr});
}

int32_t FlyMgr::shoot(Shot shot)
{
    // The entry is made before the loading, for OnLoadEnd may run inside LoadTemplate and looks
    // the number up.
    int32_t id = Add().id;
    // Refers to the row, not to shot, which is moved into the callback in the same call.
    const std::string& name = shot.config->resName;
    BattleMgr::instance->assetCache.LoadTemplate(
        name, [self = Ref(this), id, shot = std::move(shot)](Ptr<SceneObject> object) {
            if (object)
                self->OnLoadEnd(id, shot, *object);
        });
    return id;
}

static void place(SceneObject& object, const Config::SkillFrameEventConfigLO& sfe,
                  const SkillTarget& fire)
{
    auto model = fire.target ? fire.target->model.get() : nullptr;
    Ptr<SceneObject> bone = model ? model->GetBone(sfe.boneName) : nullptr;
    if (!bone)
        return object.setPosition(fire.currentPosition());
    if (sfe.isBindBone) {
        object.setParent(bone, false);
        object.setLocalPosition(sfe.offset);
        object.setLocalEulerAngles(sfe.eulerAngles);
    } else {
        // Computed once: unlike a bound object, this one does not follow the bone afterwards.
        object.setPosition(bone->toWorld(sfe.offset));
        object.setEulerAngles(bone->rotation().inverse() * sfe.eulerAngles);
    }
}

void FlyMgr::OnLoadEnd(int32_t id, const Shot& shot, SceneObject& object)
{
    auto data = find(id);
    // The number is gone if DestroyFly or Release came during the loading; the object is then
    // hidden without starting.
    if (!data || (shot.fire->target && shot.fire->target->isDestroy()))
        return object.setActive(false);
    auto& fly = object.getOrAdd<Fly>();
    fly.Reset();
    data->fly = &fly;
    if (shot.sfe)
        place(object, *shot.sfe, *shot.fire);
    fly.setConfig(shot.config);
    // Set before begin, so that a projectile that ends at once is reported too. The entry is
    // copied, for data would dangle once flys grows or shrinks.
    Disabled::SetAction(object,
                        [self = Ref(this), gone = *data, disable = shot.disable](auto object) {
                            if (disable)
                                disable(gone.id);
                            self->OnEffectDisabled(object, gone);
                        });
    shot.begin(&fly);
}

// What is under way

FlyMgr::Data* FlyMgr::find(int32_t id)
{
    auto at = std::ranges::lower_bound(flys, id, {}, &Data::id);
    return at != flys.end() && at->id == id ? &*at : nullptr;
}

bool FlyMgr::forget(int32_t id)
{
    auto data = find(id);
    if (data)
        flys.erase(flys.begin() + (data - flys.data()));
    return data;
}

void FlyMgr::OnEffectDisabled(Ptr<SceneObject> object, const Data& data)
{
    HOTFIX(OnEffectDisabled, object, data);
    if (!forget(data.id) && !object->isDestroyed())
        Log::Error("OnEffectDisabled not find {0}!", object->name());
}

void FlyMgr::DestroyFly(int32_t id)
{
    HOTFIX(DestroyFly, id);
    auto data = find(id);
    if (!data)
        return Log::Error("DestroyFly instanceid:{0} not find!", id);
    // Copied out of the entry first, because End may hide the object, and OnEffectDisabled then
    // erases the entry that data points to.
    if (auto fly = data->fly)
        fly->End();
    forget(id); // if it was still loading
}

void FlyMgr::ShatterAll(Ptr<IObject> obj)
{
    HOTFIX(ShatterAll, obj);
    // The numbers are gathered first, as DestroyFly erases from flys. With 3, 4 and 5 fired by A,
    // B and A, ShatterAll(A) gathers only 4; those still loading are left alone.
    std::vector<int32_t> ids;
    for (auto& data : flys)
        if (data.fly && data.fly->fire && data.fly->fire->target.get() != obj)
            ids.push_back(data.id);
    for (int32_t id : ids)
        if (find(id)) // not ended by the end of another one
            DestroyFly(id);
}

void FlyMgr::SetPause(bool value)
{
    HOTFIX(SetPause, value);
    for (auto& data : flys)
        if (data.fly)
            data.fly->SetPause(value);
}

void FlyMgr::Release()
{
    HOTFIX(Release);
    // Walks a copy, since an object that goes can erase its own entry through OnEffectDisabled.
    for (auto& data : std::vector(flys))
        if (data.fly)
            data.fly->Release();
    if (!flys.empty()) // they are still loading
        Log::Warning("flys.Count != 0");
    // flyId is kept, so what finishes loading later finds no entry and cannot be taken for a newer
    // projectile.
    flys.clear();
}

void FlyMgr::OnHitFlyHit(Ptr<Fly> fly, Ptr<IObject> obj)
{
    HOTFIX(OnHitFlyHit, fly, obj);
    obj->OnHit(fly);
}

} // namespace TQ
