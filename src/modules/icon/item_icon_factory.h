#pragma once
#include "config/rewards.h"
#include "modules/icon/icon_data.h"
#include "net/messages/cost.h"

namespace TQ {

/// Makes the icon data of whatever is given or taken. None, with an error in the log, for a kind
/// that has no icon.
class ItemIconFactory {
public:
    static IconDataPtr Create(NetProto::RCVEnum type, int32_t code, int64_t amount,
                              const Any& contents = {});
    static IconDataPtr Create(const Config::CostSO& cost);
    static IconDataPtr Create(const Config::RewardSO& reward);
    static IconDataPtr Create(const NetProto::CostItemResult& cost);
    /// Of a piece of equipment: that very piece.
    static IconDataPtr Create(const NetProto::RewardResult& reward);
};

} // namespace TQ
