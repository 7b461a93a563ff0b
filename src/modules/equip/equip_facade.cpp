/*
 * Turns each equipment action into a request: a command number, named parameters and a handler for
 * the reply. Nothing is stored or checked here; EquipModule, which derives from this class,
 * applies the results in its handlers. The parameter names are part of the message, so renaming a
 * C++ argument must leave the strings alone. Each handler is moved into Send, so it can't be used
 * after that call.
 */
#include "modules/equip/equip_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

using NetProto::CostAndRewardVo;
using NetProto::CostItemResult;
using NetProto::DismountVo;
using NetProto::EquipDecompositionVo;
using NetProto::EquipEnhanceVo;
using NetProto::EquipRecastVo;
using NetProto::EquipVo;
using NetProto::PartType;
using NetProto::TakeOffEquipVo;
using NetProto::WearEquipVo;

void EquipFacade::send_getAllEquipInfo(OnReply<std::vector<Shared<EquipVo>>> onReply)
{
    HOTFIX(send_getAllEquipInfo, onReply);
    Send(GET_ALL_EQUIP, {}, std::move(onReply));
}

void EquipFacade::send_wearEquip(int64_t equipId, OnReply<WearEquipVo> onReply)
{
    HOTFIX(send_wearEquip, equipId, onReply);
    Send(WEAR_EQUIP, Params{{"equipId", equipId}}, std::move(onReply));
}

void EquipFacade::send_takeOffEquip(int64_t equipId, OnReply<TakeOffEquipVo> onReply)
{
    HOTFIX(send_takeOffEquip, equipId, onReply);
    Send(TAKE_OFF, Params{{"equipId", equipId}}, std::move(onReply));
}

// All the ids go out in one request, so a single reply covers the whole batch.
void EquipFacade::send_decomposition(const std::vector<int64_t>& ids,
                                     OnReply<EquipDecompositionVo> onReply)
{
    HOTFIX(send_decomposition, ids, onReply);
    Send(DECOMPOSITION, Params{{"ids", ids}}, std::move(onReply));
}

// Names a slot and not a piece, because the level stays with the slot when pieces are swapped.
void EquipFacade::send_equipEnhance(PartType part, int32_t times, OnReply<EquipEnhanceVo> onReply)
{
    HOTFIX(send_equipEnhance, part, times, onReply);
    Send(EQUIP_ENHANCE, Params{{"prat", part}, {"times", times}}, std::move(onReply));
}

void EquipFacade::send_equipRecast(int64_t equipId, OnReply<EquipRecastVo> onReply)
{
    HOTFIX(send_equipRecast, equipId, onReply);
    Send(EQUIP_RECAST, Params{{"equipId", equipId}}, std::move(onReply));
}

// The index is the key under which EquipModule then stores the gem in the piece's record.
void EquipFacade::send_mosaic(int64_t equipId, int32_t gemId, int32_t index,
                              OnReply<std::vector<CostItemResult>> onReply)
{
    HOTFIX(send_mosaic, equipId, gemId, index, onReply);
    Send(MOSAIC, Params{{"equipId", equipId}, {"gemId", gemId}, {"index", index}},
         std::move(onReply));
}

// The request doesn't say which state is wanted, and the reply type carries no piece, so the
// caller has to flip its own copy.
void EquipFacade::send_lockOrUnlockEquip(int64_t equipId, OnCode onReply)
{
    HOTFIX(send_lockOrUnlockEquip, equipId, onReply);
    Send(LOCK, Params{{"equipId", equipId}}, std::move(onReply));
}

void EquipFacade::send_synthesisGem(int32_t targetGemId, OnReply<CostAndRewardVo> onReply)
{
    HOTFIX(send_synthesisGem, targetGemId, onReply);
    Send(SYNTHESIS_GEM, Params{{"targetGemId", targetGemId}}, std::move(onReply));
}

void EquipFacade::send_dismountGem(int64_t equipId, int32_t index, OnReply<DismountVo> onReply)
{
    HOTFIX(send_dismountGem, equipId, index, onReply);
    Send(DISMOUNT_GEM, Params{{"equipId", equipId}, {"index", index}}, std::move(onReply));
}

void EquipFacade::send_viewEquip(int64_t equipId, OnReply<EquipVo> onReply)
{
    HOTFIX(send_viewEquip, equipId, onReply);
    Send(VIEW_EQUIP, Params{{"equipId", equipId}}, std::move(onReply));
}

} // namespace TQ
