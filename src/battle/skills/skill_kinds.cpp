/*
 * Creates skills by category and gives the kinds their own movement and timing on top of
 * SkillBase. OnBegin fixes the goal or sets a timer, and OnUpdate or a routine then moves the
 * caster along. The dash and both leaps finish by changing to the animation stateValue1, while a
 * global skill ends itself by a timer. The leaps hold the model while it is in the air, and that
 * hold has to be released however the cast ends.
 */
#include "battle/skills/skill_kinds.h"

#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly.h"
#include "battle/scene/terrain_load.h"
#include "engine/animation/animator.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

#include <numbers>

namespace TQ {
namespace {

/// What stands within reach of a moving actor, or under it.
std::optional<BlockTarget> CheckTarget(const SkillTarget& fire, Vector2 dir, float reach = 0.7f)
{
    return Battle::Fly::FindTarget(fire, BlockType::Null, fire.currentPosition(), reach, dir);
}

bool isFree(Vector2 point)
{
    // Without a terrain every point counts as free.
    return !TerrainLoad::currentTerran ||
           (!TerrainLoad::currentTerran->CheckPosition(point) && !TerrainLoad::Raycast(point));
}

/// Out of the stone or the water into which its leap has led.
void stepAside(IObject& obj)
{
    if (obj.root && !isFree(obj.position()))
        obj.setPosition(TerrainLoad::GetNearWalker(obj.position()));
}

template <class Skill>
Shared<ISkill> make()
{
    return std::make_shared<Skill>();
}

/// By their categories.
constexpr Shared<ISkill> (*kinds[])() = {make<NormalSkill>,    make<ContinuedSkill>,
                                         make<AssaultSkill>,   make<JumpSkill>,
                                         make<JumpCloseSkill>, make<GlobalSkill>};

} // namespace

Shared<ISkill> SkillFactroy::Create(Ptr<const Config::SkillEffectConfigLO> config)
{
    HOTFIX_STATIC(Create, config);
    // The category is the index into kinds. As an unsigned number a negative one becomes huge, so
    // the single comparison rejects both ends.
    auto kind = size_t(config->type);
    if (kind < std::size(kinds))
        return kinds[kind]();
    Log::Error("SkillCategory:{0} not find!", config->type);
    return nullptr;
}

void ContinuedSkill::OnBegin()
{
    HOTFIX(OnBegin);
    Timer().Register(config->time, 1,
                     [self = held()] { self->SetAnimInteger(self->config->stateValue1); });
}

void AssaultSkill::OnBegin()
{
    HOTFIX(OnBegin);
    // Without a target the goal is the caster's own place, so the first moving update goes
    // straight to the closing animation.
    targetPosition = target ? target->currentPosition() : fire()->position();
    dir = normalized(targetPosition - fire()->position());
    // The dash waits for this event of the animation. It holds a Ref, because aeAgent belongs to
    // the skill and a shared pointer there would make the skill own itself.
    aeAgent->Subscribe("AssaultBegin", [self = Ref(this)] { self->isBeginMove = true; });
}

void AssaultSkill::OnUpdate()
{
    HOTFIX(OnUpdate);
    if (isEndAssault || !isBeginMove)
        return;
    Vector2 from = fire()->position(), way = targetPosition - from;
    float left = length(way);
    if (left > 0.2f) {
        // Capped by the way that is left, so it can't overshoot: with 0.5 left, a speed of 10 and
        // a frame of 0.1 s, the step is 0.5 and not 1. The search reaches at least as far as the
        // step, so a long frame doesn't jump over what stands between.
        float step = std::min(left, FightTime::deltaTime * config->speed);
        auto met = CheckTarget(*skill_fire, dir, std::max(0.7f, step));
        // Something met without an obj is an obstacle, and the caster stops in front of it.
        // Towards an actor it still makes the step, then hits.
        if (!met || met->obj)
            fire()->setPosition(from + way * (step / left));
        if (!met)
            return;
        if (met->obj)
            met->obj->OnHit(this);
    }
    isEndAssault = true;
    if (!isEnd()) // by what the hit has set off
        SetAnimInteger(config->stateValue1);
}

namespace jump {

constexpr float distance = 3, delay = 0.3f, duration = 1, height = 1.8f;

} // namespace jump

void JumpSkill::OnBegin()
{
    HOTFIX(OnBegin);
    // Must come first, as GetTargetPosition measures from startPos.
    startPos = fire()->position();
    targetPosition = GetTargetPosition();
}

/// The first one of 1000 that can be walked on, else where it stands.
Vector2 JumpSkill::GetTargetPosition() const
{
    HOTFIX(GetTargetPosition);
    for (int32_t tries = 0; tries < 1000; ++tries) {
        float angle = float(chance::between(0, 360)) * degrees;
        Vector2 point = startPos + Vector2{std::cos(angle), std::sin(angle)} * jump::distance;
        if (isFree(point))
            return point;
    }
    return startPos;
}

void JumpSkill::OnUpdate()
{
    HOTFIX(OnUpdate);
    startTime += FightTime::deltaTime;
    // Below 0 during the first 0.3 s, 0.5 at 0.8 s and 1 at 1.3 s, when it lands.
    float progress = (startTime - jump::delay) / jump::duration;
    if (isEndJump || progress < 0)
        return;
    if (!leap)
        leap.emplace(fire()->model.get());
    if (progress >= 1) {
        isEndJump = true;
        fire()->setPosition(targetPosition); // the last frame began before it
        leap->Set({.speed = 1});
        return SetAnimInteger(config->stateValue1);
    }
    // Runs from -1 to 1, which makes the height a parabola: a quarter of the way gives 1.8 * (1 -
    // 0.25) = 1.35, the middle the full 1.8.
    float fromMiddle = progress * 2 - 1;
    leap->Set({.shift = {0, jump::height * (1 - fromMiddle * fromMiddle)}, .speed = 0.7f});
    fire()->setPosition(startPos + (targetPosition - startPos) * progress);
}

/// Nobody whom something stops on the way stays in the air.
void JumpSkill::OnEnd()
{
    HOTFIX(OnEnd);
    // A leap that is set but not finished means the cast was cut short in the air.
    if (leap && !isEndJump)
        stepAside(*fire());
    leap.reset();
}

void JumpCloseSkill::OnBegin()
{
    HOTFIX(OnBegin);
    // Fixed at the start of the cast; a target that walks away later is not followed.
    targetPosition = target ? target->currentPosition() : fire()->position();
    Timer().Register(0.333f, 1, &JumpCloseSkill::rise, held<JumpCloseSkill>());
}

void JumpCloseSkill::rise()
{
    if (fire()->isDeath())
        return;
    startPos = fire()->position();
    // Tells OnEnd to leave the hold on the model to the routine, which is still moving it.
    isFlying = true;
    leap.emplace(fire()->model.get());
    fire()->stateMgr->start(leapUp(held<JumpCloseSkill>()));
}

/// Goes on even after the cast, for nobody stays in the air, but not in a pause.
Routine JumpCloseSkill::leapUp(Shared<JumpCloseSkill> self)
{
    // In a pause the first condition is enough, so the loop waits without moving the caster.
    for (float begun = FightTime::time; FightTime::isPause || self->fly(FightTime::time - begun);)
        co_await nextFrame;
    self->strike();
}

/// Where it is so many seconds after it has left the ground; false once it is down again.
bool JumpCloseSkill::fly(float time)
{
    constexpr float height = 4, rise = 0.4f, fall = 0.15f;
    constexpr float quarter = std::numbers::pi_v<float> / 2;
    bool isRising = time < rise;
    float part = std::min(isRising ? time / rise : (time - rise) / fall, 1.0f);
    // The peak lies at 80% of the way, reached after 0.4 s; the last 20% take 0.15 s. At 0.2 s
    // part is 0.5, so the height is 4 * sin(45°), about 2.83, and the caster has made 0.75 of the
    // 80%, which is 60% of the way.
    Vector2 top = lerp(startPos, targetPosition, 0.8f);
    Vector2 from = isRising ? startPos : top, to = isRising ? top : targetPosition;
    float up = isRising ? std::sin(part * quarter) : std::cos(part * quarter);
    leap->Set({.shift = {0, height * up}, .speed = 9.523809f});
    fire()->setPosition(lerp(from, to, part * (2 - part)));
    return part < 1;
}

void JumpCloseSkill::strike()
{
    // Cleared before anything below can end the cast, so that OnEnd then releases the hold.
    isFlying = false;
    if (isEnd()) { // something has stopped it on the way
        leap.reset();
        return stepAside(*fire());
    }
    leap->Set({.speed = 1});
    SetAnimInteger(config->stateValue1);
    // Searched before stepAside, so from where the leap came down and not from where the caster
    // may be moved.
    auto met = CheckTarget(*skill_fire, {});
    stepAside(*fire());
    if (met && met->obj)
        met->obj->OnHit(this);
}

void JumpCloseSkill::OnEnd()
{
    HOTFIX(OnEnd);
    if (!isFlying)
        leap.reset();
}

void GlobalSkill::OnBegin()
{
    HOTFIX(OnBegin);
    float time = config->time;
    if (time <= 0) {
        time = 0.4f;
        // Without a configured time it outlasts its last event by 0.1 s, since rows are dropped
        // after the end. Events at 0.3 and 1.2 give 1.3 s; none at all give 0.5 s.
        for (auto& event : config->timeEvents)
            time = std::max(time, event ? event->time : 0);
        time += 0.1f;
    }
    Timer().Register(time, 1, [self = held()] { self->End(); });
}

} // namespace TQ
