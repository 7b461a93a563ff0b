/*
 * Numbers the pet requests and fixes the reply type of each for PetModule, which derives from this
 * class.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/pet.h"

namespace TQ {

/// The requests about pets.
class PetFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 36;
    // Only the first value is written out; the others follow as 2, 3 and 4, so their order is part
    // of the protocol.
    enum : int16_t { RESET_PET = 1, UPGRADE_LEVEL, DEVOUR, PET_IN_BATTLE };

    void send_resetPet(int64_t petId, OnReply<NetProto::PetResetVo> onReply);
    void send_upgradeLevel(int64_t petId, OnReply<NetProto::UpgradeLevelVo> onReply);
    void send_devour(int64_t petId, const std::vector<int64_t>& petIds,
                     OnReply<NetProto::UpgradeQualityVo> onReply);
    void send_petInBattle(int64_t petId, NetProto::PetPosition position, OnReply<int32_t> onReply);

    REFLECT_DERIVED(PetFacade, ModuleBase)
};

} // namespace TQ
