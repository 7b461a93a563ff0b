/*
 * Declares the panels for donating to the sect and for buying from a limited store, each with the
 * type of its entries. The donation panel holds a vector of slots that it redraws together, while
 * the exchange panel feeds a list view whose rows are filled through SetData. In both, the panel
 * keeps the countdown and the resource text, and the entry keeps its own price and count.
 */
#pragma once
#include "config/records/content/sect.h"
#include "modules/store/store_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// One way to give to the sect.
class SectDonation : public Component {
public:
    void OnInit(Ptr<const Config::SectDonationConfigLO> donation);
    // Can be called before OnInit: without a config it changes nothing.
    void OnUpdate();

    Ref<Text> txt_Donation, txt_Num;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_Donation;
    // Null until OnInit sets it.
    Ptr<const Config::SectDonationConfigLO> config;

private:
    void Donate();

    REFLECT_DERIVED(SectDonation, Component, txt_Donation, txt_Num, commonCost, btn_Donation,
                    config, OnInit, OnUpdate)
};

/// The donations of the day.
class SectDonationTips : public UIPanelBase {
public:
    Routine RefreshTime();

    std::vector<Ref<SectDonation>> sectDonations;
    Ref<Text> txt_Time, txt_Devote;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void RefreshDevote();

    REFLECT_DERIVED(SectDonationTips, UIPanelBase, sectDonations, txt_Time, txt_Devote)
};

/// A store whose goods are limited: that of the sect or of the crusade. It is shown with its
/// StoreRefreshType.
class SectExchangeTips : public UIPanelBase {
public:
    void RefreshData(StoreRefreshType store);
    Routine RefreshTime();

    Ref<Text> txt_Devote, txt_RefreshTime;
    Ref<ItemTileView> exchange_TileView;
    // The goods that remain once those of other sects are taken out.
    StoreModule::Goods list;
    // 0 stands for none, and OnHide sets it back to that.
    RoutineId routine = 0; // the countdown

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowGoods(StoreRefreshType store);
    void RefreshDevote();

    REFLECT_DERIVED(SectExchangeTips, UIPanelBase, txt_Devote, txt_RefreshTime, exchange_TileView,
                    list, RefreshData, routine)
};

/// The row of such goods.
class SectExchangeCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Name, txt_ResidueNum;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_CommonCost, btn_Exchange;
    // Set by SetData and tested by Buy, which refuses below 1.
    int32_t Inventory = 0; // purchases left

private:
    void Buy(Ptr<const Config::StoreGoodsConfigLO> goods);

    REFLECT_DERIVED(SectExchangeCompontent, ItemComponentBase, commonIcon, txt_Name, txt_ResidueNum,
                    commonCost, btn_CommonCost, btn_Exchange, Inventory)
};

} // namespace TQ::UI
