/*
 * Turns armour actions into Send calls, with the armour's id as a named parameter where one armour
 * is meant. No state changes here: the reply goes to the callback, and ArmorModule updates its
 * records there.
 */
#include "modules/armor/armor_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

void ArmorFacade::send_levelUp(OnReply<NetProto::CostAndRewardVo> onReply)
{
    HOTFIX(send_levelUp, onReply);
    Send(LEVEL_UP, {}, std::move(onReply));
}

void ArmorFacade::send_wear(int32_t armorId, OnCode onReply)
{
    HOTFIX(send_wear, armorId, onReply);
    // The key is part of the message, so renaming the C++ parameter must not change it.
    Send(WEAR, Params{{"armorId", armorId}}, std::move(onReply));
}

void ArmorFacade::send_takeOff(OnCode onReply)
{
    HOTFIX(send_takeOff, onReply);
    Send(TAKE_OFF, {}, std::move(onReply));
}

void ArmorFacade::send_enhance(OnReply<NetProto::ArmorEnhanceVo> onReply)
{
    HOTFIX(send_enhance, onReply);
    Send(ENHANCE, {}, std::move(onReply));
}

void ArmorFacade::send_upStar(int32_t armorId, OnReply<NetProto::ArmorUpStarVo> onReply)
{
    HOTFIX(send_upStar, armorId, onReply);
    Send(UP_STAR, Params{{"armorId", armorId}}, std::move(onReply));
}

} // namespace TQ
