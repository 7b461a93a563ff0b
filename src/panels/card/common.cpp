#include "panels/card/common.h"

#include "modules/icon/item_icon_factory.h"

namespace TQ::UI {

void showOwned(const Ref<CommonCost>& shown, NetProto::RCVEnum kind, int32_t code, bool showX)
{
    if (auto thing = ItemIconFactory::Create(kind, code, 0))
        shown->SetData(kind, code, thing->GetOwnedAmount(), showX);
}

void showCommission(const Ref<CommonCost>& shown, bool showX)
{
    showOwned(shown, NetProto::RCVEnum::CURRENCY, int32_t(NetProto::CurrencyType::COMMISSION),
              showX);
}

} // namespace TQ::UI
