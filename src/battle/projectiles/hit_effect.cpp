/*
 * Shows a hit and knocks the actor back, with values that Set has copied from the projectile's
 * row. Templates may arrive later, so the callbacks hold copies of what they need instead of the
 * HitEffect. A loaded effect is put at the point of the hit or handed to BindBone, which copies
 * the bone's transform at each update until the bone is gone.
 */
#include "battle/projectiles/hit_effect.h"

#include "battle/actors/repel.h"
#include "battle/battle_mgr.h"
#include "battle/models/effect_parts.h"
#include "battle/models/model_base.h"
#include "config/records/combat/fly.h"
#include "engine/reflection/hotfix.h"

namespace TQ::Battle {

static void place(SceneObject& effect, Vector2 point, const Vector3& angles)
{
    auto depth = effect.get<ZAxisValue>();
    effect.setPosition({point, depth ? depth->zValue : -5});
    effect.setLocalEulerAngles(angles);
    // An earlier use at a bone may have left that bone's scale on the object.
    effect.setLocalScale({1, 1, 1});
}

void HitEffect::Set(const Config::FlyEffectConfigLO& row, const Vector3& angles)
{
    HOTFIX(Set, row, angles);
    objectEffect = row.hitEffect;
    collider = row.colliderHitEffect;
    isBindTarget = row.isHitBindBone;
    boneName = row.hitBoneName;
    localEulerAngles = angles + row.hitBoneDir;
    isRepel = row.isRepel;
    repel_dis = row.repelSpeed;
    repel_time = row.repelTime;
}

void HitEffect::Hit(const BlockTarget& met, Vector2 dir) const
{
    HOTFIX(Hit, met, dir);
    Ptr<IObject> actor = met.obj.get();
    // Comes before the check of the name, so a row without an effect still knocks back.
    if (actor && isRepel && actor->stateMgr && !actor->isDeath() && actor->IsCanRepel())
        actor->stateMgr->Enter(StateType::Repel, Repel::Data{dir, repel_dis, repel_time});

    auto& name = actor ? objectEffect : collider;
    if (name.empty())
        return;
    auto show = [met, angles = localEulerAngles,
                 bone = isBindTarget && actor ? std::optional(boneName)
                                              : std::nullopt](Ptr<SceneObject> effect) {
        if (!effect)
            return;
        // The target may have gone while the template was loading.
        if (!met.isValid())
            return effect->setActive(false);
        DestroyOrDisableDelay::Limit(*effect, 0.5f);
        if (bone && met.obj->model)
            BindBone::Bind(*effect, met.obj->model->GetBone(*bone));
        else
            place(*effect, met.point(), angles);
    };
    BattleMgr::instance->assetCache.LoadTemplate(name, show);
}

void HitEffect::Hit(Vector2 point) const
{
    HOTFIX(Hit, point);
    if (collider.empty())
        return;
    BattleMgr::instance->assetCache.LoadTemplate(collider, [point](Ptr<SceneObject> effect) {
        if (!effect)
            return;
        DestroyOrDisableDelay::Limit(*effect, 0.5f);
        effect->setPosition({point, -5});
    });
}

void BindBone::Bind(SceneObject& object, Ptr<SceneObject> bone)
{
    HOTFIX_STATIC(Bind, object, bone);
    auto& bind = object.getOrAdd<BindBone>();
    bind.bone = bone;
    // onUpdate switches the component off when there is no bone, so an object that is used again
    // may still have it off.
    bind.setEnabled(true);
    bind.onUpdate(); // not a frame where it was before
}

void BindBone::onEnabled()
{
    zAxisValue = get<ZAxisValue>();
}

void BindBone::onUpdate()
{
    if (!bone)
        return setEnabled(false);
    Vector3 place = bone->position();
    // Only x and y follow the bone then: a bone at (3, 2, 0) and a zValue of -8 give (3, 2, -8).
    if (zAxisValue)
        place.z = zAxisValue->zValue;
    auto& own = transform();
    own.setRotation(bone->rotation());
    own.setLocalScale(bone->worldScale());
    own.setPosition(place);
}

} // namespace TQ::Battle
