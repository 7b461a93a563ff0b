/*
 * Passes a hit on to enemies near it, as new projectiles or as lightning, and lets those hits
 * spread further. Fire() gets a config row, builds a link of the chain with next(), and has
 * spread() pick and mark the enemies. A projectile carries its link along and lightning hands it
 * to OnLightning(), so the following Fire() finds it as parent. The links share one set of struck
 * enemies, so a chain stops when no new enemy is in reach.
 */
#include "battle/projectiles/explode.h"

#include "battle/actors/find_objects.h"
#include "battle/battle_mgr.h"
#include "battle/models/effect_parts.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/line_move.h"
#include "battle/skills/att_help.h"
#include "battle/skills/skill_base.h"
#include "engine/reflection/hotfix.h"

namespace TQ::Battle {
namespace {

using Chain = Shared<Explode>;

Chain next(Ptr<const Config::FlyExplodeConfigLO> row, Ptr<const Explode> parent,
           const SkillTarget& hit)
{
    auto explode = std::make_shared<Explode>();
    explode->config = row;
    // Shared, not copied: all branches of a chain mark the same set, so two of them cannot strike
    // one enemy. sources is copied instead, because each branch has leapt from its own enemies.
    explode->objs = parent ? parent->objs : Shared(std::make_shared<Explode::Objs>());
    explode->currentDepth = parent ? parent->currentDepth + 1 : 1;
    if (parent)
        explode->sources = parent->sources;
    // The enemy that was hit goes into the set too, or the spread could pick it again at the
    // centre.
    if (hit.target) {
        explode->objs->insert(hit.target.get());
        explode->sources.emplace_back(hit.target.get());
    }
    return explode;
}

/// Calls `strike` with each enemy around the centre that the chain has not struck.
void spread(const Explode& explode, Ptr<const IObject> fire, Vector2 center, auto&& strike)
{
    auto& row = *explode.config;
    std::vector<Ref<IObject>> enemies;
    for (auto enemy : row.GetTargetObjs(fire, center, *explode.objs, row.radius))
        enemies.emplace_back(enemy);
    // insert() answers false for an enemy that the chain has marked since the list was made, and
    // it is then passed over.
    for (auto& enemy : enemies) // which an earlier one's fate may end
        if (enemy && explode.objs->insert(enemy.get()).second)
            strike(enemy.get());
}

/// What a projectile sends on if its explosion names no other row: 0 for flames and for strikes on
/// a point.
int32_t ownRow(const Fly& fly)
{
    return fly.isSwift() && fly.fly->flyRoute() != FlyRoute::Point ? fly.config->id : 0;
}

/// `dir`: where it flies if the enemy stands on the centre.
void send(int32_t flyid, Vector2 center, Ptr<IObject> enemy, Ptr<IObject> fire,
          Shared<SkillBase> skill, const Chain& explode, Vector2 dir = {},
          std::vector<Ptr<const Fly::Row>> splitFrom = {})
{
    auto join = [explode, splitFrom](Ptr<Fly> fly) {
        // The new shot starts where these enemies were hit, so without this it could hit them
        // again at once.
        for (auto& one : explode->sources)
            fly->AddIgnore(one.get());
        fly->splitFrom = splitFrom;
        fly->explode = explode;
        fly->isSentOn = true;
    };
    // The way is zero when the enemy stands on the centre; the caller's dir then stays in use.
    if (Vector2 way = normalized(enemy->position() - center); way != Vector2())
        dir = way;
    BattleMgr::instance->flyMgr->FireFlyDir(flyid, center, dir, fire, std::move(skill), join, true);
}

void showHit(const std::string& effect, Ref<IObject> enemy)
{
    if (effect.empty())
        return;
    BattleMgr::instance->assetCache.LoadTemplate(effect, [enemy](Ptr<SceneObject> object) {
        if (!object)
            return;
        // The enemy may be gone by the time the effect has loaded.
        if (!enemy)
            return object->setActive(false);
        object->setPosition({enemy->position(), -50});
        DestroyOrDisableDelay::Limit(*object, 0.5f);
    });
}

/// Lightning has reached an enemy. The chain ends at one that is gone.
void OnLightning(Ptr<IObject> fire, const Ref<IObject>& enemy, const Chain& explode)
{
    if (!enemy || !BattleMgr::instance->isBattleing())
        return;
    // Taken before the damage, which may end the enemy.
    SkillTarget hit(enemy.get());
    DamageResult result;
    AttHelp::BuffDamage(fire, enemy.get(), PropertyDamageType::IMPACT, 0.5f, result);
    AttHelp::SetDamageValue(enemy.get(), result.damage_value, result.damageType);
    Config::FlyExplodeConfigLO::Fire(fire, explode->config->id, hit, explode.get());
    showHit(explode->config->hitEffect, enemy);
}

} // namespace
} // namespace TQ::Battle

