/*
 * Works out how many more of some goods can be bought and runs the countdown to the store's
 * refresh.
 */
#include "panels/widgets/stock.h"

#include "engine/numbers.h"
#include "modules/rows.h"
#include "modules/store/store_module.h"
#include "panels/time_left.h"

namespace TQ::UI {

int32_t stockOf(const Config::StoreGoodsConfigLO& goods)
{
    auto& store = StoreModule::instance->storeInfoVo;
    // Without store info nothing counts as bought: a limit of 5 stays 5, and 2 bought leave 3.
    int64_t bought = store ? valueIn(store->buyInfo, goods.id) : 0;
    return saturate<int32_t>(goods.limit - bought);
}

Routine showResetTime(Ref<Text> clock)
{
    return showTimeLeft(clock, "重置 <color=#d9cf28>{0:D2}:{1:D2}:{2:D2}</color>",
                        [] { return StoreModule::instance->RefreshTime(); });
}

} // namespace TQ::UI
