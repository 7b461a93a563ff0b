/*
 * Points the given cost widget at the COMMISSION currency and passes showX on unchanged.
 */
#include "panels/card/common.h"

namespace TQ::UI {

void showCommission(const Ref<CommonCost>& shown, bool showX)
{
    shown->SetOwned(NetProto::RCVEnum::CURRENCY, int32_t(NetProto::CurrencyType::COMMISSION),
                    showX);
}

} // namespace TQ::UI