std::vector<Ptr<TQ::IObject>> Config::FlyExplodeConfigLO::GetTargetObjs(
    Ptr<const TQ::IObject> fire, Vector2 center,
    const std::unordered_set<Ptr<const TQ::IObject>>& exception, float maxDis) const
{
    HOTFIX(GetTargetObjs, fire, center, exception, maxDis);
    return TQ::FindObjects::GetTargetObjs(fire, center, &exception, targetCount, isCheckCollider,
                                          maxDis);
}

void Config::FlyExplodeConfigLO::Fire(Ptr<TQ::IObject> fire, const TQ::SkillTarget& target)
{
    HOTFIX_STATIC(Fire, fire, target);
    Fire(fire, 1, target, nullptr);
}

void Config::FlyExplodeConfigLO::Fire(Ptr<TQ::IObject> fire, int32_t id,
                                      const TQ::SkillTarget& target,
                                      Ptr<const TQ::Battle::Explode> parent)
{
    HOTFIX_STATIC(Fire, fire, id, target, parent);
    using namespace TQ::Battle;
    auto row = Get(id);
    if (!row)
        return;
    auto explode = next(row, parent, target);
    spread(*explode, fire, target.position, [&](Ptr<TQ::IObject> enemy) {
        // Tells the lightning below whether the enemy is still there after send().
        Ref struck(enemy);
        if (row->flyid > 0)
            send(row->flyid, target.position, enemy, fire, nullptr, explode);
        // The callback may run later, so it keeps the firer alive with a shared pointer but only
        // watches the enemy.
        if (!row->lightningRes.empty() && struck)
            TQ::LineMove::Move(row->lightningRes, target.position, enemy,
                               [fire = fire->shared_from_this(), struck, explode] {
                                   OnLightning(fire.get(), struck, explode);
                               });
    });
}

void Config::FlyExplodeConfigLO::Fire(int32_t id, Ptr<TQ::Battle::Fly> fly,
                                      const TQ::SkillTarget& target)
{
    HOTFIX_STATIC(Fire, id, fly, target);
    using namespace TQ::Battle;
    auto row = Get(id);
    // The row's flyid comes first; without one the shot repeats the projectile's own config. No
    // row, or 0 from ownRow(), sends nothing.
    int32_t flyid = !row ? 0 : row->flyid > 0 ? row->flyid : ownRow(*fly);
    if (flyid == 0)
        return;
    auto explode = next(row, fly->explode.get(), target);
    // Copied out first, so that the loop does not depend on the projectile's flight lasting.
    auto firer = fly->fire->target;
    auto skill = fly->skill;
    Vector2 center = target.currentPosition(), dir = fly->dir;
    auto splitFrom = fly->splitFrom;
    spread(*explode, firer.get(), center, [&](Ptr<TQ::IObject> enemy) {
        send(flyid, center, enemy, firer.get(), skill, explode, dir, splitFrom);
    });
}
