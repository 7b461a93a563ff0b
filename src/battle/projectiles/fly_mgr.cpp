#include "battle/projectiles/fly_mgr.h"

#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/projectiles/fly.h"
#include "battle/skills/skill_base.h"
#include "engine/hotfix.h"
#include "foundation/log.h"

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

// Firing

int32_t FlyMgr::FireFlyDir(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                           Ptr<const Config::FlyEffectConfigLO> config,
                           Shared<SkillBase> skill, Shared<SkillTarget> fire,
                           Vector2 dir, OnFly onLoadEnd, OnGone disable)
{
    HOTFIX(FireFlyDir, sfe, config, skill, fire, dir, onLoadEnd, disable);
    auto begin = [skill, fire, dir, onLoadEnd = std::move(onLoadEnd)](Ptr<Fly> fly) {
        if (onLoadEnd)
            onLoadEnd(fly);
        fly->PlayDir(skill, fire, dir);
    };
    return shoot({sfe, config, fire, std::move(begin), std::move(disable)});
}

int32_t FlyMgr::FireFlyTarget(Ptr<const Config::SkillFrameEventConfigLO> sfe,
                              Ptr<const Config::FlyEffectConfigLO> config,
                              Shared<SkillBase> skill, Shared<SkillTarget> fire,
                              Vector2 target, OnFly onLoadEnd, OnGone disable)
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
    Vector2 dir = dstIsDir ? dst : normalized(dst - start);
    auto prepare = [start, onend = std::move(onend)](Ptr<Fly> fly) {
        if (onend)
            onend(fly);
        fly->object().setPosition(start);
    };
    return FireFlyDir(nullptr, config, std::move(skill), std::make_shared<SkillTarget>(fire), dir,
                      std::move(prepare));
}

int32_t FlyMgr::shoot(Shot shot)
{
    int32_t id = ++flyId;
    flys.push_back({id, nullptr});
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
    Ptr<SceneObject> bone = fire.GetBone(sfe.boneName);
    if (!bone)
        return object.setPosition(fire.currentPosition());
    if (sfe.isBindBone) {
        object.setParent(bone, false);
        object.setLocalPosition(sfe.offset);
        object.setLocalEulerAngles(sfe.eulerAngles);
    } else {
        object.setPosition(bone->toWorld(sfe.offset));
        object.setEulerAngles(bone->rotation().inverse() * sfe.eulerAngles);
    }
}

void FlyMgr::OnLoadEnd(int32_t id, const Shot& shot, SceneObject& object)
{
    auto data = find(id);
    if (!data || (shot.fire->target && shot.fire->target->isDestroy()))
        return object.setActive(false);
    auto& fly = object.getOrAdd<Fly>();
    fly.Reset();
    data->fly = &fly;
    if (shot.sfe)
        place(object, *shot.sfe, *shot.fire);
    fly.setConfig(shot.config);
    fly.onGone = [self = Ref(this), id, disable = shot.disable] {
        if (disable)
            disable(id);
        self->OnEffectDisabled(id);
    };
    shot.begin(&fly);
}

// What is under way

Ptr<FlyMgr::Data> FlyMgr::find(int32_t id)
{
    auto at = std::ranges::lower_bound(flys, id, {}, &Data::id);
    return at != flys.end() && at->id == id ? &*at : nullptr;
}

void FlyMgr::OnEffectDisabled(int32_t id)
{
    HOTFIX(OnEffectDisabled, id);
    if (auto data = find(id))
        flys.erase(flys.begin() + (data - flys.data()));
}

void FlyMgr::DestroyFly(int32_t id)
{
    HOTFIX(DestroyFly, id);
    auto data = find(id);
    if (!data)
        return Log::Error("DestroyFly instanceid:{0} not find!", id);
    if (auto fly = data->fly)
        fly->End();
    OnEffectDisabled(id); // if it was still loading
}

void FlyMgr::ShatterAll(Ptr<IObject> obj)
{
    HOTFIX(ShatterAll, obj);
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
    for (auto& data : std::vector(flys))
        if (data.fly)
            data.fly->Release();
    if (std::ranges::any_of(flys, [](auto& data) { return bool(data.fly); }))
        Log::Error("flys.Count != 0");
    flys.clear(); // also those that are still loading
}

void FlyMgr::OnHitFlyHit(Ptr<Fly> fly, Ptr<IObject> obj)
{
    HOTFIX(OnHitFlyHit, fly, obj);
    obj->OnHit(fly);
}

} // namespace TQ
