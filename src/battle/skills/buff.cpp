/*
 * Runs one buff on its owner: a start picks a schedule by the buff's kind, the schedule switches
 * the buff on and off on battle time, and a kill sets off what its kind does then. Begin and End
 * mark whether the buff is used up, while Enable and Disable only flip `available` and the
 * attached effect, so a buff can go on and off many times between one Begin and its End. Switching
 * alone changes no attributes: beginTimeAtt therefore asks the owner's manager to sum them up
 * again after each switch.
 */
#include "battle/skills/buff.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/bind_effect_conig.h"
#include "battle/projectiles/bind_simple_effect.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_mgr.h"
#include "config/records/combat/buff_effects.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {

using Config::BuffType;

// Without a config the buff acts on its owner, has the id 0 and is simply switched on by Begin.
Buff::Buff(Ptr<IObject> owner, Ptr<const Config::BuffEffectConfigLO> config)
    : owner(owner), config(config), target(config ? config->buffTarget : Config::BuffTarget::Self)
{
    HOTFIX_CTOR(owner, config);
}

Buff::~Buff() = default;

qTimer::ITimerMgr& Buff::Timer()
{
    HOTFIX(Timer);
    if (!timer)
        timer = std::make_unique<qTimer::SimpleTimer>(FightTime::mgr());
    return *timer;
}

// Does not look at `available`; whoever sums up has to leave out the buffs that are off, as
// BuffMgr::SetAtts does.
Ptr<const Config::AttributeMap> Buff::Atts() const
{
    HOTFIX(Atts);
    if (is(BuffType::Att))
        return config->GetBuffParam<Config::AttributeMap>();
    if (!is(BuffType::TimeAtt) && !is(BuffType::SceneStartTime))
        return nullptr;
    auto param = config->GetBuffParam<Config::TimeAttParam>();
    if (!param)
        Log::Error("buff config error:{0}", config->id);
    return param ? &param->att : nullptr;
}

void Buff::Enable()
{
    HOTFIX(Enable);
    available = true;
    // The last condition keeps a second Enable, as when windows overlap, from adding the effect
    // twice. The buff counts as on even where no effect is shown.
    if (!config || config->buffTarget != Config::BuffTarget::Self || config->effect <= 0 || effect)
        return;
    if (auto row = Config::EffectConfigLO::Get(config->effect))
        effect = Config::EffectConfigLO::Add(row, owner, config);
}

void Buff::Disable()
{
    HOTFIX(Disable);
    available = false;
    if (effect)
        effect->Close();
    // Must be empty again, or the next Enable would take the closed effect for a present one and
    // add none.
    effect = nullptr;
}

void Buff::End()
{
    HOTFIX(End);
    isUsedUp = true;
    Disable();
    // Drops pending openings too, which would otherwise switch an ended buff on again.
    if (timer)
        timer->Release();
}

void Buff::Begin()
{
    HOTFIX(Begin);
    isUsedUp = false;
    // A timed kind without its parameter, which is logged, stays off.
    auto with = [this]<class T>(void (Buff::*begin)(const T&)) {
        // T follows from the parameter type of the method passed in, so each case below names only
        // its method.
        if (auto param = config->GetBuffParam<T>())
            (this->*begin)(*param);
    };
    switch (config ? config->buffType : BuffType::Null) {
    case BuffType::WiDi:
    case BuffType::ShieldWiDi:
        return with(&Buff::beginWindows);
    case BuffType::TimeAtt:
    case BuffType::SceneStartTime:
        return with(&Buff::beginTimeAtt);
    case BuffType::AttCure:
        return with(&Buff::cure);
    case BuffType::TimeAttDamage:
        return with(&Buff::beginTimeAttDamage);
    case BuffType::PropertyDamage:
        return beginPropertyDamage();
    default:
        Enable();
    }
}

/// Windows may overlap: the last one decides when it is off again.
void Buff::openFor(float duration)
{
    Enable();
    // With a duration of 3 and an interval of 2, the window opened at 2 must last until 5, but the
    // closing left from the first would end it at 3. Release would not do here, since it would
    // also drop the repeats registered by beginWindows.
    Timer().Cancel(closing);
    closing = Timer().Register(duration, 1, &Buff::Disable, Ref(this));
}

/// On for a while now, and again at each interval.
void Buff::beginWindows(const Config::WiDiParam& param)
{
    Timer().Release();
    openFor(param.duration);
    if (param.count > 1)
        Timer().Register(param.interval, param.count, &Buff::openFor, Ref(this), param.duration);
}

void Buff::beginTimeAtt(const Config::TimeAttParam& param)
{
    // A renewal counts from now: with a duration of 5, a buff begun again after 3 goes off at 8,
    // not at 5.
    Timer().Release();
    Enable();
    // Has to follow Enable, because the sum takes in only buffs that are on; for the same reason
    // it follows Disable in the timer below.
    owner->buffMgr->UpdateBuffAtt();
    Timer().Register(param.duration, 1, [self = Ref(this)] {
        self->Disable();
        self->owner->buffMgr->UpdateBuffAtt();
    });
}

