/*
 * Moves projectiles that come down on a chosen point, and one that stays put and strikes within a
 * cone. For the landing routes, FlyTarget stores the point, resets the clock and calls OnBegin,
 * which places the projectile; only then can Update work. Update derives the place from the total
 * time flown and calls land once the way or the delay is used up. land doesn't end the flight, so
 * later updates strike again. FixedPointFly shares none of this state and counts its strikes
 * against its own clock.
 */
#include "battle/projectiles/landing_routes.h"

#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_set.h"
#include "battle/skills/skill_base.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "foundation/utility/direction.h"
#include "foundation/values/counts.h"

namespace TQ::Battle {

using XTools::Utility::Angle;

/// What the row's speed is multiplied by. Unlike a straight flight, this one stands still for a
/// firer without a speed.
static float pace(const Fly& fly)
{
    auto atts = fly.fireAtts();
    return BattleMgr::instance->fixRatio() * (atts ? float(atts->BULLET_SPEED) : 1);
}

void LandingRoute::FlyTarget(Vector2 target)
{
    HOTFIX(FlyTarget, target);
    // The target and the clock must be set before OnBegin, which reads the target to place the
    // projectile or to build the arc.
    this->target = target;
    currentTime = 0;
    OnBegin();
}

void LandingRoute::FlyDir(Vector2 dir)
{
    HOTFIX(FlyDir, dir);
    refuse("FlyDir");
}

void LandingRoute::Reflex(Vector2 dir)
{
    HOTFIX(Reflex, dir);
    refuse("Reflex");
}

void LandingRoute::Bounce(Vector2 dir)
{
    HOTFIX(Bounce, dir);
    refuse("Bounce");
}

void LandingRoute::refuse(const char* what)
{
    Log::Error("{0} not {1}Fly", what, flyRoute());
    fly->End();
}

void LandingRoute::land(Vector2& position, std::vector<BlockTarget>& met)
{
    position = target;
    ParabolaFly::OnFindHit(*fly->config, *fly->fire, target, met);
}

// Adds at least one entry if met comes in empty: enemies in the radius, else what the terrain ray
// finds, else the bare point. Enemies are taken in the order of ForEach, not by distance.
void ParabolaFly::OnFindHit(const Config::FlyEffectConfigLO& row, const SkillTarget& fire,
                            Vector2 point, std::vector<BlockTarget>& met)
{
    HOTFIX_STATIC(OnFindHit, row, fire, point, met);
    auto visit = [&](Ptr<IObject> obj) {
        if (fire.isEnemy(obj) && distance(obj->position(), point) <= row.damageRound)
            met.emplace_back(obj);
        // False asks for an end of the search. Entries that met already held count towards the
        // limit too.
        return int32_t(met.size()) < row.damageMaxCount;
    };
    if (auto logic = BattleMgr::instance->logic())
        logic->ForEach(std::ref(visit));
    if (!met.empty())
        return;
    auto ground = TerrainLoad::Raycast(point);
    met.push_back(ground ? *ground : BlockTarget(point));
}

// The arc

float Bezier::ResetPoint(Vector2 start, Vector2 end)
{
    HOTFIX(ResetPoint, start, end);
    Vector2 way = end - start;
    float rise = 0.6f * std::abs(way.y), straight = length(way);
    Vector2 control = start + way * 0.3f + Vector2{0, rise};
    // At least 3 points, so that a throw onto its own start still has a valid row. Its length is
    // then 0 and the first update lands.
    int32_t count = std::max(bounded(saturate<int64_t>(2 * straight), 1000, "points of an arc"), 3);

    Release();
    targetPosList.push_back(start);
    for (int32_t i = 1; i < count - 1; ++i)
        targetPosList.push_back(
            CalculateCubicBezierPoint(float(i) / float(count), start, end, control));
    targetPosList.push_back(end);
    for (size_t i = 1; i < targetPosList.size(); ++i)
        lengths.push_back(distance(targetPosList[i - 1], targetPosList[i]));
    return std::accumulate(lengths.begin(), lengths.end(), 0.0f);
}

// A quadratic curve with a single control point: t = 0 gives start, t = 1 gives end. For (0,0),
// (6,8) and control (1.8,7.2), t = 0.5 gives (2.4,5.6).
Vector2 Bezier::CalculateCubicBezierPoint(float t, Vector2 start, Vector2 end, Vector2 control)
{
    HOTFIX_STATIC(CalculateCubicBezierPoint, t, start, end, control);
    return start + (control - start) * (2 * t) + (start + end - control * 2) * (t * t);
}

bool Bezier::GetPoint(float distance, Vector2& point, Vector2& dir) const
{
    HOTFIX(GetPoint, distance, point, dir);
    // Uses up whole segments until the rest fits into one. With lengths 4 and 5, distance 6 leaves
    // 2, so the point is 2 along the second segment. On false, point and dir stay untouched.
    for (size_t i = 0; i < lengths.size(); ++i) {
        if (distance <= lengths[i]) {
            dir = normalized(targetPosList[i + 1] - targetPosList[i]);
            point = targetPosList[i] + dir * distance;
            return true;
        }
        distance -= lengths[i];
    }
    return false;
}

void Bezier::Release()
{
    HOTFIX(Release);
    targetPosList.clear();
    lengths.clear();
}

void ParabolaFly::OnBegin()
{
    Vector2 start = fly->position();
    fly->object().setPosition({start, -90});
    maxDis = bezier.ResetPoint(start, target);
}

void ParabolaFly::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    currentTime += time;
    // The way is computed afresh from the total time, as v*t + a*t*t/2. With both ratios 1, speed
    // 10 and acc 4, two seconds give a growth of 8 and a way of 2 * (10 + 4) = 28. The firer's
    // bullet speed scales only the speed, not the acceleration.
    float growth = BattleMgr::instance->fixRatio() * fly->config->acc * currentTime;
    float way = currentTime * (pace(*fly) * fly->config->speed + growth * 0.5f);
    Vector2 dir;
    if (way < maxDis && bezier.GetPoint(way, position, dir))
        fly->turn(dir);
    else
        land(position, met);
}

