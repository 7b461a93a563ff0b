/*
 * Fills the hero's page, with its equipment and a bag sorted by tabs, and the list of the hero's
 * attributes. The tab state decides what the bag shows: a click or OnRefresh changes the state,
 * and the listener from OnInit then fetches the matching items. Changes of power or of the bag
 * redraw the parts they touch while the data itself stays in PlayerModule.
 */
#include "panels/player/player_panel.h"

#include "config/records/growth/attribute.h"
#include "engine/reflection/adapt.h"
#include "modules/common/common_module.h"
#include "modules/player/player_module.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/fight_tips.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

void PackItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    // An item of another type leaves the tile as it was.
    if (auto entry = item.as<PackItem>())
        itemIcon->SetData(entry->iconData);
}

void PlayerPanel::OnInit()
{
    HOTFIX(OnInit);
    playerEquip->Init();
    itemView->Init();
    onClick(suitAttrInfoBtn, [] { showPanel("SuitAttributePanel"); });
    onClick(wardrobeBtn, [] { showPanel("FashionPanel"); });
    onClick(realmBtn, [] { showPanel("TrainPanel"); });
    onClick(petBtn, [] { showPanel("PetPanel"); });
    bindTabs(tabsStateRoot, {allBtn, materialBtn, consumablesBtn, equipBtn});
    // Added once here rather than in OnShow, where every showing would add one more listener.
    tabsStateRoot->onStateChange.add([self = Ref(this)] { self->OnTabsChanged(); });
}

void PlayerPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    onPowerChange(Event, [self = Ref(this)] { self->UpdateEquips(); });
    Event.Subscribe(EventID::UpdatePackItem, [self = Ref(this)] {
        // Called by hand, since the items have changed but the tab has not.
        self->OnTabsChanged();
        self->UpdateEquips();
    });
    OnRefresh(args);
}

void PlayerPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto data = fit<PlayerData>(args);
    // Without a PlayerData the page opens on All. The bag is filled by the state listener, not
    // from here.
    tabsStateRoot->SetState(int32_t(data ? data->type : PackType::All));
    UpdateEquips();
}

void PlayerPanel::OnHide()
{
    HOTFIX(OnHide);
}

void PlayerPanel::OnTabsChanged()
{
    HOTFIX(OnTabsChanged);
    // The state number is cast straight to a PackType, so the template's states must follow the
    // order of that enum.
    itemView->SetDatas(
        PlayerModule::instance->GetPackItems(PackType(tabsStateRoot->CurrentState())));
}

void PlayerPanel::UpdateEquips()
{
    HOTFIX(UpdateEquips);
    playerEquip->SetData(CommonModule::PlayerEquip(*PlayerModule::instance),
                         [] { showPanel("PlayerAttributePanel"); });
}

void PlayerAttributePanel::OnInit()
{
    HOTFIX(OnInit);
    attributeList->Init();
}

void PlayerAttributePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Empty args will do, because OnRefresh takes all its values from PlayerModule.
    onPowerChange(Event, [self = Ref(this)] { self->OnRefresh({}); });
    OnRefresh(args);
}

void PlayerAttributePanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    auto& player = *PlayerModule::instance;
    combatPowerTxt->setText(filled("{0}", player.GetFight()));
    std::vector<PlayerAttributeItem> rows;
    for (auto& [name, value] : player.GetTotalAttrDict())
        if (auto row = Config::AttributeConfigLO::TryGetValue(name); row && row->isShow)
            rows.push_back({name, value, rows.size() % 2 == 0});
    attributeList->SetDatas(rows);
}

} // namespace TQ::UI
