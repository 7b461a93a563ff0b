/*
 * Works out what hits, contacts, traps and buffs take from a target. Damage passes on buffs first,
 * then either takes the plain path or draws kill, crit, evasion and block and feeds
 * CaculateFlyDamage into CaculateFlyFinalDamage; like BuffDamage it only fills a DamageResult.
 * OnColliderDamage and OnTrapDamage subtract the HP themselves and show the hurt. The hero's
 * temporary shield links hits and contacts: both look for it before they hurt him and ask for it
 * afterwards.
 */
#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/battle_mgr.h"
#include "battle/projectiles/fly.h"
#include "battle/projectiles/trap_base.h"
#include "battle/scene/scene_logic.h"
#include "battle/skills/att_help.h"
#include "battle/skills/buff_mgr.h"
#include "battle/skills/skill_base.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "modules/equip/equip_module.h"

/// The damage formulas. What is given as single precision in them decides the last digits.
namespace TQ {

using Battle::DamageResult;
using Battle::PropertyDamageType;
using Config::BuffTarget;
using Config::BuffType;

namespace {

bool isHero(Ptr<const IObject> obj)
{
    return obj == LocalPlayer::instance.get();
}

/// The part of its HP that the actor has lost; 0 for one that has none.
double lostPart(const AttSet& set)
{
    // With 25 HP left of 100 this gives 0.75.
    return set.HP_MAX > 0 ? 1 - set.CURRENT_HP / set.HP_MAX : 0;
}

/// In single precision, as the factors of projectiles are.
float power(float base, float exponent)
{
    return float(std::pow(double(base), double(exponent)));
}

int32_t percent(double chance)
{
    // Brings a fraction to the scale of RandomValue: 0.25 becomes 25 of 100.
    return saturate<int32_t>(chance * 100);
}

/// At least a tenth gets through, and never more than the target has left.
double limited(double raw, double reduced, const AttSet& target)
{
    // A raw hit of 100 that reductions bring down to -20 still does 10, but a target with 6 HP
    // loses 6: the HP limit is applied last, so it cuts the guaranteed tenth too.
    return std::min(std::max(0.1 * raw, reduced), target.CURRENT_HP);
}

bool isProtected(Ptr<IObject> target)
{
    bool isOn = false;
    // Having a WiDi buff is not enough, it must also be available; that is why AddTempWiDiBuff
    // begins a spent one again.
    target->buffMgr->ForEach(
        [&](Ptr<IBuff> buff) { isOn |= buff->is(BuffType::WiDi) && buff->available; });
    return isOn;
}

void showHurt(Ptr<IObject> target, const DamageResult& result)
{
    float x = chance::between(-1.0f, 1.0f), y = chance::between(2.0f, 3.0f);
    BattleMgr::instance->FireHurl(target, {x, y}, result);
}

} // namespace

void AttHelp::Damage(Ptr<const SkillBase> skill, Ptr<IObject> fire, Ptr<IObject> target,
                     Ptr<Battle::IHit> hitter, DamageResult& result)
{
    HOTFIX_STATIC(Damage, skill, fire, target, hitter, result);
    // Buffs are passed on before the early returns below, so even a protected hero, or a target
    // hit without a skill, receives them.
    fire->buffMgr->ForEach([&](Ptr<IBuff> buff) {
        if (buff->config && buff->target == BuffTarget::Target)
            target->buffMgr->AddDeBuff(buff->buffid());
    });
    if (NeedAttachPropertyDamage(fire, skill))
        fire->buffMgr->AttachPropertyBuff(target);

    // Cleared before the early returns, so that a hit without effect reports 0 and no flags
    // instead of what the caller's object held before.
    result = {};
    auto logic = BattleMgr::instance->logic();
    if (isHero(target) && (!logic || logic->allMonsterDeath || isProtected(target)))
        return;
    if (!skill)
        return;
    // The plain path draws nothing: such skills cannot kill outright, crit, be evaded or be
    // blocked.
    if (skill->config->damgetype != 0) {
        result.damage_value = CaculateNormalFinalDamage(CaculateNormalDamage(skill, fire), target);
    } else {
        auto &own = *fire->attSet, &hit = *target->attSet;
        SetRandomValues(own.KILL_RATE, own.CRIT_RATE, CalculateEvaRate(hit), hit.BLOCK_RATE,
                        result);
        // An outright kill takes exactly the HP that is left and bypasses evasion, block and
        // reductions, even if their flags were drawn as well.
        result.damage_value =
            result.fire_KILL ? hit.CURRENT_HP
                             : CaculateFlyFinalDamage(
                                   CaculateFlyDamage(skill, fire, hitter, result), target, result);
    }
    // An evaded hit has a value of 0 and so brings no shield.
    if (result.damage_value > 0)
        AddTempWiDiBuff(target);
}

void AttHelp::SetRandomValues(double kill, double crit, double eva, double block,
                              DamageResult& result)
{
    HOTFIX_STATIC(SetRandomValues, kill, crit, eva, block, result);
    result.fire_KILL = RandomValue(percent(kill), 100);
    result.fire_CRIT = RandomValue(percent(crit), 100);
    result.target_EVA = RandomValue(percent(eva), 100);
    // Block is drawn only after evasion has failed, so a result never carries both.
    result.target_BLOCK = !result.target_EVA && RandomValue(percent(block), 100);
}

double AttHelp::CalculateAttack(const AttSet& set)
{
    HOTFIX_STATIC(CalculateAttack, set);
    // The bonus is full only near death. ATTACK 100 with ATTACK_LIFE 0.5 and half the HP lost
    // gives 100 + 100 * 0.5 * 0.6 * 0.5 = 115.
    return set.ATTACK + set.ATTACK * set.ATTACK_LIFE * 0.6 * lostPart(set);
}

double AttHelp::CalculateEvaRate(const AttSet& set)
{
    HOTFIX_STATIC(CalculateEvaRate, set);
    // EVA_RATE 0.05 with EVA_LIFE 0.5 and half the HP lost gives 0.05 + 0.05 = 0.1.
    return set.EVA_RATE + set.EVA_LIFE * 0.2 * lostPart(set);
}

double AttHelp::CaculateFlyDamage(Ptr<const SkillBase> skill, Ptr<IObject> fire,
                                  Ptr<Battle::IHit> hitter, const DamageResult& result)
{
    HOTFIX_STATIC(CaculateFlyDamage, skill, fire, hitter, result);
    auto& set = *fire->attSet;
    // Stays 1 for a hitter that is not a Fly.
    float volley = 1;
    if (auto fly = cast<Battle::Fly>(hitter))
        volley = GetBallistictDamage(fly->ballistictType, fire) * GetExplodeDamage(fire, fly);
    double property = NeedAttachPropertyDamage(fire, skill) ? 1 + GetAllPropertyDamageAdd(fire) : 1;
    double crit = result.fire_CRIT ? 1 + set.CRIT_VALUE : 1;
    double attack = CalculateAttack(set) * skill->config->damge;
    // The weapon's bonus and fixDamage are added after the factors, so neither a crit nor a large
    // volley changes them. ATTACK 100, damge 1.5, CRIT_VALUE 0.5 on a crit, weapon 10 and
    // fixDamage 5 give 1.5 * 150 + 15 = 240 when the other factors are 1. Regrouping the product
    // may change its last digits.
    return crit * (property * (volley * attack)) + GetWeaponAdd(set) + skill->config->fixDamage;
}

double AttHelp::CaculateFlyFinalDamage(double damage, Ptr<IObject> target,
                                       const DamageResult& result)
{
    HOTFIX_STATIC(CaculateFlyFinalDamage, damage, target, result);
    // Must come before limited, which would let a tenth of the damage through.
    if (result.target_EVA)
        return 0;
    auto& set = *target->attSet;
    // Flat reductions come before the rate: 100 less 10 and 10, at UNHARM_RATE 0.25, leaves 60,
    // and a block makes that 48.
    double reduced = (damage - set.BULLET_REDUCE - set.ALL_REDUCE) * (1 - set.UNHARM_RATE);
    return limited(damage, result.target_BLOCK ? reduced * 0.8 : reduced, set);
}

double AttHelp::CaculateNormalDamage(Ptr<const SkillBase> skill, Ptr<IObject> fire)
{
    HOTFIX_STATIC(CaculateNormalDamage, skill, fire);
    // Uses the bare ATTACK; the bonus for lost HP, the volley factors and the weapon play no part
    // here.
    return fire->attSet->ATTACK * skill->config->damge;
}

double AttHelp::CaculateNormalFinalDamage(double damage, Ptr<IObject> target)
{
    HOTFIX_STATIC(CaculateNormalFinalDamage, damage, target);
    auto& set = *target->attSet;
    // Of the flat reductions only CRASH_REDUCE counts on this path; ALL_REDUCE does not.
    return limited(damage, (damage - set.CRASH_REDUCE) * (1 - set.UNHARM_RATE), set);
}

/// Each of the forward projectiles of a larger volley does less.
float AttHelp::GetBallistictDamage(int32_t ballistictType, Ptr<IObject> fire)
{
    HOTFIX_STATIC(GetBallistictDamage, ballistictType, fire);
    if (ballistictType != 0)
        return 1;
    auto& set = *fire->attSet;
    // One extra forward projectile and one repeat leave each with 0.9 * 0.7 = 0.63 of the damage;
    // with neither the factor is 1.
    return power(0.9f, float(set.TRAJE_FACE)) * power(0.7f, float(set.BULLET_NUM));
}

float AttHelp::GetExplodeDamage(Ptr<IObject> fire, Ptr<const Battle::Fly> fly)
{
    HOTFIX_STATIC(GetExplodeDamage, fire, fly);
    if (!fly->explode || fire->buffMgr->GetExplodeBuff() != 2)
        return 1;
    // Falls with each level of explosion: depth 0 keeps all, depth 2 keeps 0.49.
    return power(0.7f, float(fly->explode->currentDepth));
}

bool AttHelp::NeedAttachPropertyDamage(Ptr<const IObject> fire, Ptr<const SkillBase> skill)
{
    HOTFIX_STATIC(NeedAttachPropertyDamage, fire, skill);
    // The skill is tested first because Damage asks this before it turns a null skill away.
    return skill && isHero(fire) && skill->config->type == Config::SkillCategory::Normal;
}

double AttHelp::GetAllPropertyDamageAdd(Ptr<IObject> fire)
{
    HOTFIX_STATIC(GetAllPropertyDamageAdd, fire);
    double total = 0;
    // The bonus is added once per buff, so two listed buffs of one damage type count it twice.
    for (auto buff : fire->buffMgr->GetPropertyDamageBuffs())
        if (auto param = buff->config->GetBuffParam<Config::PropertyDamageParam>();
            param && param->appendEffect > 0)
            total += GetPropertyAdd(*fire->attSet, param->damageType);
    return total;
}

double AttHelp::GetPropertyAdd(const AttSet& set, PropertyDamageType type)
{
    HOTFIX_STATIC(GetPropertyAdd, set, type);
    switch (type) {
    case PropertyDamageType::PEST:
        return set.PEST_ADD;
    case PropertyDamageType::ICE:
        return set.ICE_ADD;
    case PropertyDamageType::FIRE:
        return set.FIRE_ADD;
    case PropertyDamageType::IMPACT:
        return set.IMPACT_ADD;
    default:
        return 0;
    }
}

std::string AttHelp::GetPropertyDamageColor(PropertyDamageType type)
{
    HOTFIX_STATIC(GetPropertyDamageColor, type);
    constexpr const char* colors[] = {"", "#B23AEE", "#8DEEEE", "#FF6A6A", "#EEEE00"};
    // The cast turns a negative type into a huge index, so it also falls outside the table and
    // yields the empty string.
    return size_t(type) < std::size(colors) ? colors[size_t(type)] : "";
}

/// The hero's weapon counts, whoever fires.
double AttHelp::GetWeaponAdd(const AttSet& set)
{
    HOTFIX_STATIC(GetWeaponAdd, set);
    auto weapon = EquipModule::instance->HasEquipOnPart(NetProto::PartType::ARMS);
    // Without a weapon in the ARMS slot the type counts as 0 and adds nothing.
    switch (weapon ? weapon->equipConfigLO->subType : 0) {
    case 1:
        return set.SHOTGUN_ADD;
    case 2:
        return set.TWOGUN_ADD;
    case 3:
        return set.RPG_ADD;
    case 4:
        return set.CROSSBOW_ADD;
    default:
        return 0;
    }
}

void AttHelp::BuffDamage(Ptr<IObject> fire, Ptr<IObject> target, PropertyDamageType type,
                         float rate, DamageResult& result)
{
    HOTFIX_STATIC(BuffDamage, fire, target, type, rate, result);
    auto& set = *fire->attSet;
    result = {.damageType = type};
    // No reduction, shield or minimum applies, only the HP that is left. ATTACK 100, rate 0.2 and
    // a bonus of 0.5 give 30.
    result.damage_value =
        std::min((1 + GetPropertyAdd(set, type)) * (set.ATTACK * rate), target->attSet->CURRENT_HP);
}

void AttHelp::OnColliderDamage(Ptr<Monster> monster)
{
    HOTFIX_STATIC(OnColliderDamage, monster);
    auto& hero = *LocalPlayer::instance;
    DamageResult result;
    // Under the shield the value stays 0, yet the steps below still run and show that 0.
    if (!isProtected(&hero))
        result.damage_value = CaculateNormalFinalDamage(monster->attSet->ATTACK * 0.8, &hero);
    if (result.damage_value > 0)
        AddTempWiDiBuff(&hero);
    // Goes through setCurrentHp, since a direct write to the field would neither tell listeners
    // nor lead to death.
    hero.attSet->setCurrentHp(hero.attSet->CURRENT_HP - result.damage_value);
    showHurt(&hero, result);
}

/// As strong as the map's own attack; only chapters have traps that hurt.
void AttHelp::OnTrapDamage(Ptr<TrapBase> trap)
{
    HOTFIX_STATIC(OnTrapDamage, trap);
    auto& hero = *LocalPlayer::instance;
    double damage = 0;
    // Without a chapter map, or without an ATTACK entry in it, the damage stays 0 and is still
    // reported.
    if (auto map = BattleMgr::instance->chapterMap())
        if (auto attack = map->baseAtts.find("ATTACK"); attack != map->baseAtts.end())
            damage = CaculateNormalFinalDamage(attack->second * trap->DamageRate(), &hero);
    SetDamageValue(&hero, damage, PropertyDamageType::NULL_);
}

void AttHelp::SetDamageValue(Ptr<IObject> target, double damage, PropertyDamageType type)
{
    HOTFIX_STATIC(SetDamageValue, target, damage, type);
    auto& set = *target->attSet;
    // Capped before the subtraction, so that the figure shown is what the target really loses.
    DamageResult result{.damage_value = std::min(set.CURRENT_HP, damage), .damageType = type};
    set.setCurrentHp(set.CURRENT_HP - result.damage_value);
    showHurt(target, result);
}

void AttHelp::AddTempWiDiBuff(Ptr<IObject> target)
{
    HOTFIX_STATIC(AddTempWiDiBuff, target);
    if (!isHero(target))
        return;
    Ptr<IBuff> shield = nullptr;
    // A missing shield is added and a spent one restarted; one still running is left alone, so
    // further calls do not prolong it.
    if (!target->buffMgr->HasBuff(TempWidiBuff, shield))
        target->buffMgr->AddBuff(TempWidiBuff, false);
    else if (!shield->available)
        shield->Begin();
}

} // namespace TQ
