/*
 * Shows the gem slots of a piece and the panel in which a gem for one slot is chosen. MosaicPage
 * gives each slot its own actions, bound to the piece and the slot's index: adding opens
 * GemSelectPanel with both, removing sends a request at once. The panel lists the gems that suit
 * the part, sends the chosen one for that slot and hides itself in the reply.
 */
#include "panels/equip/gem_inlay.h"

#include "engine/reflection/adapt.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/item/item_module.h"
#include "modules/means.h"

namespace TQ::UI {

/// Nothing without one.
static void showGem(const IconDataPtr& gem, const Ref<CommonIcon>& icon, const Ref<Text>& name,
                    const Ref<AttributeItem>& line)
{
    auto row = gem ? Config::GemConfigLO::Get(gem->code) : nullptr;
    // Guards the back() below, which must not be called on an empty property list.
    bool adds = row && !row->property.empty();
    setShown(icon, !!gem);
    setShown(name, !!gem);
    setShown(line, adds);
    icon->SetData(gem);
    name->setText(gem ? gem->GetName() : "");
    if (adds)
        line->SetDataWithAttrId(row->property.back().first, row->property.back().second);
}

void MosaicItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto slot = item.as<MosaicItem>();
    if (!slot)
        return;
    // An id of 0 becomes a null gem, which hides the gem's widgets in showGem and brings up the
    // add button and its hint instead.
    auto gem = slot->gemId ? std::make_shared<ItemData>(slot->gemId, 1) : nullptr;
    showGem(gem, gemIcon, nameTxt, attributeItem);
    setShown(addBtn, !gem);
    setShown(addTips, !gem);
    setShown(removeBtn, !!gem);
    onClick(addBtn, slot->onAddClick);
    onClick(removeBtn, slot->onRemoveClick);
}

void MosaicPage::Init()
{
    HOTFIX(Init);
    gemList->Init();
}

void MosaicPage::SetData(const EquipPtr& equip)
{
    HOTFIX(SetData, equip);
    std::vector<MosaicItem> slots;
    for (int32_t gem : Config::EquipCommon::GetGems(*equip)) {
        // Taken before the push, so the first slot gets 0. Empty slots get a row too, which keeps
        // the index equal to the slot's place in GetGems.
        auto index = int32_t(slots.size());
        slots.push_back({gem,
                         [=] {
                             showPanel("GemSelectPanel", GemSelectData{equip, index});
                         },
                         [=] { EquipModule::instance->SendDismountGem(equip, index, {}); }});
    }
    gemList->SetDatas(slots);
}

void GemSelectComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto gem = item.as<GemSelectItem>()) {
        showGem(gem->item, itemIcon, nameTxt, attributeItem);
        onClick(mosaicBtn, gem->onMosaicClick);
    }
}

void GemSelectPanel::OnInit()
{
    HOTFIX(OnInit);
    itemList->Init();
}

void GemSelectPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    onMeansChange(Event, [self = Ref(this)] { self->ShowGems(); });
    OnRefresh(args);
}

void GemSelectPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    // Arguments of another kind give a slot without a piece, and ShowGems then leaves the list as
    // it is.
    slot = fit<GemSelectData>(args).value_or(GemSelectData());
    ShowGems();
}

void GemSelectPanel::ShowGems()
{
    HOTFIX(ShowGems);
    if (!slot.equip)
        return;
    std::vector<GemSelectItem> gems;
    for (auto& gem : ItemModule::instance->GetGems(slot.equip->GetPartType())) {
        // Copies the slot and the gem's code, so the request names the slot for which the row was
        // built, whatever the member holds by the time of the click.
        auto inlay = [slot = slot, gemId = gem->code] {
            EquipModule::instance->SendMosaic(slot.equip, gemId, slot.index,
                                              [] { hidePanel("GemSelectPanel"); });
        };
        gems.push_back({gem, inlay});
    }
    itemList->SetDatas(gems);
    setShown(emptyTips, gems.empty());
}

} // namespace TQ::UI
