#pragma once
#include "app/markers/badge_manager.h"
#include "engine/ui/slider.h"
#include "modules/barrack/barrack_module.h"
#include "panels/widgets/attributes.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// The barrack's page with what the suits add up to, sect by sect.
class CardSuitPage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();

    Ref<Text> fightTxt;
    Ref<AttributePanel> attrPnl;
    Ref<ItemTileView> cardSuitList;
    REFLECT_DERIVED(CardSuitPage, Component, fightTxt, attrPnl, cardSuitList, OnShow)
};

/// The row of a SectCardSuit.
class CardSuitItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<Image> icon;
    Ref<Text> name, sldVal;
    Ref<Slider> sld;
    Ref<SceneObject> unlock; // shown while the sect is locked
    Ref<GreyObject> itemGrey;
    Ref<Button> btn;
    Ref<BadgeComponent> badge;
    SectCardSuit Data;
    REFLECT_DERIVED(CardSuitItemComponent, ItemComponentBase, icon, name, sldVal, sld, unlock,
                    itemGrey, btn, badge, Data)
};

/// The suits of the sect whose id it is shown with.
class BarrackSuitPanel : public UIPanelBase {
public:
    Ref<Text> nameTxt;
    Ref<AttributePanel> extraAttr; // for having them all
    Ref<GreyObject> greyObj;
    Ref<ItemTileView> suitList;
    int32_t currentSectId = 0;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(BarrackSuitPanel, UIPanelBase, nameTxt, extraAttr, greyObj, suitList,
                    currentSectId)
};

struct SectCardSuitItem {
    Ptr<const Config::BarrackCardSuitAttrsConfigLO> lo;
    bool canActive = false; // the player has its cards
    bool completed = false;
    REFLECT(SectCardSuitItem, lo, canActive, completed)
};

/// The row of a SectCardSuitItem.
class SectCardSuitItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<Text> nameTxt, attributes;
    Ref<ItemTileView> cards;
    Ref<Button> activeBtn;
    Ref<GreyObject> activeGrey, itemGrey;
    Ref<SceneObject> complete;
    SectCardSuitItem Data;
    REFLECT_DERIVED(SectCardSuitItemComponent, ItemComponentBase, nameTxt, attributes, cards,
                    activeBtn, activeGrey, itemGrey, complete, Data)
};

/// The row of a CostSO: a card that a suit takes.
class CardSuitIconComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<Image> frame, icon;
    Ref<Text> amount;
    Ref<Button> btn;
    PackCard Data;
    REFLECT_DERIVED(CardSuitIconComponent, ItemComponentBase, frame, icon, amount, btn, Data)
};

} // namespace TQ::UI
