/*
 * Declares the card requests under one module number, as a base from which BarrackModule inherits
 * its sending methods.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/barrack.h"

namespace TQ {

/// The requests about cards.
class BarrackFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 34;
    // ACTIVATION and LOTTERY count on from 1, so they are 2 and 3; a command put between them
    // would renumber those after it.
    enum : int16_t { DECOMPOSITION = 1, ACTIVATION, LOTTERY };

    void send_decomposition(int32_t cardId, int32_t amount,
                            OnReply<NetProto::CostAndRewardVo> onReply);
    void send_activationCombination(int32_t suitId,
                                    OnReply<std::vector<NetProto::CostItemResult>> onReply);
    void send_lottery(const std::string& lotteryType, bool isSingle, bool isItem,
                      OnReply<NetProto::BarrackLotteryVo> onReply);

    REFLECT_DERIVED(BarrackFacade, ModuleBase)
};

} // namespace TQ
