/*
 * Enters the records for what a player builds up, such as armor, equipment, partners and skills,
 * into the map that Help::Init is filling. As with the goods, there is one call for each header,
 * in the order of the includes.
 */
#include "net/messages/proto_types.h"

#include "net/messages/armor.h"
#include "net/messages/barrack.h"
#include "net/messages/equip.h"
#include "net/messages/fashion.h"
#include "net/messages/partner.h"
#include "net/messages/pet.h"
#include "net/messages/sect.h"
#include "net/messages/skill.h"
#include "net/messages/train.h"
#include "net/messages/travel.h"
#include "net/messages/vitality.h"

namespace TQ::NetProto {

// Writes only to the map it is given, because Help's own map is still under construction at this
// point.
void addGrowthRecords(ProtoTypes& types)
{
    addProtoTypes<ArmorEnhanceVo, ArmorInfo, ArmorLoginInfo, ArmorUpStarVo>(types);
    addProtoTypes<BarrackLoginInfo, BarrackLotteryVo>(types);
    // EquipVo is also nested in other records here, but needs its own entry to be found by name.
    addProtoTypes<EquipVo, DismountVo, EquipDecompositionVo, EquipEnhanceVo, EquipLoginInfo,
                  EquipRecastVo, TakeOffEquipVo, WearEquipVo>(types);
    addProtoTypes<FashionLoginInfo>(types);
    addProtoTypes<MateAdventureVo, MateBreakUpVo, PartnerChatVo, PartnerData, PartnerGiftsVo,
                  PartnerInfoVo, TalentFinishEffectVo, TalentStartEffect>(types);
    addProtoTypes<PetVo, PetLoginInfoVo, PetResetVo, UpgradeLevelVo, UpgradeQualityVo>(types);
    addProtoTypes<BeginExerciseVo, DrawExerciseRewardVo, SectTaskVo, DrawTaskRewardVo,
                  SectDonationVo, SectExitVo, SectInfoVo, SectJoinVo, SectUpgradeJobVo>(types);
    addProtoTypes<SkillInfoVo, SkillUpgradeVo, SkillWearVo>(types);
    addProtoTypes<TrainInfoVo, TrainVo>(types);
    addProtoTypes<VitalityTravelResultVo>(types);
    addProtoTypes<VitalityVo, VitalityModuleVo>(types);
}

} // namespace TQ::NetProto
