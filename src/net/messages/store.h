#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// A store's goods and what the player bought of them.
struct StoreInfoVo {
    int64_t nextRefreshDate = 0;
    int32_t manualRefreshTimes = 0;
    OrderedMap<int32_t, int32_t> buyInfo;
    std::vector<int32_t> goodsId;
    REFLECT(StoreInfoVo, nextRefreshDate, manualRefreshTimes, buyInfo, goodsId)
};

/// A store has new goods, at this cost.
struct RefreshStoreVo {
    std::vector<CostItemResult> costResults;
    Shared<StoreInfoVo> info;
    REFLECT(RefreshStoreVo, costResults, info)
};

/// A store by its name, with its goods.
struct StoreNodeVo {
    std::string storeId;
    int64_t nextRefreshDate = -1;
    int32_t manualRefreshTimes = 0;
    OrderedMap<int32_t, int32_t> buyInfo;
    std::vector<int32_t> goodsId;
    REFLECT(StoreNodeVo, storeId, nextRefreshDate, manualRefreshTimes, buyInfo, goodsId)
};

/// The outcome of a purchase in a store.
struct StoreBuyVo {
    std::vector<CostItemResult> costResults;
    std::vector<RewardResult> rewardResults;
    Shared<StoreNodeVo> vo;
    REFLECT(StoreBuyVo, costResults, rewardResults, vo)
};

} // namespace TQ::NetProto
