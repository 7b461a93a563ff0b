/*
 * Fires projectiles at the enemies around a target, timed by an animation clip. The static Fire
 * loads the template, turns it towards the target and calls Play, which gathers the enemies and
 * starts the clip. The clip's moments call OnFire, which sends a projectile at the next enemy,
 * until finish waits a little and deactivates the object. onDisabled then clears the run so that
 * the object can be played again.
 */
#include "battle/projectiles/artillery_fire.h"

#include "battle/actors/find_objects.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/custom_anim_event.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/skill_base.h"
#include "config/records/combat/bullet_layout.h"
#include "engine/reflection/hotfix.h"
#include "ui/input/joystick.h"

void Config::ArtilleryConfigLO::Fire(Shared<TQ::SkillBase> skill, int32_t id,
                                     Shared<TQ::SkillTarget> fire, Shared<TQ::SkillTarget> target)
{
    HOTFIX_STATIC(Fire, skill, id, fire, target);
    auto row = Get(id);
    if (!row || !target)
        return;
    // Captures by value, so the skill and both targets live until the template has been loaded.
    auto play = [=](Ptr<SceneObject> object) {
        if (!object)
            return;
        auto artillery = object->get<TQ::ArtilleryFire>();
        if (!artillery)
            return object->setActive(false);
        Vector2 from = fire->currentPosition();
        object->setPosition({from, -50});
        object->setEulerAngles({0, 0, TQ::UI::Joystick::Angle(target->currentPosition() - from)});
        artillery->Play(skill, fire, target, row);
    };
    TQ::BattleMgr::instance->assetCache.LoadTemplate(row->resPath, play);
}

namespace TQ {

void ArtilleryFire::onCreated()
{
    HOTFIX(onCreated);
    auto& moments = animator->object().getOrAdd<CustomAnimEvent>();
    moments.Init(animator.get());
    // Added once for the object's life, not in each Play, which would make every moment fire
    // several times. The index of a timer is also that of its muzzle.
    for (size_t i = 0; i < timers.size(); ++i)
        moments.AddEvent(animName, timers[i], [self = Ref(this), i] { self->OnFire(i); });
    animator->rebind();
    animator->setEnabled(false);
}

void ArtilleryFire::Play(Shared<SkillBase> skill, Shared<SkillTarget> fire,
                         Shared<SkillTarget> target, Ptr<const Config::ArtilleryConfigLO> config)
{
    HOTFIX(Play, skill, fire, target, config);
    this->skill = std::move(skill);
    this->fire = std::move(fire);
    this->config = config;
    room = BattleMgr::instance->logic();
    targets.clear();
    // The parameter `fire` has been moved from by now, so the search must use the member.
    for (auto enemy :
         FindObjects::GetTargetObjs(this->fire->target.get(), target->currentPosition(), nullptr,
                                    config->targetCount, false, config->targetRadius))
        targets.emplace_back(enemy);
    animator->rebind();
    animator->setEnabled(true);
}

/// A clip that is over brings no further moment, which would remove the battery.
void ArtilleryFire::onUpdate()
{
    HOTFIX(onUpdate);
    // Once the scene that the run began in is gone, the battery goes too.
    if (config && !room)
        return object().setActive(false);
    animator->setEnabled(!FightTime::isPause);
    auto state = animator->state();
    if (!config || state.loops || state.normalizedTime < 1)
        return;
    finish();
}

/// Stays for a moment after the last shot.
void ArtilleryFire::finish()
{
    // The first call only notes the time; later ones compare with it. With a delay of 0.5, a run
    // that ends at 10.0 is put away in the first update from 10.5 on.
    if (!std::exchange(isEnd, true))
        endTime = FightTime::time;
    else if (FightTime::time - endTime >= delayTime)
        object().setActive(false);
}

void ArtilleryFire::OnFire(size_t muzzle)
{
    HOTFIX(OnFire, muzzle);
    if (!config)
        return;
    // With a targetCount of 4, moments one to three may fire and the fourth begins the ending. A
    // moment counts even if its target is lost and no shot follows.
    if (isEnd || ++currentCount >= config->targetCount) // the last moment fires nothing
        return finish();
    auto row = Config::FlyEffectConfigLO::Get(config->flyId);
    if (!row || targets.empty())
        return;
    // Goes round the list: from -1 with two targets, the index runs 0, 1, 0.
    if (++currentIndex >= int32_t(targets.size()))
        currentIndex = 0;
    auto& target = targets[size_t(currentIndex)];
    if (!target)
        return;
    // With more timers than muzzles, the projectile keeps the position it was given.
    Ref<SceneObject> from = muzzle < fires.size() ? fires[muzzle] : nullptr;
    BattleMgr::instance->flyMgr->FireFlyTarget(nullptr, row, skill, fire, target->position(),
                                               [from](Ptr<Battle::Fly> fly) {
                                                   if (!from)
                                                       return;
                                                   fly->object().setPosition(from->position());
                                                   fly->isApart = true;
                                               });
}

void ArtilleryFire::onDisabled()
{
    HOTFIX(onDisabled);
    if (animator)
        animator->setEnabled(false);
    // A null config marks an idle battery: OnFire and onUpdate do nothing without it.
    config = nullptr;
    skill = nullptr;
    fire = nullptr;
    targets.clear();
    currentCount = 0;
    isEnd = false;
}

} // namespace TQ
