#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// A payment has arrived.
struct ChargePushVo {
    std::vector<RewardResult> rewardResults;
    OrderedMap<std::string, int32_t> record;
    std::string chargeGoodsId;
    int32_t money = 0;
    REFLECT(ChargePushVo, rewardResults, record, chargeGoodsId, money)
};

/// The player's payments as they stand at login.
struct ChargeRecordLoginInfo {
    OrderedMap<std::string, int32_t> chargeRecord;
    REFLECT(ChargeRecordLoginInfo, chargeRecord)
};

/// An order for a payment.
struct OrderVo {
    int64_t serial = 0;
    int32_t money = 0;
    std::string goods;
    REFLECT(OrderVo, serial, money, goods)
};

} // namespace TQ::NetProto
