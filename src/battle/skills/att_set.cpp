/*
 * Keeps an actor's values in named fields, with a map for the remaining names, and rebuilds them
 * from a base table and a table of additions. Names are resolved by find; applyBase starts over
 * from the base, and AttHelp::UpdateAtt then lays the additions on top. Changes of HP belong in
 * setCurrentHp, which tells the listeners and starts death.
 */
#include "battle/skills/att_set.h"

#include "battle/actors/object_base.h"
#include "battle/actors/state_mgr.h"
#include "battle/skills/att_help.h"
#include "config/records/growth/attribute.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"

namespace TQ {
namespace {

using Place = double Attributes::*;

const OrderedMap<std::string_view, Place>& places()
{
    // Built once, on first use; member pointers let one map serve every AttSet.
    static const auto all = [] {
        OrderedMap<std::string_view, Place> all;
        Attributes::reflect([&](std::string_view name, Place place) { all.emplace(name, place); });
        return all;
    }();
    return all;
}

} // namespace

AttSet::AttSet(Ptr<IObject> owner)
{
    Config::AttributeMap zeros;
    for (auto& [name, row] : Config::AttributeConfigLO::GetAll())
        zeros.emplace(name, 0);
    InitBaseAtt(std::move(zeros), false);
    this->owner = owner; // from here on it hears of changes
    HOTFIX_CTOR(owner);
}

double* AttSet::find(std::string_view name)
{
    if (auto known = places().find(name); known != places().end())
        return &(this->*known->second);
    if (auto other = others.find(name); other != others.end())
        return &other.value();
    // A configured row without a value yet is created at 0, so even the const Item and hasAtt may
    // add an entry to `others`.
    return Config::AttributeConfigLO::Has(name) ? &others[std::string(name)] : nullptr;
}

double AttSet::Item(std::string_view name) const
{
    HOTFIX(Item, name);
    auto value = const_cast<AttSet*>(this)->find(name);
    return value ? *value : 0;
}

void AttSet::SetItem(std::string_view name, double value)
{
    HOTFIX(SetItem, name, value);
    auto place = find(name);
    (place ? *place : others[std::string(name)]) = value;
    // Fired after the value is stored, so a listener that reads the set sees the new one.
    if (owner)
        owner->eventSet.fireAttEvent(name, value);
}

void AttSet::SetAttValue(std::string_view name, double value)
{
    HOTFIX(SetAttValue, name, value);
    if (auto place = find(name))
        *place = value;
    else
        Log::Error("att:{0} not find!", name);
}

bool AttSet::hasAtt(std::string_view name) const
{
    HOTFIX(hasAtt, name);
    return const_cast<AttSet*>(this)->find(name);
}

void AttSet::setCurrentHp(double hp)
{
    HOTFIX(setCurrentHp, hp);
    // While the owner is in the Death state HP is held at 0, so a late heal cannot bring it back.
    bool isDead = owner && owner->isIn(StateType::Death); // a revival ends that first
    hp = isDead ? 0 : std::max(hp, 0.0);
    // The rise is written before CURRENT_HP is replaced: going from 40 to 55 reports 15.
    if (hp > CURRENT_HP)
        SetItem("CURRENT_HP_ADD", hp - CURRENT_HP);
    SetItem("CURRENT_HP", hp);
    // Testing isDead keeps a further hit from entering Death a second time.
    if (hp == 0 && !isDead && owner && owner->stateMgr)
        owner->stateMgr->Enter(StateType::Death);
}

void AttSet::InitBaseAtt(Config::AttributeMap table, bool notify)
{
    HOTFIX(InitBaseAtt, table, notify);
    baseValues = std::move(table);
    applyBase(notify);
}

void AttSet::applyBase(bool notify)
{
    // Fields start from their defaults, since sums and rates would otherwise pile up with each
    // recomputation; the three current values are copied across.
    Attributes fresh;
    fresh.CURRENT_HP = CURRENT_HP;
    fresh.CURRENT_MP = CURRENT_MP;
    fresh.CURRENT_HP_ADD = CURRENT_HP_ADD;
    static_cast<Attributes&>(*this) = fresh;
    for (auto at = others.begin(); at != others.end(); ++at)
        if (Config::AttributeConfigLO::Has(at->first)) // what was added by hand stays
            at.value() = 0;
    // Set on each rebuild, as the base may have been replaced by a table with another value or
    // none.
    baseValues["BULLET_SPEED"] = 1;
    AttHelp::Set(*this, baseValues, 0, notify, false);
}

void AttSet::InitAtt(std::string_view name, double value, bool updateAtt)
{
    HOTFIX(InitAtt, name, value, updateAtt);
    // Current values are written directly and never reach the base; an unknown name ends in the
    // log.
    if (!hasAtt(name) || !AttHelp::IsBaseAtt(name))
        return SetAttValue(name, value);
    baseValues[std::string(name)] = float(value);
    if (updateAtt)
        AttHelp::UpdateAtt(*this, false);
}

void AttSet::SetAdditionAtt(const Config::AttributeMap& table, bool caculateHp)
{
    HOTFIX(SetAdditionAtt, table, caculateHp);
    // Adds to earlier additions, so a bonus is taken back by adding its negative or by
    // ResetAdditionAtt.
    AttHelp::Add(additionValues, table);
    AttHelp::UpdateAtt(*this, caculateHp);
    // Comes after the update, so that the heal is a share of the new HP_MAX.
    if (caculateHp)
        AttHelp::SetHPAdd(*this, table);
}

void AttSet::ResetAdditionAtt(Config::AttributeMap table)
{
    HOTFIX(ResetAdditionAtt, table);
    additionValues = std::move(table);
    // Current HP is left as it is, even if HP_MAX changes.
    AttHelp::UpdateAtt(*this, false);
}

} // namespace TQ
