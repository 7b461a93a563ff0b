#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/store.h"

namespace TQ {

/// The requests about the stores, which go by the names of StoreRefreshType.
class StoreFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 25;
    enum : int16_t { GET_INFO = 1, BUY_GOODS, REFRESH };

    void send_getInfo(const std::string& storeId, OnReply<NetProto::StoreInfoVo> onReply);
    void send_buy(int32_t goodsId, int32_t amount, OnReply<NetProto::StoreBuyVo> onReply);
    void send_refresh(const std::string& storeId, OnReply<NetProto::RefreshStoreVo> onReply);

    REFLECT_DERIVED(StoreFacade, ModuleBase)
};

} // namespace TQ
