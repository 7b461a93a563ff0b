#pragma once
#include "modules/icon/item_icon_factory.h"

namespace TQ {

/// Of the thing that is paid; empty for an unknown one.
inline std::string costName(const Config::CostSO& cost)
{
    auto data = ItemIconFactory::Create(cost);
    return data ? data->GetName() : "";
}

} // namespace TQ
