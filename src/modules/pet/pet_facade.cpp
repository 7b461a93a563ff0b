/*
 * Packs the pet requests into commands with named parameters and sends them with the caller's
 * callback. PetModule decides what a reply changes.
 */
#include "modules/pet/pet_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void PetFacade::send_resetPet(int64_t petId, OnReply<NetProto::PetResetVo> onReply)
{
    HOTFIX(send_resetPet, petId, onReply);
    // The callback is moved from here, so nothing after this line may use it; HOTFIX therefore
    // comes first in each method.
    Send(RESET_PET, Params{{"petId", petId}}, std::move(onReply));
}

void PetFacade::send_upgradeLevel(int64_t petId, OnReply<NetProto::UpgradeLevelVo> onReply)
{
    HOTFIX(send_upgradeLevel, petId, onReply);
    Send(UPGRADE_LEVEL, Params{{"petId", petId}}, std::move(onReply));
}

void PetFacade::send_devour(int64_t petId, const std::vector<int64_t>& petIds,
                            OnReply<NetProto::UpgradeQualityVo> onReply)
{
    HOTFIX(send_devour, petId, petIds, onReply);
    // petId is the pet that grows, petIds are those it devours.
    Send(DEVOUR, Params{{"petId", petId}, {"petIds", petIds}}, std::move(onReply));
}

void PetFacade::send_petInBattle(int64_t petId, NetProto::PetPosition position,
                                 OnReply<int32_t> onReply)
{
    HOTFIX(send_petInBattle, petId, position, onReply);
    Send(PET_IN_BATTLE, Params{{"petId", petId}, {"position", position}}, std::move(onReply));
}

} // namespace TQ
