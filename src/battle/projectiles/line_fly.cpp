#include "battle/projectiles/line_fly.h"

#include "battle/battle_mgr.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/layer.h"
#include "battle/skills/att_set.h"
#include "engine/draw/particle_system.h"
#include "engine/reflection/hotfix.h"

namespace TQ::Battle {

bool LineFly::Linecast(Vector2 start, Vector2 end)
{
    HOTFIX_STATIC(Linecast, start, end);
    return IsHidden(start, end, nullptr);
}

bool LineFly::IsHidden(Vector2 from, Vector2 point, Ptr<const IObject> viewer)
{
    HOTFIX_STATIC(IsHidden, from, point, viewer);
    auto seesPast = [=](const RayHit& hit) {
        auto block = hit.collider->object().get<BlockMono>();
        return block && (block->type == BlockType::Water || block->isIgnoreObj(viewer));
    };
    return castLine(from, point, Layer::blockMask, seesPast).has_value();
}

void LineFly::FlyDir(Vector2 dir)
{
    HOTFIX(FlyDir, dir);
    currentDir = dir;
    currentSpeed = BattleMgr::instance->fixRatio() * fly->config->speed;
    if (auto atts = fly->fireAtts()) {
        currentSpeed *= float(atts->ATTACK_SPEED);
        if (atts->BULLET_SPEED > 0)
            currentSpeed *= float(atts->BULLET_SPEED);
    }
    startPosition = fly->position();
    fireStartPosition = fly->fire->currentPosition();
    isFirstCheck |= fly->isSentOn || fly->isApart;
    startBlockTarget = Check(startPosition);
    isInTopWall = startBlockTarget && startBlockTarget->type == BlockType::TopWall;
}

void LineFly::FlyTarget(Vector2 target)
{
    HOTFIX(FlyTarget, target);
    Vector2 way = normalized(target - fly->position());
    fly->dir = way == Vector2() ? fly->fire->GetDir() : way;
    fly->turn(fly->dir);
    FlyDir(fly->dir);
}

void LineFly::Update(float time, Vector2& position, std::vector<BlockTarget>& met)
{
    HOTFIX(Update, time, position, met);
    OnUpdate(time);
    totalTime += time;
    float speed = currentSpeed, growth = BattleMgr::instance->fixRatio() * fly->config->acc * time;
    currentSpeed = std::min(speed + speed * growth, maxSpeed());
    Vector2 from = fly->position();
    position = from + currentDir * std::abs((speed + growth * 0.5f) * time);

    auto found = fly->isFresh ? findAtStart(from) : std::nullopt;
    if (!found)
        found = findOnWay(from, position);
    if (found && found->type == BlockType::Object)
        isFirstCheck = true;
    else if (auto first = findFirst(position))
        found = first;
    if (!found)
        return;
    if (found->type == BlockType::Object)
        position = found->point(); // where others burst out of it, not behind him
    met.push_back(*found);
}

/// Rows that are meant for other routes name none.
float LineFly::maxSpeed() const
{
    return fly->isSentOn && fly->config->maxSpeed == 0 ? INFINITY : fly->config->maxSpeed;
}

// Collisions

std::optional<BlockTarget> LineFly::classify(const RayHit& hit) const
{
    auto met = Fly::GetTargetByHitInfo(*fly->fire, fly->config->throughType, hit);
    if (met && met->type == BlockType::Object &&
        (fly->isIgnore(met->obj.get()) || (startedIn(*hit.collider) && !isTowards(*met->obj))))
        return {};
    return met;
}

/// What lies under a point.
std::optional<BlockTarget> LineFly::Check(Vector2 position) const
{
    HOTFIX(Check, position);
    std::vector<RayHit> hits;
    castRay({{position, 100}, {0, 0, -1}}, INFINITY, hits, Layer::blockMask);
    for (auto& hit : hits)
        if (auto met = classify(hit))
            return met;
    return {};
}

/// The first thing on the way or, if nothing is there, under its end.
std::optional<BlockTarget> LineFly::findOnWay(Vector2 from, Vector2 to)
{
    std::vector<RayHit> hits;
    castRay({from, currentDir}, distance(from, to), hits);
    if (hits.empty())
        castRay({{to, 100}, {0, 0, -1}}, INFINITY, hits);
    std::optional<BlockTarget> met, topWall;
    for (auto& hit : hits) {
        met = classify(hit);
        if (!met || (met->type == BlockType::TopWall && isInTopWall))
            continue;
        if (isLeaving(*met))
            break;
        if (isHidden(*met))
            continue;
        if (met->type != BlockType::TopWall)
            return met;
        topWall = met;
    }
    if (topWall)
        return met ? met : topWall;
    return met ? std::nullopt : startBlock(to);
}

/// It is the block over which the projectile has started.
bool LineFly::isLeaving(const BlockTarget& met) const
{
    return startBlockTarget && reflexCount == 0 && met.type == startBlockTarget->type && met.hit &&
           met.hit->collider == startBlockTarget->hit->collider;
}

/// An actor that the block covers, over which the projectile has started, seen from the firer.
bool LineFly::isHidden(const BlockTarget& met) const
{
    if (!startBlockTarget || reflexCount > 0 || met.type != BlockType::Object)
        return false;
    auto cover = castLine(fireStartPosition, met.point(), Layer::blockMask);
    auto block = cover ? classify(*cover) : std::nullopt;
    return block && block->type != BlockType::TopWall;
}

/// Once: the stone in which the projectile has started, if it stands before the firer.
std::optional<BlockTarget> LineFly::startBlock(Vector2 to)
{
    if (isCheck || reflexCount > 0 || !startBlockTarget ||
        startBlockTarget->type != BlockType::Stone)
        return {};
    isCheck = true;
    if (castLine(fireStartPosition, to, Layer::blockMask))
        return startBlockTarget;
    return {};
}

bool LineFly::startedIn(const Collider& body) const
{
    auto bounds = body.bounds();
    if (fly->isApart) // whoever was struck there may have moved a little since
        bounds.size = bounds.size + Vector3(1, 1, 0);
    return reflexCount == 0 && bounds.contains({startPosition, bounds.center.z});
}

/// Else it spares whoever stands where it starts. What starts away from its firer spares only whom
/// the projectile has struck that it has burst out of.
bool LineFly::isTowards(const IObject& actor) const
{
    if (fly->isSentOn)
        return true;
    if (fly->isApart)
        return std::ranges::none_of(fly->spared, [&](auto& one) { return one == &actor; });
    auto isAhead = [&](Vector2 from) {
        Vector2 way = actor.position() - from;
        return dot(way, currentDir) >= length(way) / 4;
    };
    bool isAimed = fly->ballistictType == 0; // also at somebody whom the muzzle has passed
    return isAhead(fireStartPosition) || (isAimed && isAhead(startPosition));
}

/// An enemy in whose body the projectile starts: no ray from there meets it.
std::optional<BlockTarget> LineFly::findAtStart(Vector2 from) const
{
    std::vector<RayHit> hits;
    castRay({{from, 100}, {0, 0, -1}}, INFINITY, hits, Layer::roleMask);
    for (auto& hit : hits)
        if (auto met = classify(hit); met && met->type == BlockType::Object && !isHidden(*met))
            return met;
    return {};
}

/// Once: an enemy between the firer and where the projectile has started.
std::optional<BlockTarget> LineFly::findFirst(Vector2 to)
{
    if (std::exchange(isFirstCheck, true))
        return {};
    std::vector<RayHit> hits;
    castRay({fireStartPosition, to - fireStartPosition}, distance(fireStartPosition, to), hits,
            Layer::blockMask | Layer::roleMask);
    for (auto& hit : hits) {
        auto met = classify(hit);
        if (!met || !met->isValid() || met->type == BlockType::TopWall)
            continue;
        if (met->type != BlockType::Object)
            return {};
        if (isTowards(*met->obj))
            return met;
    }
    return {};
}

// Turns

void LineFly::Reflex(Vector2 dir)
{
    HOTFIX(Reflex, dir);
    ++reflexCount;
    ChangeDir(dir);
}

void LineFly::Bounce(Vector2 dir)
{
    HOTFIX(Bounce, dir);
    ++bounceCount;
    currentDir = dir;
}

void LineFly::ChangeDir(Vector2 dir)
{
    HOTFIX(ChangeDir, dir);
    currentDir = dir;
    fly->turn(dir);
    for (auto particles : fly->object().allInChildren<ParticleSystem>(true))
        if (particles->trails) {
            particles->stop();
            particles->play();
        }
}

void TrackTargetFly::Track(Shared<SkillTarget> target)
{
    HOTFIX(Track, target);
    skillTarget = std::move(target);
    OnUpdate(0);
    FlyDir(currentDir);
}

void TrackTargetFly::OnUpdate(float time)
{
    HOTFIX(OnUpdate, time);
    if (!skillTarget)
        return;
    currentDir = normalized(skillTarget->currentPosition() - fly->position());
    fly->turn(currentDir);
}

} // namespace TQ::Battle
