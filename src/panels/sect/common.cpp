/*
 * Small helpers for the sect's screens that read the player's wallet, the sect's data and the job
 * table, so that each screen words and prices things alike.
 */
#include "panels/sect/common.h"

#include "modules/account/account_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "panels/widgets/common_cost.h"

namespace TQ::UI {

using NetProto::CurrencyType;

int64_t ownedDevote()
{
    return AccountModule::instance->walletInfo->HasCurrency(CurrencyType::DEVOTE);
}

void showDevote(CommonCost& cost)
{
    cost.SetOwned(NetProto::RCVEnum::CURRENCY, int32_t(CurrencyType::DEVOTE));
}

std::string jobName(int32_t jobId)
{
    // An id without a row falls back to an empty row, so callers need no check of their own.
    return rowOrEmpty(Config::SectJobConfigLO::TryGetValue(jobId))->name;
}

std::string ownJobLine()
{
    return Lang::To("当前评级：<color=#ffffff>{0}</color>",
                    jobName(SectModule::instance->sectInfoVo->jobId));
}

} // namespace TQ::UI