// Weighs attributes by coefficients: values of 200 and 50 with coefficients of 0.5 and 2 give 100
// + 100 = 200.
static double sum(const AttSet& set, const Config::AttributeMap& coefficients)
{
    double total = 0;
    for (auto& [name, coefficient] : coefficients)
        total += set.Item(name) * coefficient;
    return total;
}

// Heals once, by the owner's own attributes, and is off again before it returns; the duration in
// the parameter is not read.
void Buff::cure(const Config::TimeAttParam& param)
{
    Enable();
    AttHelp::SetCureHPAdd(*owner->attSet, sum(*owner->attSet, param.att));
    Disable();
}

/// On for good, or for the last second before each next interval.
void Buff::beginPropertyDamage()
{
    auto param = config->GetBuffParam<Config::PropertyDamageParam>();
    if (!param)
        return Log::Error("BeginPropertyDamage param ");
    if (param->interval <= 0)
        return Enable();
    Timer().Release();
    // The first window opens when the first interval has passed: with an interval of 5 the buff is
    // on from 5 to 6, then from 10 to 11.
    Timer().Register(param->interval, Timer().forever, &Buff::openFor, Ref(this), 1.0f);
}

/// Renewed while it is on, it hurts for longer, but not later: else whoever is hit all the time
/// would never feel it.
void Buff::beginTimeAttDamage(const Config::TimeAttDamageParam& param)
{
    // Has to be read before `count` is overwritten by the next line.
    bool isRenewed = available && count > 0;
    // Halves go to the even neighbour, so 2.5 becomes 2.
    count = saturate<int32_t>(roundEven(param.count));
    // Leaves the running timer alone: with an interval of 2, a renewal at 1 refills the count, yet
    // the next damage still comes at 2.
    if (isRenewed)
        return;
    Timer().Release();
    Enable();
    // The parameter is captured by reference and so must outlive the timer; a caller may not pass
    // a local copy.
    Timer().Register(param.interval, Timer().forever,
                     [self = Ref(this), &param] { self->damageOwner(param); });
}

/// By the hero's attributes, whoever carries the buff.
void Buff::damageOwner(const Config::TimeAttDamageParam& param)
{
    // From a count of 3 the ticks leave 2, 1 and 0; the third stops the timer and switches the
    // buff off.
    if (--count <= 0)
        Timer().Release();
    if (count == 0)
        Disable();
    // Comes after the bookkeeping and regardless of it, so the last tick still hurts although the
    // buff is already off.
    AttHelp::SetDamageValue(owner, sum(*LocalPlayer::instance->attSet, param.att),
                            param.damageType);
}

void Buff::OnKillMonster(Ptr<Monster> monster)
{
    HOTFIX(OnKillMonster, monster);
    // Rates are percentages, rolled against 100.
    auto hits = [](float percent) { return AttHelp::RandomValue(saturate<int32_t>(percent), 100); };
    switch (config ? config->buffType : BuffType::Null) {
    case BuffType::DeathOutbreak:
        if (auto param = config->GetBuffParam<Config::DeathOutbreakParam>();
            param && hits(param->effectRate))
            BindSimpleEffect::Add(owner, {.center = monster->position(),
                                          .resPath = param->effect,
                                          .raduis = param->range,
                                          .damageDely = 0.2f,
                                          .duration = param->effectDuration,
                                          .damageRate = param->damageRate});
        break;
    // Unlike the kinds with an effectRate, this one rolls no chance here.
    case BuffType::Frozen:
        if (auto param = config->GetBuffParam<Config::FrozenParam>())
            BattleMgr::instance->FrozenEnemy(owner, monster->position(), param->range, param->time,
                                             param->effect);
        break;
    case BuffType::DeathBullet:
        if (auto param = config->GetBuffParam<Config::DeathBulletParam>();
            param && hits(param->effectRate))
            owner->skillMgr->Fire(param->skillId, monster->position());
        break;
    case BuffType::Bloodthirsty:
        if (auto param = config->GetBuffParam<Config::BloodthirstyParam>())
            AttHelp::AddBloodThirsty(owner, monster, *param);
        break;
    // One roll decides for the whole list: either each of the monsters is called or none.
    case BuffType::ConjureMonster:
        if (auto param = config->GetBuffParam<Config::ConjureMonsterParam>();
            param && hits(param->effectRate))
            conjure(monster, *param);
        break;
    default:
        break;
    }
}

void Buff::conjure(Ptr<Monster> monster, const Config::ConjureMonsterParam& param)
{
    for (int32_t id : param.monsterIds) {
        // Each monster gets its own offset within a square: a range of 2 allows -2 to 2 on both
        // axes, so a corner lies about 2.8 away.
        float x = chance::between(-param.range, param.range);
        float y = chance::between(-param.range, param.range);
        BattleMgr::instance->logic()->CreateFirendly(id, owner, monster->position() + Vector2{x, y},
                                                     param.time, param.attRate);
    }
}

} // namespace TQ
