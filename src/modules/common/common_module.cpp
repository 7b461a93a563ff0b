#include "modules/common/common_module.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/hotfix.h"
#include "modules/icon/item_icon_factory.h"

namespace TQ {

void CommonModule::Notify(const std::vector<NetProto::RewardResult>& rewards)
{
    HOTFIX_STATIC(Notify, rewards);
    for (auto& reward : rewards)
        if (auto data = ItemIconFactory::Create(reward))
            needs::toast(Lang::To("获得{0} x{1}", data->GetName(), data->amount));
}

bool CommonModule::Enough(const Config::CostSO& cost, bool notify, std::string_view notice)
{
    HOTFIX_STATIC(Enough, cost, notify, notice);
    auto data = ItemIconFactory::Create(cost);
    bool isEnough = (data ? data->GetOwnedAmount() : 0) >= cost.amount;
    if (!isEnough && notify)
        needs::toast(notice.empty() ? Lang::To("{0}不足", data ? data->GetName() : "")
                                    : std::string(notice));
    return isEnough;
}

bool CommonModule::Enough(const std::vector<Config::CostSO>& costs, bool notify)
{
    HOTFIX_STATIC(Enough, costs, notify);
    return std::ranges::all_of(costs, [notify](auto& cost) { return Enough(cost, notify); });
}

} // namespace TQ
