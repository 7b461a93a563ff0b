/*
 * Packs the card requests into named parameters and passes them to Send with their command and
 * reply handler. The keys belong to the message itself, so renaming one changes what the server
 * receives.
 */
#include "modules/barrack/barrack_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void BarrackFacade::send_decomposition(int32_t cardId, int32_t amount,
                                       OnReply<NetProto::CostAndRewardVo> onReply)
{
    HOTFIX(send_decomposition, cardId, amount, onReply);
    // The handler is moved out here, after HOTFIX has been given it; moved earlier, the hook would
    // get an emptied one.
    Send(DECOMPOSITION, Params{{"cardId", cardId}, {"amount", amount}}, std::move(onReply));
}

void BarrackFacade::send_activationCombination(
    int32_t suitId, OnReply<std::vector<NetProto::CostItemResult>> onReply)
{
    HOTFIX(send_activationCombination, suitId, onReply);
    Send(ACTIVATION, Params{{"suitId", suitId}}, std::move(onReply));
}

void BarrackFacade::send_lottery(const std::string& lotteryType, bool isSingle, bool isItem,
                                 OnReply<NetProto::BarrackLotteryVo> onReply)
{
    HOTFIX(send_lottery, lotteryType, isSingle, isItem, onReply);
    Send(LOTTERY, Params{{"lotteryType", lotteryType}, {"isSingle", isSingle}, {"isItem", isItem}},
         std::move(onReply));
}

} // namespace TQ
