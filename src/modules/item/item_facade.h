/*
 * Declares the bag's requests to the server; ItemModule derives from them and adds the state and
 * the handling of replies.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/item.h"

namespace TQ {

/// The requests of the bag.
class ItemFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 19;
    // Numbered from 1 by position, so GET_INFO is 3; a new command goes at the end, or those after
    // it shift.
    enum : int16_t { SINGLE_ITEM_USE = 1, MULTI_ITEM_USE, GET_INFO, SELECT_ITEM_REWARD };

    void send_useSingleItem(int64_t itemId, OnReply<NetProto::ItemUseVo> onReply);
    void send_useMultiItem(int32_t baseId, int32_t amount, OnReply<NetProto::ItemUseVo> onReply);
    void send_getInfo(OnReply<std::vector<NetProto::ItemVo>> onReply);
    void send_selectItemReward(int32_t baseId, int32_t amount, int32_t index,
                               OnReply<NetProto::ItemUseVo> onReply);

    REFLECT_DERIVED(ItemFacade, ModuleBase)
};

} // namespace TQ
