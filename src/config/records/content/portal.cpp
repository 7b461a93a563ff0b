#include "config/records/content/portal.h"

#include "config/lang.h"
#include "config/needs.h"
#include "config/text_fields.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {
namespace {

using needs::Belonging;
using TQ::UI::EquipOperateData;
using TQ::UI::EquipOperateType;

void closeTips()
{
    needs::hidePanel("ItemTipsPanel", true);
}

void open(std::string_view panel, const Any& data)
{
    needs::showPanel(panel, {data}, true);
}

void useItem(const Belonging& item, const Any& data)
{
    if (item.amount <= 1)
        return needs::useItem(item.id, closeTips);
    closeTips();
    open("ItemBatchUsePanel", data);
}

void useItemAsBox(const Belonging&, const Any& data)
{
    closeTips();
    open("ItemBoxBatchUsePanel", data);
}

void useSkillBox(const Belonging& item, const Any& data)
{
    if (item.amount <= 1)
        return needs::learnSkill(item.code, closeTips);
    closeTips();
    open("ItemBatchUsePanel", data);
}

void forgeEquip(const Belonging& equip, const Any& data)
{
    if (equip.family == Belonging::Equip)
        open("EquipOperatePanel", EquipOperateData{EquipOperateType::Upgrade, data});
    closeTips();
}

void wearEquip(const Belonging& equip, const Any& data)
{
    if (needs::player().value_or(needs::Player()).level < equip.equipLv)
        needs::toast(Lang::To("角色等级不足装备穿戴等级"));
    else
        needs::wearEquip(data);
    closeTips();
}

void takeOffEquip(const Belonging&, const Any& data)
{
    needs::takeOffEquip(data);
    closeTips();
}

void openSingleResloveUI(const Belonging& equip, const Any& data)
{
    if (equip.isLocked)
        return needs::toast(Lang::To("锁定的装备无法被分解"));
    open("SingleReslovePanel", data);
    closeTips();
}

/// An action for things of one family, or of any.
template <auto run, auto... family>
void withThing(const ExeUnit&, const Any& data)
{
    if (data.isNone())
        return;
    auto thing = needs::belonging(data);
    if (((thing.family == family) && ...))
        run(thing, data);
}

std::map<std::string, ExeUnit::Action, std::less<>>& CustomExeUnit()
{
    static std::map<std::string, ExeUnit::Action, std::less<>> actions = {
        {"useItem", withThing<useItem, Belonging::Item>},
        {"useItemAsBox", withThing<useItemAsBox, Belonging::Item>},
        {"useSkillBox", withThing<useSkillBox, Belonging::Item>},
        {"forgeEquip", withThing<forgeEquip>},
        {"wearEquip", withThing<wearEquip, Belonging::Equip>},
        {"takeOffEquip", withThing<takeOffEquip, Belonging::Equip>},
        {"openSingleResloveUI", withThing<openSingleResloveUI, Belonging::Equip>},
    };
    return actions;
}

} // namespace

void ExeUnit::Exe(const Any& param) const
{
    HOTFIX(Exe, param);
    if (!ui.empty())
        return open(ui, UIParam{this, param});
    auto action = CustomExeUnit().find(ct);
    if (action != CustomExeUnit().end())
        Log::Guard([&] { action->second(*this, param); });
}

void ExeUnit::AddCustomFunc(const std::string& name, Action action)
{
    HOTFIX_STATIC(AddCustomFunc, name, action);
    if (!CustomExeUnit().emplace(name, std::move(action)).second)
        throw std::invalid_argument("there is an action of that name: " + name);
}

int32_t ExeUnit::GetParam(int32_t byDefault, const Any& param)
{
    HOTFIX_STATIC(GetParam, byDefault, param);
    auto text = param.get<std::string>();
    return text ? parseNumber<int32_t>(*text).value_or(byDefault) : byDefault;
}

std::optional<ConfigTarget> ConfigTarget::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    std::optional<ConfigTarget> target;
    Log::Guard([&] { target = readFields<ConfigTarget, '_', 1>(text); });
    return target;
}

void ConfigTarget::Exe(std::string_view text)
{
    HOTFIX_STATIC(Exe, text);
    auto target = Init(text);
    auto portal = target ? PortalLO::Get(target->id) : nullptr;
    if (portal && portal->exeUnit)
        portal->exeUnit->Exe(target->param.empty() ? Any() : Any(target->param));
}

} // namespace Config

DESCRIBE(Config::PortalLO);
