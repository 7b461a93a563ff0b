#pragma once
#include "modules/wallet/currency_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// An offer of gold for jade, or of jade for money.
class CurrencyCell : public Component {
public:
    void SetData(const CurrencyEx& offer);

    Ref<StateRoot> state_Currency; // by ExchangeType
    Ref<StateRoot> state_Extra;    // 1: the first purchase brings more
    Ref<Text> txt_Name, txt_RewardValue, txt_CostValue, txt_ExtraValue;
    Ref<Image> img_Icon;
    Ref<Button> btn_Buy;

private:
    void ShowGold(const CurrencyEx& offer);
    void ShowJode(const Config::ExchangeJodeConfigLO& row);

    REFLECT_DERIVED(CurrencyCell, Component, state_Currency, state_Extra, txt_Name, txt_RewardValue,
                    txt_CostValue, txt_ExtraValue, img_Icon, btn_Buy, SetData)
};

class GoldGroup : public Component {
public:
    void OnInit();
    void OnShow();

    std::vector<Ref<CurrencyCell>> currencyCells;
    REFLECT_DERIVED(GoldGroup, Component, currencyCells, OnInit, OnShow)
};

class JodeGroup : public Component {
public:
    void OnInit();
    void OnShow();

    std::vector<Ref<CurrencyCell>> currencyCells;
    REFLECT_DERIVED(JodeGroup, Component, currencyCells, OnInit, OnShow)
};

/// The offers of gold.
class ShortcutBuyTips : public UIPanelBase {
public:
    Ref<GoldGroup> goldGroup;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(ShortcutBuyTips, UIPanelBase, goldGroup)
};

/// The offers of jade.
class ShortcutTopUpTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<JodeGroup> jodeGroup;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(ShortcutTopUpTips, UIPanelBase, jodeGroup, RefreshData)
};

/// Asks before jade is spent on gold. It is shown with the CurrencyEx.
class GoldBuyTips : public UIPanelBase {
public:
    Ref<Text> txt_Title, txt_Amount;
    Ref<Image> img_Icon;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_Buy;
    Ptr<const Config::ExchangeGoldConfigLO> config;
    IconDataPtr currencyData; // the price

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Buy();

    REFLECT_DERIVED(GoldBuyTips, UIPanelBase, txt_Title, txt_Amount, img_Icon, commonCost, btn_Buy,
                    config, currencyData)
};

/// Vitality for jade, dearer each time and only so often a day.
class VitalityBuyTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<Text> txt_Des, txt_ResiduceNum;
    Ref<CommonIcon> itemIcon;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_Buy;
    IconDataPtr currencyData; // the price
    int32_t residuceNum = 0;  // purchases left today

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Buy();

    REFLECT_DERIVED(VitalityBuyTips, UIPanelBase, txt_Des, txt_ResiduceNum, itemIcon, commonCost,
                    btn_Buy, currencyData, residuceNum, RefreshData)
};

} // namespace TQ::UI
