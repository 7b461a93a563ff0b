/*
 * Carries one cast of a skill from Begin to End. Begin ties the cast to its caster's animation
 * events, to timers, to the attack speed and to the pause of the fight; Update keeps the caster
 * facing its target where the config asks for that. Each way out leads through End, which undoes
 * these ties once and then lets the caller decide about the caster's state. Actions that belong to
 * the cast hold it, so it lives on until End releases them, and OnBegin, OnUpdate, OnInterrupt and
 * OnEnd are called at fixed points in between.
 */
#include "battle/skills/skill_base.h"

#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/models/anim_event.h"
#include "battle/models/model_base.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/fly_mgr.h"
#include "battle/skills/att_help.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/events/game_events.h"
#include "foundation/log/log.h"

namespace TQ {

SkillBase::SkillBase() = default;

/// A cast whose battle is over goes without its end.
SkillBase::~SkillBase()
{
    // Either one may be empty, if the cast never began.
    for (auto& connection : {attConnection, pauseFight})
        if (connection)
            connection->disconnect();
    for (auto& effect : bindEffects)
        if (effect)
            effect->setActive(false);
}

void SkillBase::Begin(Ptr<const Config::SkillEffectConfigLO> config, Ptr<IObject> fire,
                      Shared<SkillTarget> target, ISkill::OnEnd onEnd)
{
    HOTFIX(Begin, config, fire, target, onEnd);
    this->config = config;
    this->target = target;
    this->onEnd = std::move(onEnd);
    // Remembers where the target stood, which stays the aimed place unless Update follows the
    // target.
    if (target)
        startTargetPosition = target->position;
    skill_fire = std::make_shared<SkillTarget>(fire);
    aeAgent = std::make_unique<AEAgent>(fire->model->animEvent.get());
    // The animation itself ends the cast through this event. A cast without an animation of its
    // own must not listen, or it would end with whatever its caster happens to play.
    if (isAnimated())
        aeAgent->Subscribe("-1", [self = held()] { self->End(); });
    SetAnimInteger(config->stateValue);
    listen();
    // Last, so that the timers, events and speed are already in place for it.
    OnBegin();
}

/// False for a cast beside whatever else its caster does: that animation is not its own.
bool SkillBase::isAnimated() const
{
    return config->type != Config::SkillCategory::Global || !config->stateValue.empty();
}

void SkillBase::listen()
{
    // The events are captured by reference, so the config has to outlive the cast.
    for (auto& event : config->frameEvents)
        if (event)
            aeAgent->Subscribe(event->id, [self = held(), &event] { self->runRow(event->sfeid); });
    // The cast owns the timer and the timer's action holds the cast; Release in End breaks this
    // circle.
    for (auto& event : config->timeEvents)
        if (event)
            Timer().Register(event->time, 1,
                             [self = held(), &event] { self->OnTimeEvent(*event); });

    if (isAnimated())
        pace.emplace(fire()->model.get());
    updateSpeed();
    // Uses Ref rather than held(), as does the pause below: waiting for a change of speed is no
    // reason to keep a cast, and the destructor disconnects both.
    attConnection =
        fire()->eventSet.SubscribeAtt("ATTACK_SPEED", [self = Ref(this)] { self->updateSpeed(); });
    pauseFight = EventSet::Global().Subscribe(EventID::OnPauseFight, [self = Ref(this)] {
        // Passes on the present state, so the same handler stops the effects and lets them go on.
        for (auto& effect : self->bindEffects)
            if (effect)
                Battle::Fly::SetPause(*effect, FightTime::isPause);
    });
}

void SkillBase::updateSpeed()
{
    // Without an animation of its own the cast has no pace, and a change of attack speed does
    // nothing.
    if (pace)
        pace->Set({.speed = BattleMgr::instance->fixRatio() * float(fire()->attSet->ATTACK_SPEED)});
}

/// What the animator takes for a state; the ones with a suffix join at their first use.
static std::unordered_map<std::string, int32_t>& animStates()
{
    static std::unordered_map<std::string, int32_t> AnimStateValue{
        {"Idle", 0}, {"Run", 20}, {"Attack", 30}, {"Skill01", 30}, {"Skill02", 40}, {"Skill03", 50},
    };
    return AnimStateValue;
}

// A name such as "Skill02@3" means the base state plus the suffix: 40 + 3 = 43. An unknown name is
// logged and gives no state, so the animator keeps its present one.
static std::optional<int32_t> animState(const std::string& name)
{
    auto& known = animStates();
    if (auto state = known.find(name); state != known.end())
        return state->second;
    auto at = name.find('@');
    if (at == name.npos) {
        Log::Error("AnimStateValue:{0} not find!", name);
        return {};
    }
    auto base = known.find(name.substr(0, at));
    if (base == known.end()) {
        Log::Error("AnimStateValue:{0} {1} not find!", name.substr(0, at), name);
        return {};
    }
    // The right side is evaluated before the insertion, which matters because inserting may rehash
    // the map and invalidate `base`. A suffix that is no number counts as 0, so "Skill02@x" gives
    // 40.
    return known[name] = base->second + parseNumber<int32_t>(name.substr(at + 1)).value_or(0);
}

void SkillBase::SetAnimInteger(const std::string& name)
{
    HOTFIX(SetAnimInteger, name);
    // An empty name is the regular case of a cast without an animation, so it must not reach the
    // error log.
    if (name.empty())
        return;
    if (auto state = animState(name))
        fire()->model->SetAnimInteger("StateID", *state);
}

void SkillBase::Update()
{
    HOTFIX(Update);
    if (!isRunning())
        return;
    auto self = held(); // a hit may end the state that holds it
    if (config->isTargetDir && target) {
        // Read anew in each frame, so the caster turns after a moving target; other casts keep the
        // place from Begin.
        startTargetPosition = target->currentPosition();
        fire()->RotTo(startTargetPosition);
    }
    OnUpdate();
}

void SkillBase::Interrupt()
{
    HOTFIX(Interrupt);
    if (!isRunning())
        return;
    // Runs while the ties of the cast still exist; End then calls OnEnd as well, so an interrupted
    // cast gets both.
    OnInterrupt();
    End();
}

// Does nothing by default, like the three below it.
void SkillBase::OnBegin()
{
    HOTFIX(OnBegin);
}

void SkillBase::OnUpdate()
{
    HOTFIX(OnUpdate);
}

void SkillBase::OnInterrupt()
{
    HOTFIX(OnInterrupt);
}

void SkillBase::OnEnd()
{
    HOTFIX(OnEnd);
}

void SkillBase::End()
{
    HOTFIX(End);
    if (!isRunning())
        return;
    auto self = held(); // what runs for the cast goes now
    pace.reset();
    for (auto& part : std::exchange(hideBones, {}))
        if (part)
            part->setActive(true);
    attConnection->disconnect();
    pauseFight->disconnect();
    onceFires.clear();
    DestroyBindEffects();
    // Set before the calls further down, so that one of them coming back to End finds the cast
    // over and does not undo it twice.
    isEnd_ = true;
    if (timer)
        timer->Release();
    aeAgent->Release();
    // Only projectiles of this route go with the cast; the others fly on and report to
    // OnFlyDisable later.
    if (config->flyRoute == Battle::FlyRoute::FixedPoint)
        DestroyFly([](auto&) { return true; });
    OnEnd();
    // Without a callback the caster does not stay in its state. A Global cast never makes it idle,
    // since it ran beside that state.
    bool stays = onEnd && onEnd(this);
    if (!stays && config->type != Config::SkillCategory::Global)
        if (auto& states = fire()->stateMgr)
            states->Enter(StateType::Idle);
}

void SkillBase::Damage(Ptr<IObject> target, Ptr<Battle::IHit> hitter, Battle::DamageResult& result)
{
    HOTFIX(Damage, target, hitter, result);
    AttHelp::Damage(this, fire(), target, hitter, result);
}

qTimer::ITimerMgr& SkillBase::Timer()
{
    HOTFIX(Timer);
    if (!timer)
        timer = std::make_unique<qTimer::SimpleTimer>(FightTime::mgr());
    return *timer;
}

void SkillBase::BeginAction(float delay, std::function<void()> action)
{
    HOTFIX(BeginAction, delay, action);
    // Without a delay the action runs inside this call, before the caller goes on.
    if (delay <= 0)
        return action();
    // Registered with the battle and not with the cast's own timer, so End does not cancel it: a
    // delayed action still comes after the cast is over, and holds the cast until then.
    BattleMgr::instance->logic()->Timer().Register(
        delay, 1, [self = held(), action = std::move(action)] { action(); });
}

// Takes a projectile off the list when it is gone; an id that is not on it is only logged.
void SkillBase::OnFlyDisable(int32_t instanceid)
{
    HOTFIX(OnFlyDisable, instanceid);
    auto gone = std::ranges::find(flys, instanceid, &FlyData::instanceid);
    if (gone == flys.end())
        Log::Error("skill fly id:{0} not find!", instanceid);
    else
        flys.erase(gone);
}

void SkillBase::DestroyFly(const std::function<bool(const FlyData&)>& matches)
{
    HOTFIX(DestroyFly, matches);
    std::vector<int32_t> ids; // each one that ends leaves `flys`
    for (auto& fly : flys)
        if (matches(fly))
            ids.push_back(fly.instanceid);
    for (int32_t id : ids)
        BattleMgr::instance->flyMgr->DestroyFly(id);
}

// Ends all projectiles of that config at once, however many are under way; with none, nothing
// happens.
void SkillBase::EndConfigId(int32_t flyid)
{
    HOTFIX(EndConfigId, flyid);
    DestroyFly([&](auto& fly) { return fly.configid == flyid; });
}

} // namespace TQ
