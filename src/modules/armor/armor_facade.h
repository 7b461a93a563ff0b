/*
 * Declares the armour requests, their command numbers and the type of reply that each callback
 * gets.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/armor.h"

namespace TQ {

/// The requests about armour.
class ArmorFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 48;
    // The numbers run on from 1, so UP_STAR is 5; a new command put in between would shift those
    // after it.
    enum : int16_t { LEVEL_UP = 1, WEAR, TAKE_OFF, ENHANCE, UP_STAR };

    void send_levelUp(OnReply<NetProto::CostAndRewardVo> onReply);
    void send_wear(int32_t armorId, OnCode onReply);
    void send_takeOff(OnCode onReply);
    void send_enhance(OnReply<NetProto::ArmorEnhanceVo> onReply);
    void send_upStar(int32_t armorId, OnReply<NetProto::ArmorUpStarVo> onReply);

    REFLECT_DERIVED(ArmorFacade, ModuleBase)
};

} // namespace TQ
