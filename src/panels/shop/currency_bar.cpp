#include "panels/shop/currency_bar.h"

#include "engine/text/parse.h"
#include "modules/account/account_module.h"
#include "modules/badges.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/travel/travel_module.h"
#include "modules/vitality/vitality_module.h"

namespace TQ::UI {

using NetProto::CurrencyType;

static std::string shortAmount(int64_t amount)
{
    if (amount > 999'999)
        return Lang::To("{0:N0}M", amount / 1'000'000);
    return amount > 1000 ? Lang::To("{0:N0}K", amount / 1000) : filled("{0:N0}", amount);
}

void UICurrencyPanel::Money::Init()
{
    HOTFIX(Init);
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
        Event.Subscribe(money.type, [money]() mutable { money.Update(); });
    }
}

/// The server tells of vitality only when something happens; what time brings is counted here.
void UICurrencyPanel::onUpdate()
{
    HOTFIX(onUpdate);
    auto& module = *VitalityModule::instance;
    if (!module.VitalityModuleVo)
        return;
    auto stored = module.Record();
    int64_t limit = parseNumber<int32_t>(module.VITALITY_RECOVERY_LIMIT()).value_or(0);
    int64_t recovered = int64_t(stored.vitality) + module.RecoverySteps();
    int64_t present = std::max<int64_t>(stored.vitality, std::min(recovered, limit));
    txt_PowerAmount->setText(filled("{0}/{1}", present, limit));

    int32_t pool = recovered > limit ? module.EstimatedPool() : stored.vitalityPool;
    if (std::exchange(TravelModule::instance->VitalityPool, pool) == pool)
        return;
    updateBadges(BadgeType::TravelBadge, BadgeType::MainUIChallenge);
}

} // namespace TQ::UI
