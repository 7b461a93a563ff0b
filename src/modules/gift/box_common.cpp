#include "modules/gift/box_common.h"

#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/gift/box_module.h"

namespace Config {

using TQ::CommonModule;

BoxCommon::Price BoxCommon::GetCost(const BoxLevelConfigLO& offer)
{
    HOTFIX_STATIC(GetCost, offer);
    Price price;
    size_t tried = 0;
    for (auto& text : offer.costs) {
        price.cost = CommonModule::CreateCostSO(text);
        if (price.cost && CommonModule::Enough(*price.cost, false))
            break;
        tried += price.cost.has_value();
    }
    if (tried >= offer.costDiscount.size() || !offer.costDiscount[tried])
        return price;
    auto last = int32_t(BoxDiscountConfigLO::GetAll().size());
    int32_t bought = TQ::BoxModule::instance->BuyCount;
    if (auto row = BoxDiscountConfigLO::Get(std::min(bought, last - 1) + 1))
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
