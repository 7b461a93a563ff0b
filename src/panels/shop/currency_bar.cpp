/*
 * Draws the bar of currencies and vitality. OnInit binds the clicks, OnShow writes each amount and
 * subscribes to its currency, and the vitality text is written anew in onUpdate.
 */
#include "panels/shop/currency_bar.h"

#include "modules/account/account_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/vitality/vitality_module.h"

namespace TQ::UI {

using NetProto::CurrencyType;

// The division drops the remainder: 1,999 gives 1K and 2,500,000 gives 2M, while 1,000 itself is
// still written out.
static std::string shortAmount(int64_t amount)
{
    if (amount > 999'999)
        return Lang::To("{0:N0}M", amount / 1'000'000);
    return amount > 1000 ? Lang::To("{0:N0}K", amount / 1000) : filled("{0:N0}", amount);
}

void UICurrencyPanel::Money::Init()
{
    HOTFIX(Init);
    // A currency of another type gets no click handler.
    if (type == CurrencyType::GOLD)
        onClick(btn, [] { showPanel("ShortcutBuyTips"); });
    else if (type == CurrencyType::JADE)
        onClick(btn, [] { showPanel("ShortcutTopUpTips"); });
    else if (type == CurrencyType::SOUL_IRON)
        onClick(btn, [code = int32_t(type)] {
            auto iron = ItemIconFactory::Create(NetProto::RCVEnum::CURRENCY, code, 0);
            showPanel("ItemTipsPanel", ItemTipsData{iron, false, true});
        });
}

void UICurrencyPanel::Money::Update()
{
    HOTFIX(Update);
    txt_Amount->setText(shortAmount(AccountModule::instance->walletInfo->HasCurrency(type)));
}

void UICurrencyPanel::OnInit()
{
    HOTFIX(OnInit);
    for (auto& money : moneys)
        money.Init();
    onClick(btn_Vitality, [] { showPanel("VitalityBuyTips"); });
}

void UICurrencyPanel::OnShow()
{
    HOTFIX(OnShow);
    for (auto& money : moneys) {
        money.Update();
        // The lambda holds its own copy of money, and mutable lets it call Update, which is not
        // const.
        Event.Subscribe(money.type, [money]() mutable { money.Update(); });
    }
}

/// Time brings vitality, too.
void UICurrencyPanel::onUpdate()
{
    HOTFIX(onUpdate);
    auto& vitality = *VitalityModule::instance;
    // Until the module has its data, the text stays as it was.
    if (vitality.VitalityModuleVo)
        txt_PowerAmount->setText(
            filled("{0}/{1}", vitality.Owned(), vitality.VITALITY_RECOVERY_LIMIT()));
}

} // namespace TQ::UI
