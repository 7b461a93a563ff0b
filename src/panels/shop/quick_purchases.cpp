/*
 * Fills the cells that offer gold for jade and jade for real money, and runs the small panels in
 * which the player confirms a purchase. A group hands its offers to CurrencyCell, which draws them
 * by kind: a gold offer opens GoldBuyTips with the offer as argument, while a jade offer goes
 * straight to an order. The confirming panels keep the price they last drew in currencyData, and
 * their Buy tests the jade owned against that same amount before a request is sent. So a panel
 * must have been drawn with valid data before its button does anything.
 */
#include "panels/shop/quick_purchases.h"

#include "app/sdk/ga_manager.h"
#include "app/sdk/unite_sdk.h"
#include "config/records/content/charge.h"
#include "config/records/content/vitality.h"
#include "config/records/growth/attribute.h"
#include "engine/reflection/adapt.h"
#include "foundation/values/counts.h"
#include "modules/account/account_module.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/order/order_module.h"
#include "modules/player/player_module.h"
#include "modules/vitality/vitality_module.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using NetProto::CurrencyType;
using NetProto::RCVEnum;

// The kind goes in as the second number of a CURRENCY item, so a price can be drawn and measured
// like other items.
static IconDataPtr currency(CurrencyType kind, int64_t amount)
{
    return ItemIconFactory::Create(RCVEnum::CURRENCY, int32_t(kind), amount);
}

/// Tells the player if it can't.
static bool canPayJade(int64_t amount)
{
    bool can = AccountModule::instance->walletInfo->HasCurrency(CurrencyType::JADE) >= amount;
    if (!can)
        toast("金币不足");
    return can;
}

// The offers

void CurrencyCell::SetData(const CurrencyEx& offer)
{
    HOTFIX(SetData, offer);
    // Cleared before the kind is chosen, because ShowJode can return early. Without this, a
    // refilled cell could still sell its former offer.
    btn_Buy->onClick.removeAll();
    if (offer.ExchangeType == ExchangeType::Gold)
        ShowGold(offer);
    else if (offer.ExchangeType == ExchangeType::Jode)
        ShowJode(*offer.ExchangeJodeConfigLO);
}

void CurrencyCell::ShowGold(const CurrencyEx& offer)
{
    HOTFIX(ShowGold, offer);
    auto& row = *offer.ExchangeGoldConfigLO;
    state_Currency->CurrentState(int32_t(ExchangeType::Gold));
    txt_Name->setText(row.name.text());
    txt_RewardValue->setText(filled("{0}", CommonModule::GetValue(row.rewardGold)));
    setSprite(img_Icon, row.icon);
    txt_CostValue->setAlignment(TextAnchor::MiddleLeft);
    txt_CostValue->setText(Lang::To("x{0}", row.costJode));
    // The offer is captured by value, as the click comes long after the reference has ended.
    // GoldBuyTips reads the same CurrencyEx back from its arguments.
    onClick(btn_Buy, [offer] { showPanel("GoldBuyTips", offer); });
}

// The row gives a store id for each platform, and the charge id chosen from them leads to the
// goods, the price text and the order.
void CurrencyCell::ShowJode(const Config::ExchangeJodeConfigLO& row)
{
    HOTFIX(ShowJode, row);
    auto chargeId = PlatformCharge::GetChargeId(row.androidStoreId, row.iosStoreId);
    auto goods = Config::ChargeGoodsConfigLO::Get(chargeId);
    // Without goods the cell keeps its former look, but its button does nothing, since SetData has
    // removed the handlers.
    if (!goods)
        return;
    state_Currency->CurrentState(int32_t(ExchangeType::Jode));
    txt_Name->setText(row.name.text());
    txt_RewardValue->setText(goods->describe.text());
    setSprite(img_Icon, row.icon);
    txt_CostValue->setAlignment(TextAnchor::MiddleCenter);
    // The price text comes from the SDK's product info and not from the config row.
    txt_CostValue->setText(UniteSDK::current->GetProductInfo(chargeId).priceStr);
    auto& extras = goods->firstExtraRewardStr;
    // Both conditions matter: the extra belongs to a first purchase, and the test for an empty
    // list guards extras[0] below.
    bool hasExtra = OrderModule::instance->IsFirshReward(chargeId) && !extras.empty();
    state_Extra->CurrentState(hasExtra);
    if (hasExtra)
        txt_ExtraValue->setText(Lang::To("x{0}", extras[0].amount));
    onClick(btn_Buy, [chargeId] { OrderModule::instance->CreateOrder(chargeId); });
}