// The others

void PointFly::OnBegin()
{
    fly->object().setPosition({target, -50});
    startTime = FightTime::time;
}

void PointFly::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    position = target;
    // The delay is measured on the battle clock, not by adding up the time passed in.
    if (FightTime::time - startTime >= fly->config->delayTime)
        land(position, met);
}

void VerticalDropFly::OnBegin()
{
    fly->object().setPosition({target.x, target.y + fly->config->flyMaxDis, -50});
    fly->turn({0, -1});
}

void VerticalDropFly::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    currentTime += time;
    // Neither the firer's bullet speed nor fixRatio counts here. With flyMaxDis 20, speed 5 and
    // acc 10, the projectile is 10 above the target after one second; after two the way would be
    // 30, so it has landed.
    float way = currentTime * (fly->config->speed + currentTime * fly->config->acc * 0.5f);
    if (way >= fly->config->flyMaxDis)
        return land(position, met);
    position = target + Vector2{0, fly->config->flyMaxDis - way};
}

void VerticalDropFly::Track(Shared<SkillTarget> target)
{
    HOTFIX(Track, target);
    refuse("Track");
}

void FixedPointFly::FlyDir(Vector2 dir)
{
    HOTFIX(FlyDir, dir); // it stays where it is
}

void FixedPointFly::FlyTarget(Vector2 target)
{
    HOTFIX(FlyTarget, target);
}

void FixedPointFly::Reflex(Vector2 dir)
{
    HOTFIX(Reflex, dir);
    // Ends the flight without the error that the landing routes log.
    fly->End();
}

void FixedPointFly::Bounce(Vector2 dir)
{
    HOTFIX(Bounce, dir);
    fly->End();
}

void FixedPointFly::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    if (fly->skill && fly->skill->isEnd()) // a layout or a launcher may have lit it after that
        return fly->End();
    position = fly->position();
    currentTime += time;
    // The row's speed acts as the time between strikes: with a pace of 1 and a speed of 0.5 they
    // fall due at 0.5, 1.0 and so on. One update makes one strike at most, so a long step is
    // caught up by the next ones.
    if (currentTime < pace(*fly) * float(hitCount + 1) * fly->config->speed)
        return;
    // Counted even when nobody is found, so an empty cone doesn't hold a strike back for later.
    ++hitCount;
    if (auto found = findInCone())
        met.emplace_back(found);
}

// Answers the first enemy that ForEach meets, not the nearest, or null. The cone opens 30 degrees
// to either side of the object's up direction, 60 in all.
Ptr<IObject> FixedPointFly::findInCone() const
{
    constexpr float halfAngle = 30;
    Vector2 from = fly->position();
    float axis = Angle(normalized(fly->object().up().xy()));
    Ptr<IObject> found = nullptr;
    auto visit = [&](Ptr<IObject> obj) {
        Vector2 way = obj->position() - from;
        if (fly->fire->isEnemy(obj) && length(way) < fly->config->flyMaxDis &&
            std::abs(deltaAngle(axis, Angle(normalized(way)))) <= halfAngle)
            found = obj;
        return !found;
    };
    if (auto logic = BattleMgr::instance->logic())
        logic->ForEach(std::ref(visit));
    return found;
}

} // namespace TQ::Battle
