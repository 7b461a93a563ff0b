/*
 * Turns tables of named values into the figures of an AttSet, and handles heals, MP and
 * experience. UpdateAtt starts again from the base and lays the additions on it through Set, so a
 * withdrawn bonus leaves no trace in the computed values. Heals end in setCurrentHp, which also
 * watches over death.
 */
#include "battle/skills/att_help.h"

#include "battle/actors/monster.h"
#include "config/records/combat/monster.h"
#include "engine/math.h"
#include "engine/numbers.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

/// The attributes and what changes them, damage apart.
namespace TQ {
namespace {

/// The rates that multiply something else than the attribute before "_RATE".
constexpr std::pair<std::string_view, std::string_view> specialNameAtt[] = {
    {"HP_RATE", "HP_MAX"}, {"MOVE_RATE", "MOVE_SPEED"}};

} // namespace

void AttHelp::Add(AttributeMap& x, const AttributeMap& y)
{
    HOTFIX_STATIC(Add, x, y);
    // A name that `x` lacks starts at 0 and so takes the value from `y`.
    for (auto& [name, value] : y)
        x[name] += value;
}

void AttHelp::UpdateAtt(AttSet& set, bool caculateHp)
{
    HOTFIX_STATIC(UpdateAtt, set, caculateHp);
    // Must be read before applyBase overwrites HP_MAX, or Set could not tell how far the maximum
    // moved.
    double pre_hpmax = set.HP_MAX;
    set.applyBase(true);
    Set(set, set.additionValues, pre_hpmax, true, caculateHp);
}

void AttHelp::Set(AttSet& set, const AttributeMap& table, double pre_hpmax, bool notify,
                  bool caculateHp)
{
    HOTFIX_STATIC(Set, set, table, pre_hpmax, notify, caculateHp);
    // A rate multiplies what the tables up to its own have built.
    auto multiply = [&](std::string_view target, float rate) {
        if (auto value = set.find(target))
            SetAttValue(set, target, *value * (1 + rate), notify);
    };
    // Sums go first and rates second, so the order of names within a table does not matter. A base
    // of ATTACK 100 and ATTACK_RATE 0.1 makes 110; additions of 20 and 0.5 then make (110 + 20) *
    // 1.5 = 195.
    for (auto& [name, value] : table) {
        auto present = set.find(name);
        // A name that the set lacks takes the silent path, which logs it and stores nothing.
        SetAttValue(set, name, present ? *present + value : 0, notify && present);
    }
    // ATTACK_RATE is cut to ATTACK; a rate whose stem is no attribute is passed over.
    for (auto& [name, value] : table)
        if (name.ends_with("_RATE"))
            multiply(std::string_view(name).substr(0, name.size() - 5), value);
    for (auto& [rate, target] : specialNameAtt)
        if (auto value = table.find(rate); value != table.end())
            multiply(target, value->second);
    // Current HP moves by as much as the maximum: 40 of 100 becomes 90 of 150. The floor of 1
    // keeps a falling maximum from killing.
    if (caculateHp && set.HP_MAX != pre_hpmax)
        set.setCurrentHp(
            std::min(std::max(set.HP_MAX - pre_hpmax + set.CURRENT_HP, 1.0), set.HP_MAX));
}

void AttHelp::SetAttValue(AttSet& set, std::string_view name, double value, bool notify)
{
    HOTFIX_STATIC(SetAttValue, set, name, value, notify);
    if (notify)
        set.SetItem(name, value);
    else
        set.SetAttValue(name, value);
}

bool AttHelp::IsBaseAtt(std::string_view name)
{
    HOTFIX_STATIC(IsBaseAtt, name);
    // These three are carried over by applyBase and must not enter the base.
    return name != "CURRENT_HP" && name != "CURRENT_HP_ADD" && name != "CURRENT_MP";
}

bool AttHelp::IsReduceType(std::string_view name)
{
    HOTFIX_STATIC(IsReduceType, name);
    return name == "UNHARM_RATE";
}

double AttHelp::AddHp(const AttSet& set, double value)
{
    HOTFIX_STATIC(AddHp, set, value);
    // CURE_ADD is raised by the rate too: 100 with CURE_ADD 10 and CURE_RATE 0.2 heals 132.
    return (set.CURE_ADD + value) * (1 + set.CURE_RATE);
}

void AttHelp::SetCureHPAdd(AttSet& set, double value)
{
    HOTFIX_STATIC(SetCureHPAdd, set, value);
    double healed = std::min(set.CURRENT_HP + AddHp(set, value), set.HP_MAX);
    set.setCurrentHp(std::max(set.CURRENT_HP, healed)); // a kill may have given it more than that
}

void AttHelp::SetHPAdd(AttSet& set, const AttributeMap& table)
{
    HOTFIX_STATIC(SetHPAdd, set, table);
    // Looks in the given table, not in the set, so only what was just added heals.
    if (auto rate = table.find("CURE_HPRATE"); rate != table.end())
        SetCureHPAdd(set, set.HP_MAX * rate->second);
}

void AttHelp::AddBloodThirsty(Ptr<IObject> owner, Ptr<Monster> monster,
                              const Config::BloodthirstyParam& param)
{
    HOTFIX_STATIC(AddBloodThirsty, owner, monster, param);
    // effectRate is already on the scale of 100, unlike the fractions that go through percent.
    if (RandomValue(saturate<int32_t>(param.effectRate), 100) && !monster->config->isBoss)
        owner->attSet->setCurrentHp(owner->attSet->CURRENT_HP +
                                    monster->attSet->HP_MAX * param.hpRate);
}

void AttHelp::AddMP(Ptr<IObject> owner, Ptr<Monster> monster)
{
    HOTFIX_STATIC(AddMP, owner, monster);
    auto& set = *owner->attSet;
    set.SetItem("CURRENT_MP", std::min(set.CURRENT_MP + monster->config->mpReward, set.MP_MAX));
}

void AttHelp::CostMP(Ptr<IObject> owner, double value)
{
    HOTFIX_STATIC(CostMP, owner, value);
    // A cost above the MP at hand leaves 0 and is not reported.
    owner->attSet->SetItem("CURRENT_MP", std::max(owner->attSet->CURRENT_MP - value, 0.0));
}

int32_t AttHelp::AddExp(const AttSet& set, int32_t value)
{
    HOTFIX_STATIC(AddExp, set, value);
    return saturate<int32_t>((1 + set.EXP_RATE) * value);
}

int32_t AttHelp::GetStartSkillCount(const AttSet& set)
{
    HOTFIX_STATIC(GetStartSkillCount, set);
    return saturate<int32_t>(std::nearbyint(set.START_PASSIVE));
}

bool AttHelp::RandomValue(int32_t value, int32_t total)
{
    HOTFIX_STATIC(RandomValue, value, total);
    // The draw starts at 1, so 0 never succeeds and 100 of 100 always does.
    return chance::between(1, total + 1) <= value;
}

} // namespace TQ
