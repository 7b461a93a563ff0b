/*
 * Packs the arguments of each bag request into named parameters and sends them under its command
 * number; the reply goes to onReply alone, and nothing of the bag changes here.
 */
#include "modules/item/item_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

using NetProto::ItemUseVo;

// itemId is one stack's own id, unlike the baseId that the batch requests take, which names a kind
// of item.
void ItemFacade::send_useSingleItem(int64_t itemId, OnReply<ItemUseVo> onReply)
{
    HOTFIX(send_useSingleItem, itemId, onReply);
    Send(SINGLE_ITEM_USE, Params{{"itemId", itemId}}, std::move(onReply));
}

void ItemFacade::send_useMultiItem(int32_t baseId, int32_t amount, OnReply<ItemUseVo> onReply)
{
    HOTFIX(send_useMultiItem, baseId, amount, onReply);
    Send(MULTI_ITEM_USE, Params{{"baseId", baseId}, {"amount", amount}}, std::move(onReply));
}

void ItemFacade::send_getInfo(OnReply<std::vector<NetProto::ItemVo>> onReply)
{
    HOTFIX(send_getInfo, onReply);
    Send(GET_INFO, {}, std::move(onReply));
}

void ItemFacade::send_selectItemReward(int32_t baseId, int32_t amount, int32_t index,
                                       OnReply<ItemUseVo> onReply)
{
    HOTFIX(send_selectItemReward, baseId, amount, index, onReply);
    Send(SELECT_ITEM_REWARD, Params{{"baseId", baseId}, {"amount", amount}, {"index", index}},
         std::move(onReply));
}

} // namespace TQ