void GoldGroup::OnInit()
{
    HOTFIX(OnInit);
}

void GoldGroup::OnShow()
{
    HOTFIX(OnShow);
    fillCells(currencyCells, CurrencyModule::instance->ExchangeGoldList(),
              std::mem_fn(&CurrencyCell::SetData));
}

void JodeGroup::OnInit()
{
    HOTFIX(OnInit);
}

void JodeGroup::OnShow()
{
    HOTFIX(OnShow);
    fillCells(currencyCells, CurrencyModule::instance->ExchangeJodeList(),
              std::mem_fn(&CurrencyCell::SetData));
}

void ShortcutBuyTips::OnInit()
{
    HOTFIX(OnInit);
    goldGroup->OnInit();
}

void ShortcutBuyTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // The offers are fetched and drawn again when the player's level changes while the panel
    // listens.
    Event.Subscribe(EventID::PlayerLevelChange, [self = Ref(this)] { self->goldGroup->OnShow(); });
    goldGroup->OnShow();
}

void ShortcutTopUpTips::OnInit()
{
    HOTFIX(OnInit);
    jodeGroup->OnInit();
}

void ShortcutTopUpTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // A payment raises this event too, so an extra for a first purchase is judged again after it.
    Event.Subscribe(EventID::OnRefreshStore, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void ShortcutTopUpTips::RefreshData()
{
    HOTFIX(RefreshData);
    jodeGroup->OnShow();
}

// Gold

void GoldBuyTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Buy, this, &GoldBuyTips::Buy);
}

void GoldBuyTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto offer = fit<CurrencyEx>(args);
    // Arguments that hold no offer leave config null. Buy tests config first, so a price left from
    // an earlier showing cannot be spent.
    config = offer ? offer->ExchangeGoldConfigLO : nullptr;
    if (!config)
        return;
    txt_Title->setText(config->name.text());
    setSprite(img_Icon, config->icon);
    txt_Amount->setText(Lang::To("x{0}", CommonModule::GetValue(config->rewardGold)));
    currencyData = currency(CurrencyType::JADE, config->costJode);
    commonCost->SetData(currencyData, true);
}

void GoldBuyTips::Buy()
{
    HOTFIX(Buy);
    // The null tests come first, so the toast about missing jade appears only when there is a
    // price to compare.
    if (config && currencyData && canPayJade(currencyData->amount))
        CurrencyModule::instance->SendExchangeGold(config->id, {});
}

// Vitality

void VitalityBuyTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Buy, this, &VitalityBuyTips::Buy);
}

void VitalityBuyTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    RefreshData();
}

void VitalityBuyTips::RefreshData()
{
    HOTFIX(RefreshData);
    using Config::VitalityBuyConfigLO;
    auto& module = *VitalityModule::instance;
    // Until the module has its data, the player counts as having bought nothing.
    int32_t bought = module.VitalityModuleVo ? module.VitalityModuleVo->boughtCount : 0;
    auto last = int32_t(VitalityBuyConfigLO::GetAll().size());
    // Rows are numbered from 1, and the next purchase uses the row after those bought. With 5
    // rows, 2 purchases lead to row 3, while 5 or more stay at row 5.
    auto row = VitalityBuyConfigLO::Get(bought < last ? bought + 1 : last);
    auto level = Config::LevelSettingLO::Get(PlayerModule::instance->GetLevel());
    if (!row || !level)
        return;
    auto vitality = ItemIconFactory::Create(RCVEnum::VITALITY, 0, row->rewardVitality);
    itemIcon->SetData(vitality);
    // If the level allows 10 purchases and 3 were made, 7 are left. Buy relies on this number.
    residuceNum = minus(level->buyVitalityCount, bought);
    txt_Des->setText(
        Lang::To("每{0}分钟恢复1点{1}", module.VITALITY_RECOVERY_MINUTE(), vitality->GetName()));
    txt_ResiduceNum->setText(Lang::To("剩余购买次数：<color=#ffd200>{0}</color>", residuceNum));
    currencyData = currency(CurrencyType::JADE, row->costJode);
    commonCost->SetData(currencyData, true);
}

void VitalityBuyTips::Buy()
{
    HOTFIX(Buy);
    // Jade is tested before the count, so a player who lacks both is told about the jade only.
    if (!currencyData || !canPayJade(currencyData->amount))
        return;
    if (residuceNum <= 0)
        return toast("购买次数不足");
    // Drawing again in the callback reads the new count, and with it the next row's price.
    VitalityModule::instance->SendBuy([self = Ref(this)] { self->RefreshData(); });
}

} // namespace TQ::UI
