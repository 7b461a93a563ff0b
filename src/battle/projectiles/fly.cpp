/*
 * Runs one projectile from firing to its end, after which the object waits in a pool for another
 * flight. Reset() and setConfig() prepare it, PlayDir() or PlayTarget() starts it on a route, and
 * onUpdate() waits out the delay from the next frame on. OnUpdate() asks the route where to go and
 * what was met, then moves the projectile or deals with the hits; finish() ends it or sends it
 * back to the firer. Hits can end the flight from inside, so the steps hold a Ref to flight and
 * stop once that is empty.
 */
#include "battle/projectiles/fly.h"

#include "app/app.h"
#include "battle/actors/monster.h"
#include "battle/actors/object_mono.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/scene/terrain_load.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_base.h"
#include "battle/skills/skill_mgr.h"
#include "engine/animation/animator.h"
#include "engine/draw/particle_system.h"
#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"

namespace TQ::Battle {

static constexpr float catchDistance = 0.5f, outerMargin = 3;

static float squared(Vector2 way)
{
    return dot(way, way);
}

static void playHitSound()
{
    if (App::my)
        App::my->soundMgr.PlayOnceSound("受击");
}

// A flight begins and ends

void Fly::Reset()
{
    HOTFIX(Reset);
    // Renewing flight empties the Refs from the last use of this object, so that what still holds
    // one cannot act on the new flight.
    flight.renew();
    // 0 stands for no flight; End() and onDisabled() set it back.
    instance = ++sInstance;
    state = State::Idle;
    isCollideSkills = isEnd = isSentOn = isApart = false;
    currentReflexCount = reboundCount = ballistictType = 0;
    isBegin = isFresh = true;
    endAction = nullptr;
    ignoreObjs.clear();
    spared.clear();
    struck.clear();
    splitFrom.clear();
    SetPause(FightTime::isPause);
}

void Fly::setConfig(Ptr<const Row> config)
{
    HOTFIX(setConfig, config);
    this->config = config;
    currentReflexCount = 0;
    hitEffect.Set(*config, object().localEulerAngles());
}

void Fly::PlayDir(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 dir)
{
    HOTFIX(PlayDir, skill, fire, dir);
    if (dir == Vector2()) // it would never leave
        dir = fire->GetDir();
    play(std::move(skill), std::move(fire), dir, FlyRoute::Line);
    // Empty if no route could be made; play() has then ended the flight.
    if (auto route = fly)
        route->FlyDir(dir);
}

void Fly::PlayTarget(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 target)
{
    HOTFIX(PlayTarget, skill, fire, target);
    Vector2 dir = normalized(target - fire->currentPosition());
    play(std::move(skill), std::move(fire), dir, FlyRoute::Parabola);
    if (auto route = fly)
        route->FlyTarget(target);
}

/// `kind`: without a skill that says otherwise. Without a route the flight is over.
void Fly::play(Shared<SkillBase> skill, Shared<SkillTarget> fire, Vector2 dir, FlyRoute kind)
{
    this->skill = std::move(skill);
    this->fire = std::move(fire);
    this->dir = dir;
    turn(dir);
    state = State::Waiting;
    // onUpdate() skips this frame, so a shot does not move in the frame that fires it.
    startFrame = Clock::frameCount();
    // A shot sent on by an explosion goes straight, whatever route its skill names.
    if (isSentOn)
        kind = FlyRoute::Line;
    else if (this->skill)
        kind = this->skill->config->flyRoute;
    fly = FlyRouteFactory::Create(this, kind);
    if (!fly)
        End();
}

void Fly::End()
{
    HOTFIX(End);
    // The steps below may lead back here, so the flag is set first and a second call does nothing.
    if (std::exchange(isEnd, true))
        return;
    if (auto route = fly)
        route->Release();
    flight.renew();
    instance = 0;
    if (auto action = std::exchange(endAction, nullptr))
        action();
    object().setActive(false);
}

/// Lets go of the cast and the firer, which would live on with an object that waits in its pool.
void Fly::onDisabled()
{
    HOTFIX(onDisabled);
    state = State::Idle;
    flight.renew();
    instance = 0;
    // Held until the method returns, so that whatever their destruction sets off finds the members
    // already cleared.
    auto lastSkill = std::exchange(skill, nullptr);
    auto lastFire = std::exchange(fire, nullptr);
    fly = nullptr;
    explode = nullptr;
}

void Fly::Release()
{
    HOTFIX(Release);
    if (auto action = std::exchange(endAction, nullptr)) // its warning would stay
        action();
    object().destroyNow();
}

// Each frame

void Fly::onUpdate()
{
    if (state == State::Idle || !isBegin || startFrame == Clock::frameCount())
        return;
    if (state == State::Waiting) {
        state = State::Flying;
        delay = config->delayTime;
        Config::FlyFeatureConfigLO::Begin(this, config->flyFeatureIds);
    }
    float time = FightTime::deltaTime;
    if (time <= 0)
        return;
    if (delay > time) {
        delay -= time;
        return;
    }
    // Only what is left of the frame is flown: a delay of 0.05 with frames of 0.02 falls to 0.03
    // and 0.01, and the third frame flies for 0.01.
    if (delay > 0 && delay < time)
        time -= delay;
    delay = 0;
    if (!BattleMgr::instance->isBattleing())
        state = State::Idle;
    else if (!Log::Guard([&] { OnUpdate(time); }))
        End(); // else it would hang where it is, and fail in each frame
}

void Fly::OnUpdate(float time)
{
    HOTFIX(OnUpdate, time);
    static std::vector<BlockTarget> met; // kept for its memory
    met.clear();
    Ref current(&flight);
    Vector2 to = position();
    auto route = fly; // may end the flight
    route->Update(time, to, met);
    isFresh = false;
    if (!current)
        return;
    if (met.empty())
        move(to);
    else if (meet(met) && current)
        finish(to);
}

void Fly::move(Vector2 to)
{
    auto& terrain = TerrainLoad::currentTerran;
    if (!terrain)
        return End();
    Vector2 inside = to;
    bool isFalling = fly->flyRoute() == FlyRoute::VerticalDrop; // from beyond the room's top
    // CheckPosition() corrects inside, and the flight ends only when that shift reaches
    // outerMargin: a shift of 2 gives 4 against 9 and flies on, while 3 gives 9 and ends.
    if (!isFalling && terrain->CheckPosition(inside) &&
        squared(to - inside) >= outerMargin * outerMargin)
        return finish(inside);
    Vector2 from = position();
    object().setPosition({to, object().position().z});
    if (reboundCount > 0 && isCaught(from, to))
        End();
}

/// The firer stands on this way, or near it.
bool Fly::isCaught(Vector2 from, Vector2 to) const
{
    Vector2 way = to - from, toFirer = fire->currentPosition() - from;
    // The nearest point on the whole step is used, so a quick shot cannot jump past the firer:
    // from (0, 0) to (4, 0) with the firer at (2, 0.4), part is 0.5 and the distance 0.4, so it is
    // caught. A step of no length gives 0.
    float part = dot(way, way) > 0 ? std::clamp(dot(toFirer, way) / dot(way, way), 0.0f, 1.0f) : 0;
    return squared(toFirer - way * part) <= catchDistance * catchDistance;
}

/// Answers whether the flight is over.
bool Fly::meet(const std::vector<BlockTarget>& all)
{
    bool isOver = false, hasMetWall = false;
    Ref current(&flight);
    for (auto& one : all) {
        // After one wall, further ray hits on walls in the same frame are skipped, so a corner
        // counts as one reflection; actors are still looked at.
        if (!one.isValid() || (one.type != BlockType::Object && one.hit && hasMetWall))
            continue;
        if (one.type == BlockType::Object) {
            isOver = strike(one, isOver);
        } else if (one.hit && currentReflexCount < reflexCount()) {
            hasMetWall = true;
            reflect(one.hit->normal.xy());
        } else {
            isOver = true;
            hasMetWall |= one.hit.has_value();
            if (one.hit)
                playHitSound();
            hitEffect.Hit(one, dir);
        }
        // False although the flight is over: it has already been ended, and OnUpdate() must not
        // call finish() on it.
        if (!current) // whatever that has set off
            return false;
    }
    return isOver;
}

void Fly::reflect(Vector2 normal)
{
    ++currentReflexCount;
    dir = dir - normal * (2 * dot(dir, normal));
    auto route = fly;
    route->Reflex(dir);
}

/// Answers whether the flight is over.
bool Fly::strike(const BlockTarget& met, bool isOver)
{
    if (auto monster = cast<Monster>(met.obj.get())) {
        monster->OnHitHpEffect();
        playHitSound();
    }
    Ref current(&flight);
    OnHit(met.obj.get());
    if (!current)
        return false;
    // OnHit() may have ended the enemy, which leaves nothing to show the effect on.
    if (met.obj)
        hitEffect.Hit(met, dir);
    if (fly->flyRoute() == FlyRoute::FixedPoint)
        return isOver;
    if (!isPenetrate())
        return true;
    // Otherwise the shot could hit the same enemy again in the next frame while it passes through.
    AddIgnore(met.obj.get());
    return false;
}

void Fly::OnHit(Ptr<IObject> obj)
{
    HOTFIX(OnHit, obj);
    Ref target(obj);
    SkillTarget point(obj);
    Ref current(&flight);
    auto firer = fire->target;
    if (auto buffs = firer ? firer->buffMgr.get() : nullptr) {
        // Explosions come before the hit itself. They may end the enemy or this flight, hence the
        // checks of target and current below.
        if (int32_t level = buffs->GetExplodeBuff())
            Config::FlyExplodeConfigLO::Fire(level, this, point);
        // A shot that belongs to a chain does not start a second one.
        if (current && !explode && buffs->HasImpactBuffAppend())
            Config::FlyExplodeConfigLO::Fire(firer.get(), point);
    }
    if (current && target)
        BattleMgr::instance->flyMgr->OnHitFlyHit(this, obj);
}

// The flight is over, or turns back

void Fly::finish(Vector2 at)
{
    Ref current(&flight);
    // Comes before the choice to turn back, so the skills start where the shot first finished, and
    // not again when it returns.
    fireCollideSkills(at);
    if (!current)
        return;
    // Only the first finish turns back. The second one ends the flight, as does move() when the
    // shot reaches the firer.
    if (!config->isRebound || reboundCount > 0 || !isSwift())
        return End();
    ++reboundCount;
    isSentOn = true;
    fly->Release();
    fly = FlyRouteFactory::Create(this, FlyRoute::TrackTarget);
    fly->Track(fire);
}

void Fly::fireCollideSkills(Vector2 at)
{
    auto firer = fire->target;
    if (isCollideSkills || config->collideSkills.empty() || !firer || firer->isDestroy())
        return;
    isCollideSkills = true;
    auto point = std::make_shared<SkillTarget>(at);
    // Hands over those whom Damage() has noted, so that the skills can tell who was struck
    // already.
    point->struck = struck;
    for (int32_t id : config->collideSkills)
        firer->skillMgr->FireGlobal(id, point);
}

// What decides about it

bool Fly::isSwift() const
{
    HOTFIX(isSwift);
    return config->speed > 0 && fly->flyRoute() != FlyRoute::FixedPoint;
}

Ptr<AttSet> Fly::fireAtts() const
{
    HOTFIX(fireAtts);
    return fire && fire->target ? fire->target->attSet.get() : nullptr;
}

bool Fly::isPenetrate() const
{
    auto atts = fireAtts();
    // Anything above 0.5 penetrates: 0.5 does not, 0.6 does.
    return atts && atts->BULLET_PEN + 0.5 > 1;
}

/// 0 for one that ends at every wall.
int32_t Fly::reflexCount() const
{
    // The config's own count wins. Otherwise the attribute is rounded, but only from 1 up: 0.9
    // gives 0, 1.4 gives 1 and 1.5 gives 2.
    if (config->isReflex)
        return config->reflexCount;
    auto atts = fireAtts();
    return atts && atts->BULLET_OBS >= 1 ? saturate<int32_t>(atts->BULLET_OBS + 0.5) : 0;
}

bool Fly::isIgnore(Ptr<const IObject> obj) const
{
    HOTFIX(isIgnore, obj);
    return std::ranges::any_of(ignoreObjs, [=](auto& one) { return obj && one == obj; });
}

void Fly::AddIgnore(Ptr<IObject> obj)
{
    HOTFIX(AddIgnore, obj);
    if (obj && !isIgnore(obj))
        ignoreObjs.emplace_back(obj);
}

std::optional<BlockTarget> Fly::GetTargetByHitInfo(const SkillTarget& fire, BlockType through,
                                                   const RayHit& hit)
{
    HOTFIX_STATIC(GetTargetByHitInfo, fire, through, hit);
    // An empty answer means that the shot passes. A BlockMono decides first, then the actor that
    // the collider belongs to; what is neither counts as stone.
    auto& object = hit.collider->object();
    if (auto block = object.get<BlockMono>()) {
        if (contains(through, block->type) || block->isIgnoreObj(fire.target.get()))
            return {};
        return BlockTarget(block->type, hit);
    }
    if (auto link = object.inParents<ObjectMono>(); link && link->target) {
        if (!fire.isEnemy(link->target.get()))
            return {};
        return BlockTarget(link->target.get(), hit);
    }
    if (contains(through, BlockType::Stone))
        return {};
    return BlockTarget(BlockType::Stone, hit);
}

std::optional<BlockTarget> Fly::FindTarget(const SkillTarget& fire, BlockType through,
                                           Vector2 position, float distance, Vector2 dir)
{
    HOTFIX_STATIC(FindTarget, fire, through, position, distance, dir);
    std::vector<RayHit> hits;
    castRay({position, dir}, distance, hits);
    // With nothing along the way, a ray straight down from height 100 looks for a collider at the
    // point itself.
    if (hits.empty())
        castRay({{position, 100}, {0, 0, -1}}, INFINITY, hits);
    for (auto& hit : hits)
        if (auto met = GetTargetByHitInfo(fire, through, hit))
            return met;
    return {};
}

std::optional<BlockTarget> Fly::Check(Vector2 position, float distance, Vector2 dir) const
{
    HOTFIX(Check, position, distance, dir);
    return FindTarget(*fire, config->throughType, position, distance, dir);
}

void Fly::Damage(Ptr<IObject> target, Ptr<IHit> hitter, DamageResult& result)
{
    HOTFIX(Damage, target, hitter, result);
    AttHelp::Damage(skill.get(), fire->target.get(), target, hitter, result);
    // target_EVA counts as struck even with a damage of 0.
    bool isStruck = result.damage_value > 0 || result.target_EVA;
    if (isStruck && !std::ranges::count(struck, target))
        struck.emplace_back(target);
}

// How it looks

void Fly::turn(Vector2 dir)
{
    HOTFIX(turn, dir);
    if (config->isSetRot)
        object().setLocalEulerAngles({0, 0, -XTools::Utility::Angle(dir)});
}

void Fly::SetPause(bool value)
{
    HOTFIX(SetPause, value);
    // Acts only on a change, so a repeated call does not walk through the children again.
    if (std::exchange(isPause, value) != value)
        SetPause(object(), value);
}

void Fly::SetPause(SceneObject& object, bool value)
{
    HOTFIX_STATIC(SetPause, object, value);
    for (auto animator : object.allInChildren<Animator>(true))
        animator->setEnabled(!value);
    for (auto particles : object.allInChildren<ParticleSystem>(true))
        if (value)
            particles->pause();
        else if (particles->isPaused()) // what is over stays so
            particles->play();
}

} // namespace TQ::Battle

DESCRIBE(TQ::Battle::Fly);
