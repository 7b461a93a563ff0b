/*
 * Turns rows of frame events into what a skill does: effects, sounds, camera shakes, split
 * monsters, hits and projectiles. A time event leads by its id to a row, and FrameEvent picks the
 * action by the row's behavior. Projectile rows go on to OnFireFly, which tries a launcher first
 * and then the skill's route. Effects come from a load that may finish late, so its callback holds
 * the cast and checks again whether it still runs.
 */
#include "app/app.h"
#include "battle/actors/object_base.h"
#include "battle/battle_mgr.h"
#include "battle/models/effect_parts.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/launcher_base.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "battle/skills/skill_base.h"
#include "config/records/combat/bullet_layout.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"

/// What the rows of frame events make a skill do.
namespace TQ {

using Battle::FlyRoute;

void SkillBase::OnTimeEvent(const Config::TimeEvent& event)
{
    HOTFIX(OnTimeEvent, event);
    runRow(event.sfeid);
}

void SkillBase::runRow(const std::string& sfeid)
{
    // An id that finds no row does nothing.
    if (auto row = FrameRow::Get(sfeid))
        FrameEvent(row);
}

void SkillBase::FrameEvent(Ptr<const FrameRow> row)
{
    HOTFIX(FrameEvent, row);
    // Drops rows that come before Begin has set the config or after the end. Once-rows are
    // compared by address, so the same row object runs at most once per cast.
    if (!isRunning() || (row->isFireOnce && std::ranges::count(onceFires, row)))
        return;
    // Noted before the switch, since every case there returns from the method.
    if (row->isFireOnce)
        onceFires.push_back(row);
    auto& battle = *BattleMgr::instance;
    switch (row->behavior) {
    case SkillBehavior::Null:
        return;
    case SkillBehavior::FireEffect:
        return FireEffect(row, {});
    case SkillBehavior::EndBindEffect:
        return DestroyBindEffects();
    case SkillBehavior::BeginSplit:
        return split(row);
    case SkillBehavior::ShakeScreen:
        return CameraManager::instance->Shake(row->shakeTime, row->shakeAmount, row->shakeFactor);
    case SkillBehavior::SoundEffect:
        return App::my->soundMgr.PlayOnceSound(row->soundName);
    case SkillBehavior::FlyConfigid:
        return OnFireFly(row);
    case SkillBehavior::EndFlyConfigid:
        return EndConfigId(row->flyId);
    case SkillBehavior::HideModelPart:
        return hideModelPart(row->boneName);
    case SkillBehavior::ShatterFly:
        // The lambda may hold a bare this: FireEffect runs it either at once or from a callback
        // that holds the cast.
        return FireEffect(row, [this, &battle] { battle.flyMgr->ShatterAll(fire()); });
    case SkillBehavior::FrozenEnemy:
        return battle.FrozenAll(fire(), row->effect, row->frozeTime);
    case SkillBehavior::FireScreenEffect:
        // The hits come one second of battle time after the callback, through BeginAction and not
        // Timer(), so they land even if the cast has ended by then.
        return battle.PlayFullScreenEffect(row->effect, [self = held()] {
            self->BeginAction(1, [self] { self->hitAllEnemies(); });
        });
    case SkillBehavior::ArtilleryFire:
        return Config::ArtilleryConfigLO::Fire(held(), row->artilleryId ? row->artilleryId : 1,
                                               skill_fire, target);
    case SkillBehavior::EffectFly:
        return FireEffect(row, [this, row] {
            // Here frozeTime is the wait between the loaded effect and the projectile, not a time
            // of freezing.
            BeginAction(row->frozeTime, [this, row] { OnFireFly(row); }); // which keeps the cast
        });
    }
    Log::Error("behavior:{0} error!", row->behavior);
}

void SkillBase::FireEffect(Ptr<const FrameRow> row, std::function<void()> then)
{
    HOTFIX(FireEffect, row, then);
    // Without an effect name the action runs at once, inside the caller's own call.
    if (row->effect.empty())
        return then ? then() : void();
    BattleMgr::instance->assetCache.LoadTemplate(
        row->effect, [self = held(), row, then](Ptr<SceneObject> object) {
            // The action runs before the effect is placed, and also when the load has brought no
            // object. If the cast has ended or the caster is destroyed meanwhile, the action is
            // dropped and the object switched off.
            bool isOver = self->isEnd_ || self->fire()->isDestroy();
            if (!isOver && then)
                then();
            if (object && isOver)
                object->setActive(false);
            else if (object)
                self->placeEffect(*object, *row);
        });
}

void SkillBase::placeEffect(SceneObject& effect, const FrameRow& row)
{
    auto part = fire()->model->GetBone(row.boneName);
    auto& bone = part ? *part : *fire()->root;
    // A bound effect moves with the bone, and its offset is local to it. An unbound one gets a
    // world position once and stays behind when the caster moves on.
    if (row.isBindBone) {
        effect.setParent(&bone, false);
        effect.setLocalPosition(row.offset);
        effect.setLocalRotation({});
        effect.setLocalScale({1, 1, 1});
    } else {
        effect.setPosition({bone.toWorld(row.offset).xy(), fire()->root->position().z - 1});
    }
    // Effects with a DestroyOrDisableDelay are not listed, so DestroyBindEffects leaves them
    // alone.
    if (!effect.get<DestroyOrDisableDelay>())
        bindEffects.emplace_back(effect);
}

void SkillBase::DestroyBindEffects()
{
    HOTFIX(DestroyBindEffects);
    // The list is emptied before the loop, so a second call finds nothing, and whatever setActive
    // sets off can't change the list being walked.
    for (auto& effect : std::exchange(bindEffects, {}))
        if (effect)
            effect->setActive(false);
}

void SkillBase::hideModelPart(const std::string& name)
{
    auto part = fire()->model->GetBone(name);
    if (!part || part->name() != name) // what stands in for a part that the model lacks
        return;
    part->setActive(false);
    hideBones.push_back(part);
}

void SkillBase::split(Ptr<const FrameRow> row)
{
    auto logic = BattleMgr::instance->logic();
    int32_t count = bounded(row->splite_count, 100, "parts of a monster");
    // Without a scene logic or a terrain the loop stops before the first monster.
    for (int32_t i = 0; i < count && logic && TerrainLoad::currentTerran; ++i)
        logic->CreateMonster(row->splite_monsterid,
                             TerrainLoad::currentTerran->RandomPoint(fire()->position(), 3));
}

void SkillBase::hitAllEnemies()
{
    if (auto logic = BattleMgr::instance->logic())
        logic->ForEach([this](Ptr<IObject> obj) {
            if (obj != fire() && fire()->isEnemy(obj))
                obj->OnHit(this);
            return true;
        });
}

void SkillBase::OnFireFly(Ptr<const FrameRow> row)
{
    HOTFIX(OnFireFly, row);
    auto fly = FlyRow::Get(row->flyId);
    if (!fly)
        return;
    // Stands after the check of the projectile's row, so an unknown flyId makes no sound, but
    // before launch(), so launchers are heard too.
    if (!row->soundName.empty())
        App::my->soundMgr.PlayOnceSound(row->soundName);
    if (launch(row))
        return;
    switch (config->flyRoute) {
    case FlyRoute::Parabola:
    case FlyRoute::Point:
    case FlyRoute::VerticalDrop:
        return fireAtPoint(row, fly);
    case FlyRoute::Line:
    case FlyRoute::FixedPoint:
        return fireVolleys(row, fly);
    default:
        OnCreateFly(row);
        Log::Error("FlyConfigid flyRoute:{0} error!", config->flyRoute);
    }
}

void SkillBase::OnCreateFly(Ptr<const FrameRow> row)
{
    HOTFIX(OnCreateFly, row); // a place for scripts
}

/// Answers whether the skill has a launcher, which then does all.
bool SkillBase::launch(Ptr<const FrameRow> row)
{
    auto config = this->config->launcherId ? Config::LauncherConfigLO::Get(this->config->launcherId)
                                           : nullptr;
    // Id 0 and an id without a config both lead back to the routes.
    if (!config)
        return false;
    auto bone = fire()->model->GetBone(row->boneName);
    if (auto launcher = LauncherFactory::Create(config))
        launcher->Begin(held(), bone ? bone->position().xy() : fire()->position(),
                        skill_fire->GetDir());
    return true;
}

void SkillBase::fireAtPoint(Ptr<const FrameRow> row, Ptr<const FlyRow> fly)
{
    // A bullet list replaces the single projectile, and unlike it needs no target.
    if (fireBulletInfos(row, fly) || !target)
        return;
    // Chooses between where the target is now and the position kept when the SkillTarget was made.
    bool follows = (config->ewTime > 0 && config->isewDir) || config->isTargetDir;
    FireFlyTarget(row, fly, follows ? target->currentPosition() : target->position);
}

/// The volley, and its repeats.
void SkillBase::fireVolleys(Ptr<const FrameRow> row, Ptr<const FlyRow> fly)
{
    FireFlyByDir(row, fly);
    int32_t repeats = bounded(saturate<int64_t>(fire()->attSet->BULLET_NUM), 100, "more volleys");
    // BULLET_NUM 2 gives a volley now, one after 0.18 s and one after 0.36 s. Each repeat aims
    // anew, and those not yet due are lost with the cast, because they hang on Timer().
    for (int32_t i = 1; i <= repeats; ++i)
        Timer().Register(i * 0.18f, 1, [self = held(), row, fly] { self->FireFlyByDir(row, fly); });
}

} // namespace TQ
