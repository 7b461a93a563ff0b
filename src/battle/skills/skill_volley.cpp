/*
 * Works out how many projectiles leave, from where and in which direction, and hands them to the
 * projectile manager. FireFlyByDir either follows the skill's bullet list or builds a volley from
 * the caster's attributes and the skill's extras. A bullet list goes by timers to OnFireBullet,
 * which plans a layout and fires its bullets one after another. Both ways end in FireFlyDir or
 * FireFlyTarget, which note each projectile in flys and have OnFlyDisable called when it is gone.
 */
#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/early_warn.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/bullet_plan.h"
#include "config/records/combat/buff_effects.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "foundation/values/counts.h"

/// How many projectiles leave, from where and whereto.

Vector2 Config::SkillFrameEventConfigLO::GetFirePosition(const TQ::SkillTarget& fire) const
{
    HOTFIX(GetFirePosition, fire);
    auto& actor = fire.target;
    // A destroyed actor has no bones to ask, so the position stored with the target serves
    // instead.
    if (!actor || actor->isDestroy())
        return fire.position;
    auto bone = actor->model->GetBone(boneName);
    // The offset is in the bone's own space, so it turns with it; without a bone it is left out.
    return bone ? bone->toWorld(offset).xy() : actor->position();
}

namespace TQ {

using Battle::Fly;
using Battle::FlyRoute;
using XTools::Utility::Angle;
using XTools::Utility::ToDir;

namespace {

/// What a projectile is to the damage rules.
enum Ballistic : int32_t { Forward, Oblique, Side, Back, ExtraDir, ExtraParallel };

constexpr float tilt45Dir[] = {-45, 45}, tilt90Dir[] = {-90, 90}, tilt180Dir[] = {180};
constexpr float parallelSpace = 0.15f;

} // namespace

/// Answers whether there is a list, which then does all.
bool SkillBase::fireBulletInfos(Ptr<const FrameRow> row, Ptr<const FlyRow> fly)
{
    auto& infos = config->GetBulletInfo(*row);
    // The entries wait on Timer(), so those not yet due when the cast ends are not fired. The
    // callback takes a copy of the entry.
    for (auto& info : infos)
        if (info)
            Timer().Register(info->time, 1, [self = held(), row, fly, info = *info] {
                self->OnFireBullet(row, fly, info);
            });
    // A list counts as soon as it has entries, even before the first of them is due.
    return !infos.empty();
}

void SkillBase::FireFlyByDir(Ptr<const FrameRow> row, Ptr<const FlyRow> fly)
{
    HOTFIX(FireFlyByDir, row, fly);
    if (fireBulletInfos(row, fly))
        return;
    // With isFireDir the shot goes to where the target is now, otherwise to the aim of the cast.
    Vector2 aim = config->isFireDir && target ? target->currentPosition() : startTargetPosition;
    Vector2 way = aim - row->GetFirePosition(*skill_fire);
    // Within 0.5 of the aim the way is too short to give a direction, so the caster's facing is
    // used.
    Vector2 dir = length(way) > 0.5f ? normalized(way) : skill_fire->GetDir();

    auto& set = *fire()->attSet;
    // TRAJE_FACE counts what comes on top of the one projectile that leaves in any case: 2 gives
    // three side by side. The other attributes start from nothing, so 0 adds none.
    if (int32_t more = saturate<int32_t>(set.TRAJE_FACE); more >= 1)
        FireParallel(row, fly, dir, 90, more + 1, parallelSpace, Forward);
    else
        FireFlyDir(row, fly, dir, Forward);
    FireDirCount(dir, row, fly, saturate<int32_t>(set.TRAJE_OBLIQUE), tilt45Dir, Oblique);
    FireDirCount(dir, row, fly, saturate<int32_t>(set.TRAJE_SIDE), tilt90Dir, Side);
    FireDirCount(dir, row, fly, saturate<int32_t>(set.TRAJE_BACK), tilt180Dir, Back);
    for (float extra : config->extraDirs)
        FireFlyDir(row, fly, ToDir(dir, extra), ExtraDir);
    FireParallel(90, row, fly, dir, config->extraParallels, ExtraParallel);
}

void SkillBase::FireDirCount(Vector2 dir, Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                             int32_t count, std::span<const float> tilts, int32_t ballistictType)
{
    HOTFIX(FireDirCount, dir, row, fly, count, tilts, ballistictType);
    // The count holds for each tilt: TRAJE_OBLIQUE 1 fires two projectiles, one at -45 and one at
    // 45 degrees, while TRAJE_BACK 1 fires one.
    for (float tilt : tilts)
        if (count == 1)
            FireFlyDir(row, fly, ToDir(dir, tilt), ballistictType);
        else if (count > 1)
            FireParallel(row, fly, ToDir(dir, tilt), tilt + 90, count, parallelSpace,
                         ballistictType);
}

void SkillBase::FireParallel(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 dir,
                             float sideAngle, int32_t count, float space, int32_t ballistictType)
{
    HOTFIX(FireParallel, row, fly, dir, sideAngle, count, space, ballistictType);
    std::vector<float> offsets;
    count = bounded(count, 1000, "parallel projectiles");
    for (int32_t i = 0; i < count; ++i)
        offsets.push_back(float(count) * space * 0.5f - float(i) * space);
    FireParallel(sideAngle, row, fly, dir, offsets, ballistictType);
}

void SkillBase::FireParallel(float sideAngle, Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                             Vector2 dir, std::span<const float> offsets, int32_t ballistictType)
{
    HOTFIX(FireParallel, sideAngle, row, fly, dir, offsets, ballistictType);
    Vector2 side = ToDir(dir, sideAngle);
    // The projectiles share one direction and differ in their start. The shift is added once the
    // projectile is loaded, because it counts from the position that it has by then.
    for (float offset : offsets)
        FireFlyDir(row, fly, dir, ballistictType, [shift = side * offset](Ptr<Fly> fly) {
            fly->object().setPosition(fly->object().position() + shift);
        });
}

void SkillBase::FireFlyDir(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 dir,
                           int32_t ballistictType, OnFly onLoadEnd)
{
    HOTFIX(FireFlyDir, row, fly, dir, ballistictType, onLoadEnd);
    // The caller's onLoadEnd comes last, so it finds the projectile with its type, buffs and
    // features and has the final word on its position.
    auto prepare = [self = held(), row, ballistictType, onLoadEnd](Ptr<Fly> fly) {
        fly->ballistictType = ballistictType;
        if (AttHelp::NeedAttachPropertyDamage(self->fire(), self.get()))
            Config::AppentBuffEffectLO::AddEffect(self->fire()->buffMgr->GetAppentBuffFly(), fly);
        // The row's features are a fallback for projectiles that have none of their own.
        if (!fly->config->isHasFeature())
            Config::FlyFeatureConfigLO::Begin(fly, row->flyFeatureIds);
        if (onLoadEnd)
            onLoadEnd(fly);
    };
    // The last callback holds the cast, so the skill lives at least as long as the manager keeps
    // that callback for the projectile.
    int32_t id = BattleMgr::instance->flyMgr->FireFlyDir(
        row, fly, held(), skill_fire, dir, prepare,
        [self = held()](int32_t gone) { self->OnFlyDisable(gone); });
    flys.push_back({id, fly->id});
}

void SkillBase::FireFlyTarget(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, Vector2 point,
                              OnFly onLoadEnd)
{
    HOTFIX(FireFlyTarget, row, fly, point, onLoadEnd);
    // Here onLoadEnd is handed on as it is, without the steps that FireFlyDir puts before it.
    int32_t id = BattleMgr::instance->flyMgr->FireFlyTarget(
        row, fly, held(), skill_fire, point, onLoadEnd,
        [self = held()](int32_t gone) { self->OnFlyDisable(gone); });
    flys.push_back({id, fly->id});
}

void SkillBase::OnFireBullet(Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                             const Config::BulletInfo& info)
{
    HOTFIX(OnFireBullet, row, fly, info);
    auto layout = Config::BulletLayoutConfigLO::Get(info.id);
    if (!layout)
        return;
    // Id 0 or an unknown id keeps the projectile of the row.
    if (auto own = info.flyid == 0 ? nullptr : FlyRow::Get(info.flyid))
        fly = own;
    Vector2 aim = config->isTargetDir && target ? target->currentPosition() : startTargetPosition;
    float angle = Angle(normalized(aim - row->GetFirePosition(*skill_fire)));

    // Shared by all skills and refilled by each call, so nothing may keep a reference into it; the
    // actions below copy their bullets.
    static std::vector<Bullet> sBullets; // kept for its memory
    sBullets.clear();
    BulletPlan{*layout, layoutStart(row, *layout, aim), aim, angle, sBullets}.Add();
    bool isAroundFire = layout->coordinate == Config::BulletCoordinate::Fire;
    // The comparison relies on the order of the enum: the types up to RoundRandom are the ones
    // that count.
    bool isRing = layout->isTargetByStart && // of points, which moves with its middle
                  layout->targetType <= Config::BulletTargetType::RoundRandom;
    auto burst = isAroundFire ? nullptr : target;
    // Where the caster stood when the layout was planned, to measure later how far it has moved.
    Vector2 planned = skill_fire->currentPosition();
    // With a spaceTime of 0.1 the third bullet leaves after 0.2 s. BeginAction outlasts the cast,
    // so a layout once begun is fired to its last bullet even if the skill ends.
    for (size_t i = 0; i < sBullets.size(); ++i)
        BeginAction(float(i) * layout->spaceTime, [=, this, bullet = sBullets[i]]() mutable {
            // If the caster has gone from (0, 0) to (1, 0) since the planning, the start moves by
            // (1, 0) too. A direction needs no such shift, and layouts around the target stay
            // where they were planned.
            Vector2 gone = isAroundFire ? skill_fire->currentPosition() - planned : Vector2();
            bullet.start += gone;
            if (isRing && !bullet.isDir)
                bullet.target += gone;
            auto toStart = [=](Ptr<Fly> fly) {
                fly->object().setPosition(bullet.start);
                fly->isApart = !isAroundFire;
                // What the projectile before has struck at this point is passed on to the bullets
                // that fly away from it. One aimed at the very point itself is left out of this.
                if (burst && (bullet.isDir || bullet.target != aim))
                    fly->spared = burst->struck;
            };
            fireBullet(row, fly, bullet, info, toStart);
        });
}

Vector2 SkillBase::layoutStart(Ptr<const FrameRow> row, const Config::BulletLayoutConfigLO& layout,
                               Vector2 aim) const
{
    auto& name = layout.GetBoneName(row);
    bool atFire = layout.coordinate == Config::BulletCoordinate::Fire;
    auto actor = atFire ? fire() : Ptr(target ? target->target.get() : nullptr);
    // Without a bone to look for, a layout around the caster starts where the caster is now, and
    // one around the target starts at the aim.
    if (name.empty() || !actor || !actor->model)
        return atFire ? skill_fire->currentPosition() : aim;
    auto bone = actor->model->GetBone(name);
    return bone ? bone->position().xy() : actor->position();
}

void SkillBase::fireBullet(Ptr<const FrameRow> row, Ptr<const FlyRow> fly, const Bullet& bullet,
                           const Config::BulletInfo& info, const OnFly& toStart)
{
    // A bullet with a direction flies straight, whatever the route of the skill.
    if (bullet.isDir)
        return FireFlyDir(row, fly, bullet.target, Forward, toStart);
    switch (config->flyRoute) {
    case FlyRoute::Parabola:
    case FlyRoute::Point:
    case FlyRoute::VerticalDrop:
        return FireFlyTarget(row, fly, bullet.target,
                             [self = held(), toStart, point = bullet.target](Ptr<Fly> fly) {
                                 // The warning is asked for before the projectile is moved to its
                                 // start; it depends on the landing point alone.
                                 self->OnBeginWarnTarget(point, fly);
                                 toStart(fly);
                             });
    case FlyRoute::Line:
    case FlyRoute::FixedPoint:
        // Taken from the bullet's start and not from the caster, so bullets with different starts
        // can meet in one point.
        return FireFlyDir(row, fly, normalized(bullet.target - bullet.start), Forward, toStart);
    default:
        OnCreateFly(bullet, row, fly, info);
    }
}

void SkillBase::OnCreateFly(const Bullet& bullet, Ptr<const FrameRow> row, Ptr<const FlyRow> fly,
                            const Config::BulletInfo& info)
{
    HOTFIX(OnCreateFly, bullet, row, fly, info); // a place for scripts
}

/// Marks where a bullet will land, until it does.
void SkillBase::OnBeginWarnTarget(Vector2 point, Ptr<Fly> fly)
{
    HOTFIX(OnBeginWarnTarget, point, fly);
    if (config->ewType.empty())
        return;
    BattleMgr::instance->assetCache.LoadTemplate(
        config->ewType,
        [self = held(), point, fly, flight = Ref(&fly->flight)](Ptr<SceneObject> object) {
            auto warn = object ? object->get<IEarlyWarn>() : nullptr;
            if (!flight || !warn)
                return object ? object->setActive(false) : void();
            warn->Begin(self->config, self->skill_fire, std::make_shared<SkillTarget>(point));
            // Ends the warning together with the flight. It is held by a Ref, as the warning may
            // be gone before the projectile.
            fly->endAction = [warn = Ref(warn)] {
                if (warn)
                    warn->End();
            };
        });
}

} // namespace TQ
