#pragma once
#include "config/records/growth/item.h"
#include "panels/widgets/player_cards.h"
#include "ui/panels/sub_panel.h"

namespace TQ::UI {

/// The tile of a PackItem.
class PackItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    REFLECT_DERIVED(PackItemComponent, ItemComponentBase, itemIcon)
};

/// What PlayerPanel may be shown with.
struct PlayerData {
    PackType type{};
    REFLECT(PlayerData, type)
};

/// The page of the main screen with the hero, its bag, and the doors to all that grows.
class PlayerPanel : public SubPanel {
public:
    void OnRefresh(const Any& args);

    Ref<CommonPlayerEquip> playerEquip;
    Ref<Button> suitAttrInfoBtn, wardrobeBtn, realmBtn, petBtn;
    Ref<Button> gemSynthesisBtn, decompositionBtn; // the template says what they open
    Ref<Button> allBtn, materialBtn, consumablesBtn, equipBtn;
    Ref<StateRoot> tabsStateRoot; // by PackType
    Ref<ItemTileView> itemView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void OnTabsChanged();
    void UpdateEquips();

    REFLECT_DERIVED(PlayerPanel, SubPanel, playerEquip, suitAttrInfoBtn, wardrobeBtn, realmBtn,
                    petBtn, gemSynthesisBtn, decompositionBtn, allBtn, materialBtn, consumablesBtn,
                    equipBtn, tabsStateRoot, itemView, OnRefresh)
};

/// What the hero begins a battle with.
class PlayerAttributePanel : public UIPanelBase {
public:
    Ref<Text> combatPowerTxt;
    Ref<ItemTileView> attributeList;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(PlayerAttributePanel, UIPanelBase, combatPowerTxt, attributeList)
};

} // namespace TQ::UI
