#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/cost.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// A partner leaves for an adventure.
struct MateAdventureVo {
    int32_t times = 0;
    int32_t partnerId = 0;
    int64_t finishTime = 0;
    bool canAdventure = false;
    bool talentEffectHit = false;
    TalentType talentType{};
    int64_t finishCoolTime = 0;
    REFLECT(MateAdventureVo, times, partnerId, finishTime, canAdventure, talentEffectHit,
            talentType, finishCoolTime)
};

/// The player has parted from a partner.
struct MateBreakUpVo {
    int32_t partnerId = 0;
    int32_t exp = 0;
    int32_t level = 0;
    bool helpMate = false;
    REFLECT(MateBreakUpVo, partnerId, exp, level, helpMate)
};

/// The outcome of a talk with a partner.
struct PartnerChatVo {
    std::vector<RewardResult> rewardResults;
    int32_t level = 0;
    int32_t exp = 0;
    int32_t chatTimes = 0;
    int32_t partnerId = 0;
    REFLECT(PartnerChatVo, rewardResults, level, exp, chatTimes, partnerId)
};

/// One partner and the player's terms with her.
struct PartnerData {
    int32_t partnerId = 0;
    int32_t exp = 0;
    int32_t level = 0;
    int32_t chatTimes = 0;
    int32_t giftsTimes = 0;
    bool helpMate = false;
    int64_t finishCoolTime = 0;
    REFLECT(PartnerData, partnerId, exp, level, chatTimes, giftsTimes, helpMate, finishCoolTime)
};

/// The outcome of a gift for a partner.
struct PartnerGiftsVo {
    std::vector<RewardResult> rewardResults;
    std::vector<CostItemResult> costItemResults;
    int32_t giftsTimes = 0;
    int32_t level = 0;
    int32_t exp = 0;
    int32_t partnerId = 0;
    REFLECT(PartnerGiftsVo, rewardResults, costItemResults, giftsTimes, level, exp, partnerId)
};

/// The player's partners as they stand at login.
struct PartnerInfoVo {
    OrderedMap<int32_t, Shared<PartnerData>> partnerMap;
    int32_t chatRewardTimes = 0;
    int32_t adventureTimes = 0;
    int32_t adventurePartnerId = 0;
    int64_t adventureFinishTime = 0;
    int64_t resetTime = 0;
    int64_t helpMaresNum = 0;
    REFLECT(PartnerInfoVo, partnerMap, chatRewardTimes, adventureTimes, adventurePartnerId,
            adventureFinishTime, resetTime, helpMaresNum)
};

/// What a partner's talent did at the end of an adventure.
struct TalentFinishEffectVo {
    std::vector<RewardResult> rewardResults;
    bool talentEffectHit = false;
    TalentType talentType{};
    int64_t finishCoolTime = 0;
    REFLECT(TalentFinishEffectVo, rewardResults, talentEffectHit, talentType, finishCoolTime)
};

/// What a partner's talent did at the start of an adventure.
struct TalentStartEffect {
    bool canAdventure = false;
    bool talentEffectHit = false;
    TalentType talentType{};
    int64_t finishCoolTime = 0;
    REFLECT(TalentStartEffect, canAdventure, talentEffectHit, talentType, finishCoolTime)
};

} // namespace TQ::NetProto
