/*
 * Ties names of buttons to functions that act on the item or the piece of equipment in the tips:
 * they send a request through a module or open a further panel, and close the tips.
 * addThingButtons registers them once; with() unwraps the untyped argument, so that each function
 * gets a non-null thing of its own family.
 */
#include "modules/icon/thing_buttons.h"

#include "config/lang.h"
#include "config/needs.h"
#include "modules/equip/equip_module.h"
#include "modules/icon/item_data.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"
#include "modules/reply.h"
#include "modules/skill/skill_module.h"

namespace TQ {
namespace {

using Config::ExeUnit;
using ItemPtr = Shared<ItemData>;

void closeTips()
{
    needs::hidePanel("ItemTipsPanel", true);
}

void open(std::string_view panel, const Any& data)
{
    needs::showPanel(panel, {data}, true);
}

void useMany(const ItemPtr& item)
{
    closeTips();
    open("ItemBatchUsePanel", item);
}

void useItem(const ItemPtr& item)
{
    // A stack of 2 or more goes to the batch panel; a single one is sent at once by the id of its
    // stack, and the tips close when onDone runs.
    if (item->amount > 1)
        useMany(item);
    else
        ItemModule::instance->SendUseSingleItem(item->Vo ? item->Vo->id : 0, closeTips);
}

void useItemAsBox(const ItemPtr& item)
{
    closeTips();
    open("ItemBoxBatchUsePanel", item);
}

void useSkillBox(const ItemPtr& item)
{
    // Several go through the batch panel. With one, a code that no skill belongs to does nothing
    // and the tips stay open.
    if (item->amount > 1)
        useMany(item);
    else if (auto skill = SkillModule::instance->GetSkillConfigLO(item->code))
        SkillModule::instance->SendLearnSkill(skill->id, true, closeTips);
}

void forgeEquip(const EquipPtr& equip)
{
    open("EquipOperatePanel", UI::EquipOperateData{UI::EquipOperateType::Upgrade, equip});
}

void wearEquip(const EquipPtr& equip)
{
    // A level equal to equipLv is enough: with equipLv 30, 29 gets the toast and 30 sends the
    // request.
    if (PlayerModule::instance->GetLevel() < equip->equipConfigLO->equipLv)
        needs::toast(Lang::To("角色等级不足装备穿戴等级"));
    else
        EquipModule::instance->SendWearEquip(equip);
    closeTips();
}

void takeOffEquip(const EquipPtr& equip)
{
    EquipModule::instance->SendTakeOffEquip(equip);
    closeTips();
}

void openSingleResloveUI(const EquipPtr& equip)
{
    // Returns before closeTips, so the tips of a locked piece stay.
    if (equip->IsLocked())
        return needs::toast(Lang::To("锁定的装备无法被分解"));
    open("SingleReslovePanel", equip);
    closeTips();
}

/// A button for things of one family; on others it does nothing.
template <class T>
ExeUnit::Action with(void (*run)(const Shared<T>& thing))
{
    return [run](const ExeUnit&, const Any& data) {
        if (!data.isNone() && !data.as<IIconData>())
            throw BadValue(filled("{0} is no icon data", data.type().name));
        if (auto thing = recordOf<T>(data))
            run(thing);
    };
}

} // namespace
} // namespace TQ

void addThingButtons()
{
    using namespace TQ;
    static bool isDone = false;
    if (std::exchange(isDone, true)) // by an earlier client of a test
        return;
    ExeUnit::AddCustomFunc("useItem", with(useItem));
    ExeUnit::AddCustomFunc("useItemAsBox", with(useItemAsBox));
    ExeUnit::AddCustomFunc("useSkillBox", with(useSkillBox));
    // with() skips forgeEquip for an item, so closing the tips has to happen out here.
    ExeUnit::AddCustomFunc("forgeEquip", [forge = with(forgeEquip)](auto& unit, auto& thing) {
        forge(unit, thing);
        if (!thing.isNone())
            closeTips(); // an item's, too
    });
    ExeUnit::AddCustomFunc("wearEquip", with(wearEquip));
    ExeUnit::AddCustomFunc("takeOffEquip", with(takeOffEquip));
    ExeUnit::AddCustomFunc("openSingleResloveUI", with(openSingleResloveUI));
}
