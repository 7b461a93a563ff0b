#pragma once
#include "config/records/content/store.h"
#include "modules/store/store_facade.h"

namespace TQ {

enum class StoreRefreshType : int32_t { HOT, ITEM, GEM, BASE, FASHION, CARD, CRUSADE };

/// The stores for the game's own currencies. It holds what the server said of one of them: the last
/// that was fetched.
class StoreModule : public StoreFacade {
public:
    using Goods = std::vector<Ptr<const Config::StoreGoodsConfigLO>>;

    static inline Shared<StoreModule> instance;

    void SendGetInfo(const std::string& storeId, Action onDone);
    void SendBuy(int32_t goodsId, int32_t amount, Action onDone);
    void SendRefresh(const std::string& storeId, Action onDone);

    /// What the player's level allowed when somebody first asked.
    const OrderedMap<StoreRefreshType, Goods>& StoreGoodsDic();
    int64_t RefreshTime() const; // in ticks until new goods come; negative once that is past

    Shared<NetProto::StoreInfoVo> storeInfoVo;
    StoreRefreshType storeRefreshType{}; // which one the screens show

private:
    void OnBought(const NetProto::StoreBuyVo& bought);

    OrderedMap<StoreRefreshType, Goods> storeGoodsDic;

    REFLECT_DERIVED(StoreModule, StoreFacade, instance, storeInfoVo, storeRefreshType)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::StoreModule);
