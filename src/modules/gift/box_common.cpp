/*
 * Prices a box by trying the offer's costs in order, each with the factor that BoxModule's
 * BuyCount selects, and taking the first that the player can pay after it.
 */
#include "modules/gift/box_common.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/gift/box_module.h"

namespace Config {

using TQ::CommonModule;

int32_t BoxCommon::Price::amount() const
{
    return cost ? saturate<int32_t>(discount * float(cost->amount)) : 0;
}

/// Of the cost at that place, for the next box in a row.
static float discountAt(const BoxLevelConfigLO& offer, size_t place)
{
    if (place >= offer.costDiscount.size() || !offer.costDiscount[place])
        return 1;
    auto last = int32_t(BoxDiscountConfigLO::GetAll().size());
    int32_t bought = TQ::BoxModule::instance->BuyCount;
    // Rows are numbered from 1, and the last one holds for all later boxes: with 10 rows, a
    // BuyCount of 0 reads row 1 and a BuyCount of 12 reads row 10.
    auto row = BoxDiscountConfigLO::Get(std::min(bought, last - 1) + 1);
    return row ? row->discount : 1;
}

static bool canPay(const BoxCommon::Price& price)
{
    auto reduced = *price.cost;
    reduced.amount = price.amount();
    return CommonModule::Enough(reduced, false);
}

BoxCommon::Price BoxCommon::GetCost(const BoxLevelConfigLO& offer)
{
    HOTFIX_STATIC(GetCost, offer);
    Price price;
    size_t tried = 0;
    for (auto& text : offer.costs) {
        price = {CommonModule::CreateCostSO(text), discountAt(offer, tried)};
        if (price.cost && canPay(price))
            return price;
        // Only a cost that could be created takes up a place, so a text that yields none doesn't
        // shift the costDiscount flag of the next one.
        tried += price.cost.has_value();
    }
    price.discount = discountAt(offer, tried);
    return price;
}

int32_t BoxCommon::GetFreeInterval(const BoxLevelConfigLO& offer)
{
    HOTFIX_STATIC(GetFreeInterval, offer);
    auto box = BoxConfigLO::TryGetValue(offer.boxId);
    return box ? box->freePeriodInMinute : 0;
}

} // namespace Config
