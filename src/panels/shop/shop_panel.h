#pragma once
#include "panels/shop/quick_purchases.h"
#include "panels/shop/treasure.h"
#include "ui/panels/sub_panel.h"

namespace TQ::UI {

/// One of the things in a gift pack.
class GiftCell : public Component {
public:
    void SetData(const Config::RewardSO& reward);

    Ref<Image> img_Icon;
    Ref<Text> txt_Amount;
    REFLECT_DERIVED(GiftCell, Component, img_Icon, txt_Amount, SetData)
};

/// A gift pack for real money.
class TempGiftData : public Component {
public:
    /// Null changes nothing.
    void SetData(Ptr<const Config::ExchangeGiftConfigLO> row);

    Ref<StateRoot> state_Gift; // 1: it was bought
    Ref<Text> txt_Title, txt_Introduce, txt_CostValue;
    std::vector<Ref<GiftCell>> giftCells;
    Ref<Button> btn_Buy;
    std::string chargeId; // what the button buys
    REFLECT_DERIVED(TempGiftData, Component, state_Gift, txt_Title, txt_Introduce, txt_CostValue,
                    giftCells, btn_Buy, chargeId, SetData)
};

/// The pack for the player's level.
class Gift : public TempGiftData {
public:
    void OnInit();
    void OnShow();
    REFLECT_DERIVED(Gift, TempGiftData, OnInit, OnShow)
};

/// All packs.
class TempGift : public Component {
public:
    void OnInit();
    void OnShow();

    std::vector<Ref<TempGiftData>> tempGiftData;
    REFLECT_DERIVED(TempGift, Component, tempGiftData, OnInit, OnShow)
};

/// The offers of gold.
class Gold : public Component {
public:
    void OnInit();
    void OnShow();

    Ref<GoldGroup> goldGroup;
    REFLECT_DERIVED(Gold, Component, goldGroup, OnInit, OnShow)
};

/// The offers of jade.
class Jode : public Component {
public:
    void OnInit();
    void OnShow();

    Ref<JodeGroup> jodeGroup;
    REFLECT_DERIVED(Jode, Component, jodeGroup, OnInit, OnShow)
};

/// What the two shop pages share: boxes, gold and jade below their gifts.
class ShopPage : public SubPanel {
public:
    void RefreshData();
    virtual void RefreshGift() = 0;

    Ref<Treasure> treasure;
    Ref<Gold> gold;
    Ref<Jode> jode;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

    REFLECT_DERIVED(ShopPage, SubPanel, treasure, gold, jode, RefreshData, RefreshGift)
};

/// The shop of the main screen.
class ShopPanel : public ShopPage {
public:
    void RefreshGift() override;

    Ref<Gift> gift;

protected:
    void OnInit() override;

    REFLECT_DERIVED(ShopPanel, ShopPage, gift)
};

/// The same with all packs at once; the main screen may hold it instead.
class TempShopPanel : public ShopPage {
public:
    void RefreshGift() override;

    Ref<TempGift> tempGift;

protected:
    void OnInit() override;

    REFLECT_DERIVED(TempShopPanel, ShopPage, tempGift)
};

} // namespace TQ::UI
