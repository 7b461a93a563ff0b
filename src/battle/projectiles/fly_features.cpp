/*
 * Runs the features given to a projectile: Begin rolls a feature's chance and delay, and a
 * FightTime timer then calls the action that the shared table holds for its type. The built-in
 * actions, turn and split, work through FlyHelp, which ignores a projectile whose instance is 0.
 * Projectile objects are used again, so whatever waits on a timer keeps a Ref to the flight and
 * does nothing once that has ended. Reg adds, replaces or removes actions.
 */
#include "battle/projectiles/fly_features.h"

#include "app/hot/script_listeners.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/projectiles/line_fly.h"
#include "battle/skills/skill_base.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/utility/direction.h"

namespace TQ {

using Battle::FlyRoute;
using XTools::Utility::ToDir;

void FlyHelp::ChangeDir(Ptr<Battle::Fly> fly, float angle, float restoreTime)
{
    HOTFIX_STATIC(ChangeDir, fly, angle, restoreTime);
    if (!fly || fly->instance == 0)
        return;
    auto& route = *fly->fly;
    if (route.flyRoute() != FlyRoute::Line)
        return Log::Error("ChangeDir {0} not supper!", route.flyRoute());
    auto line = cast<Battle::LineFly>(&route);
    if (!line)
        return Log::Error("ChangeDir {0} not supper!", dynamicTypeOf(route).name);
    // Kept as a direction, not as an angle to turn back by: after a turn of 30 and another one of
    // 20 before the time is up, the restore undoes both.
    Vector2 before = line->currentDir;
    line->ChangeDir(ToDir(before, angle));
    if (restoreTime > 0)
        FightTime::mgr()->Register(restoreTime, 1,
                                   [line = Ref(line), before, flight = Ref(&fly->flight)] {
                                       if (flight && line) // which a rebound replaces
                                           line->ChangeDir(before);
                                   });
}

void FlyHelp::AddChangeDir(Ptr<Battle::Fly> fly, float time, float angle)
{
    HOTFIX_STATIC(AddChangeDir, fly, time, angle);
    // fly must not be null here, for its flight is read at once. The turn is a lasting one, as
    // restoreTime is 0.
    FightTime::mgr()->Register(time, 1, [fly, flight = Ref(&fly->flight), angle] {
        if (flight)
            ChangeDir(fly, angle, 0);
    });
}

/// Where it flies now, which its picture shows only if its row wants that.
static Vector2 heading(const Battle::Fly& fly)
{
    auto line = cast<Battle::LineFly>(fly.fly.get());
    return line ? line->currentDir : fly.object().up().xy();
}

void FlyHelp::Create(Ptr<Battle::Fly> fly, int32_t flyid, float angle)
{
    HOTFIX_STATIC(Create, fly, flyid, angle);
    auto row = fly && fly->instance != 0 ? Config::FlyEffectConfigLO::Get(flyid) : nullptr;
    if (!row || (row == fly->config && !fly->isSwift()))
        return;
    // The part inherits the list and this row: a projectile of row 5 with an empty list sends
    // parts with {5}, and a part of row 6 would pass on {5, 6}.
    auto splitFrom = fly->splitFrom;
    splitFrom.push_back(fly->config);
    // The place is copied now, because the part's template may load after this projectile has
    // moved on or ended.
    auto begin = [place = Vector3(fly->position(), -50), splitFrom](Ptr<Battle::Fly> part) {
        part->object().setPosition(place);
        part->isSentOn = true;
        part->isFresh = false; // whoever stands there was in the way of the whole
        part->splitFrom = splitFrom;
    };
    BattleMgr::instance->flyMgr->FireFlyDir(nullptr, row, fly->skill, fly->fire,
                                            ToDir(heading(*fly), -angle), begin);
}

} // namespace TQ

// The features of rows

namespace TQ::Battle {

using Feature = Config::FlyFeatureConfigLO;

static void turn(Ptr<const Feature> row, Ptr<Fly> fly)
{
    FlyHelp::ChangeDir(fly, Feature::Angle(row->minAngle, row->maxAngle), row->restoreTime);
}

/// Parts of a row that has split before stay whole: else there would be more and more of them.
static void split(Ptr<const Feature> row, Ptr<Fly> fly)
{
    // A projectile of row 5 that splits into its own row has an empty list at first and goes on;
    // its parts hold {5}, count 1, and fly on without ending.
    if (std::ranges::count(fly->splitFrom, fly->config))
        return;
    for (auto& one : row->splits)
        if (one)
            FlyHelp::Create(fly, one->flyId ? one->flyId : fly->config->id,
                            Feature::Angle(one->minAngle, one->maxAngle));
    // Comes last, since Create refuses a projectile that has ended.
    fly->End();
}

using Features = std::map<int32_t, Feature::Action>;

static Features ownFeatures()
{
    return {{1, turn}, {2, split}};
}

static Features& features()
{
    static Features all = ownFeatures();
    return all;
}

} // namespace TQ::Battle

void Config::FlyFeatureConfigLO::Reg(int32_t type, Action action)
{
    HOTFIX_STATIC(Reg, type, action);
    // An empty action removes the type, even a built-in one, and Begin then logs an error when a
    // row asks for it.
    if (action)
        TQ::Battle::features()[type] = std::move(action);
    else
        TQ::Battle::features().erase(type);
    // The reset builds the table anew, so built-in actions that were replaced or erased come back
    // too.
    qel::endWithScripts([] { return false; },
                        [] { TQ::Battle::features() = TQ::Battle::ownFeatures(); });
}

Config::FlyFeatureConfigLO::Action Config::FlyFeatureConfigLO::GetActionByType(int32_t type)
{
    HOTFIX_STATIC(GetActionByType, type);
    auto& all = TQ::Battle::features();
    auto action = all.find(type);
    return action == all.end() ? nullptr : action->second;
}

float Config::FlyFeatureConfigLO::Angle(float min, float max)
{
    HOTFIX_STATIC(Angle, min, max);
    // The bounds may come in either order: 30 and -30 roll between -30 and 30.
    return min == max ? min : chance::between(std::min(min, max), std::max(min, max));
}

void Config::FlyFeatureConfigLO::Begin(Ptr<TQ::Battle::Fly> fly,
                                       const std::vector<int32_t>& featureid)
{
    HOTFIX_STATIC(Begin, fly, featureid);
    for (int32_t id : featureid) {
        auto row = Get(id);
        if (!row)
            return;
        // A copy, which the timer keeps: a later Reg does not change what is already waiting.
        auto action = GetActionByType(row->type);
        if (!action)
            return Log::Error("Begin type:{0} action == null", row->type);
        // A probability of 2500 passes with rolls below 2500, about a quarter of them; 0 never
        // passes, as no roll is below 0.
        if (row->probability <= chance::between(0, 10000))
            continue;
        float delay = row->maxTime > row->minTime ? chance::between(row->minTime, row->maxTime)
                                                  : row->minTime;
        if (delay > 0)
            TQ::FightTime::mgr()->Register(delay, 1,
                                           [row, action, fly, flight = Ref(&fly->flight)] {
                                               if (flight)
                                                   action(row, fly);
                                           });
    }
}
