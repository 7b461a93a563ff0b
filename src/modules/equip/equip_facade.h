/*
 * Declares the commands for equipment and one sending method for each, as a base for EquipModule.
 * The methods only send; whatever a reply changes is left to the handler passed in.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/equip.h"

namespace TQ {

/// The requests about equipment.
class EquipFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 21;
    // Only the first value is written out and the others count up from it, so WEAR_EQUIP is 2 and
    // VIEW_EQUIP is 11. These numbers are sent, so an entry put in the middle would shift the
    // commands after it.
    enum : int16_t {
        GET_ALL_EQUIP = 1,
        WEAR_EQUIP,
        TAKE_OFF,
        DECOMPOSITION,
        EQUIP_ENHANCE,
        EQUIP_RECAST,
        MOSAIC,
        LOCK,
        SYNTHESIS_GEM,
        DISMOUNT_GEM,
        VIEW_EQUIP
    };

    void send_getAllEquipInfo(OnReply<std::vector<Shared<NetProto::EquipVo>>> onReply);
    void send_wearEquip(int64_t equipId, OnReply<NetProto::WearEquipVo> onReply);
    void send_takeOffEquip(int64_t equipId, OnReply<NetProto::TakeOffEquipVo> onReply);
    void send_decomposition(const std::vector<int64_t>& ids,
                            OnReply<NetProto::EquipDecompositionVo> onReply);
    // EquipModule passes 1 or 10 for times.
    void send_equipEnhance(NetProto::PartType part, int32_t times,
                           OnReply<NetProto::EquipEnhanceVo> onReply);
    void send_equipRecast(int64_t equipId, OnReply<NetProto::EquipRecastVo> onReply);
    void send_mosaic(int64_t equipId, int32_t gemId, int32_t index,
                     OnReply<std::vector<NetProto::CostItemResult>> onReply);
    void send_lockOrUnlockEquip(int64_t equipId, OnCode onReply);
    void send_synthesisGem(int32_t targetGemId, OnReply<NetProto::CostAndRewardVo> onReply);
    void send_dismountGem(int64_t equipId, int32_t index, OnReply<NetProto::DismountVo> onReply);
    void send_viewEquip(int64_t equipId, OnReply<NetProto::EquipVo> onReply);

    REFLECT_DERIVED(EquipFacade, ModuleBase)
};

} // namespace TQ
