#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/player.h"
#include "net/messages/reward.h"

namespace TQ::NetProto {

/// A friend, or somebody who wants to be one.
struct BaseFriendInfoVo {
    static constexpr int64_t NOT_FRIEND_DATE = -1;

    Shared<PlayerBaseVo> playInfo;
    bool online = false;
    DateTime loginOn;
    int64_t chatDate = NOT_FRIEND_DATE;
    REFLECT(BaseFriendInfoVo, playInfo, online, loginOn, chatDate, NOT_FRIEND_DATE)
};

/// The vitality drawn from friends' presents.
struct DrawVitalityVo {
    std::vector<RewardResult> rewardResults;
    REFLECT(DrawVitalityVo, rewardResults)
};

/// The player's friends as they stand at login.
struct FriendLoginInfoVo {
    std::vector<Shared<BaseFriendInfoVo>> applicants;
    std::vector<int64_t> presentList;
    int32_t drawTimes = 0;
    std::vector<Shared<BaseFriendInfoVo>> acceptList;
    std::vector<Shared<BaseFriendInfoVo>> blackList;
    REFLECT(FriendLoginInfoVo, applicants, presentList, drawTimes, acceptList, blackList)
};

/// The friends who already got a present.
struct PresentVo {
    std::vector<int64_t> presentRecord;
    REFLECT(PresentVo, presentRecord)
};

} // namespace TQ::NetProto
