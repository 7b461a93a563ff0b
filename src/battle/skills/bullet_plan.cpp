/*
 * Turns one layout row into bullets and appends them to the caller's list. Add first takes the
 * bullets the row lists one by one, then bounds the counts and lets the layout choose a generator.
 * Bullets with a point to reach are stored with false as their third value, while those with a
 * mere direction leave that value out. The Point layout passes on to GetTargetPoint at the end,
 * which computes the points and hands each one to a callback.
 */
#include "battle/skills/bullet_plan.h"

#include "battle/scene/terrain_load.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "foundation/values/counts.h"

namespace TQ {

using chance::between;
using Config::BulletLayout;
using Config::StartBullet;
using XTools::Utility::ToDir;

static constexpr int32_t mostBullets = 1000; // of one event

/// Inside the walkable margins of the room.
static Vector2 clamped(Vector2 point)
{
    // The point is corrected in place; without a terrain it stays as it is.
    if (auto& terrain = TerrainLoad::currentTerran)
        terrain->CheckPosition(point);
    return point;
}

void BulletPlan::Add()
{
    for (auto& bullet : row.customBullets)
        if (bullet)
            bullets.push_back(
                {bullet->GetStart(start, angle), bullet->GetTarget(aim, angle), false});
    if (!row.startBullet)
        return;
    // A copy, because the count is bounded next and the row itself must stay as it is.
    auto layout = *row.startBullet;
    layout.count = bounded(layout.count, mostBullets, "bullets");
    // 2.5 rounds of 8 bullets make 20. The product needs a bound of its own: 400 bullets pass the
    // first one, but 3 rounds of them are 1200.
    int32_t cycled = bounded(saturate<int64_t>(row.CycleCount() * float(layout.count)), mostBullets,
                             "bullets of all rounds");
    switch (layout.layout) {
    case BulletLayout::Point:
        return row.GetTargetPoint(start, aim, angle, layout.count, [this](Vector3 point) {
            bullets.push_back({start, point.xy(), false});
        });
    case BulletLayout::Round:
        return addRound(layout, cycled);
    case BulletLayout::Sector:
        return addSector(layout, cycled);
    case BulletLayout::RoundRandom:
        return addRoundRandom(layout);
    case BulletLayout::SectorRandom:
        return addSectorRandom(layout);
    case BulletLayout::SectorSortRandom:
        return addSectorSortRandom(layout, cycled);
    }
}

void BulletPlan::addRound(const StartBullet& layout, int32_t count)
{
    // The step comes from one round, not from the total: 12 bullets stand 30 degrees apart, and
    // the 13th takes the direction of the first. For a rebel the circle runs the other way.
    float step = 360 / float(layout.count) * (row.isRebel ? -1 : 1);
    for (int32_t i = 0; i < count; ++i) {
        Vector2 dir = ToDir(angle + layout.param2 + float(i) * step);
        bullets.push_back({start + dir * layout.param, dir});
    }
}

void BulletPlan::addSector(const StartBullet& layout, int32_t count)
{
    for (int32_t i = 1; i <= count; ++i) {
        // Counting from 1 leaves out the first edge: 60 degrees and 3 bullets give turns of 20, 40
        // and 60, that is -10, +10 and +30 from the middle.
        float turn = float(i) * (layout.param / float(layout.count));
        Vector2 dir = ToDir(angle - layout.param / 2 + turn);
        bullets.push_back({start + dir * layout.param, dir});
    }
}

void BulletPlan::addRoundRandom(const StartBullet& layout)
{
    for (int32_t i = 0; i < layout.count; ++i) {
        Vector2 dir = ToDir(between(0.0f, 360.0f)), from = start;
        // A negative distance puts the bullet on the far side, from where it flies across the
        // start point.
        if (layout.param > 0)
            from = clamped(start + dir * between(-layout.param, layout.param));
        bullets.push_back({from, dir});
    }
}

void BulletPlan::addSectorRandom(const StartBullet& layout)
{
    for (int32_t i = 0; i < layout.count; ++i) {
        Vector2 dir = ToDir(angle + between(-layout.param / 2, layout.param / 2));
        bullets.push_back({clamped(start + dir * layout.param), dir});
    }
}

/// Step by step to one side, in each round from the beginning.
void BulletPlan::addSectorSortRandom(const StartBullet& layout, int32_t count)
{
    // Half the width of one bullet's share: 60 degrees for 3 bullets give 10. The bullets then
    // centre on 0, -10 and -20 degrees, each up to 10 off, so neighbours overlap.
    float half = layout.param * 0.5f / float(layout.count);
    for (int32_t i = 0; i < count; ++i) {
        // The remainder starts each round at the first direction again. A layout count of 0 is
        // never divided by, since the total is then 0 too and the loop does not run.
        float back = float(i % layout.count) * half;
        Vector2 dir = ToDir(angle + layout.param2 - back + between(-half, half));
        bullets.push_back({clamped(start + dir), dir});
    }
}

} // namespace TQ

// Exact patterns are handed over as computed; the random ones are first brought inside the
// walkable margins.
void Config::BulletLayoutConfigLO::GetTargetPoint(
    Vector2 start, Vector2 aim, float angle, int32_t count,
    const std::function<void(Vector3 point)>& add) const
{
    HOTFIX(GetTargetPoint, start, aim, angle, count, add);
    using chance::between, TQ::clamped, XTools::Utility::ToDir;
    // Matters for the two round types alone, as the sector types always measure from the start.
    Vector2 base = isTargetByStart ? start : aim;
    float away = distance(aim, start), slot = targetParam / float(count);
    // Scatters the depth as well, by up to 1 before or behind the distance of the aim.
    auto addInSector = [&](float to) {
        Vector2 dir = ToDir(to);
        add(clamped(start + dir * (away + between(-1.0f, 1.0f))));
    };
    for (int32_t i = 0; i < count; ++i) {
        switch (targetType) {
        case BulletTargetType::Round:
            add(base + ToDir(angle + float(i) * (360 / float(count))) * targetParam);
            break;
        case BulletTargetType::RoundRandom: {
            Vector2 dir = ToDir(between(0.0f, 360.0f));
            add(clamped(base + dir * between(-targetParam, targetParam)));
            break;
        }
        case BulletTargetType::Sector:
            // Runs from one edge towards the other without reaching it: 60 degrees for 3 points
            // give +30, +10 and -10.
            add(start + ToDir(angle + targetParam / 2 - float(i) * slot) * away);
            break;
        case BulletTargetType::SectorRandom:
            addInSector(angle + between(-targetParam / 2, targetParam / 2));
            break;
        case BulletTargetType::SectorSpaceRandom:
            // One point falls in each slot, so chance cannot bunch them all together: with 60
            // degrees and 3 points they lie in -30 to -10, -10 to 10 and 10 to 30.
            addInSector(angle - targetParam / 2 + float(i) * slot + between(0.0f, slot));
            break;
        }
    }
}
