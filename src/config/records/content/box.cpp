/*
 * Picks the price of a box offer for the current player and tells its free interval, which is 0
 * for an unknown box. If the player can pay none of the costs, GetCost returns the last one tried.
 */
#include "config/records/content/box.h"

#include "config/needs.h"
#include "engine/hotfix.h"

namespace Config {

BoxCommon::Price BoxCommon::GetCost(const BoxLevelConfigLO& offer)
{
    HOTFIX_STATIC(GetCost, offer);
    Price price;
    size_t tried = 0;
    for (auto& text : offer.costs) {
        price.cost = CostSO::Create(text);
        if (price.cost && needs::canPay(*price.cost))
            break;
        tried += price.cost.has_value();
    }
    if (tried >= offer.costDiscount.size() || !offer.costDiscount[tried])
        return price;
    auto last = int32_t(BoxDiscountConfigLO::GetAll().size());
    // Row ids start at 1: with 5 rows, 0 boxes bought gives row 1, and 4 or more give row 5.
    if (auto row = BoxDiscountConfigLO::Get(std::min(needs::boughtBoxes(), last - 1) + 1))
        price.discount = row->discount;
    return price;
}

int32_t BoxCommon::GetFreeInterval(const BoxLevelConfigLO& offer)
{
    HOTFIX_STATIC(GetFreeInterval, offer);
    auto box = BoxConfigLO::TryGetValue(offer.boxId);
    return box ? box->freePeriodInMinute : 0;
}

} // namespace Config
