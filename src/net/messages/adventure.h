#pragma once
#include "config/player_text.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/fight.h"

namespace TQ::NetProto {

/// The player who came furthest today.
struct AdventureDailyMostLvInfo {
    PlayerName name;
    int32_t level = 0;
    Shared<PlayerFightModelVo> exterior;
    REFLECT(AdventureDailyMostLvInfo, name, level, exterior)
};

/// What the client reports at the end of an adventure.
struct AdventureFightEndParam {
    int32_t endLevel = 0;
    REFLECT(AdventureFightEndParam, endLevel)
};

/// The player's adventure as it stands at login.
struct AdventureLoginInfo {
    int32_t mostLevel = 0;
    int32_t buyTimes = 0;
    int32_t useTimes = 0;
    int32_t currentDayLevel = 0;
    int64_t sendRewardTime = 0;
    REFLECT(AdventureLoginInfo, mostLevel, buyTimes, useTimes, currentDayLevel, sendRewardTime)
};

/// The little that is shown of any player.
struct AnyPlayerInfoVo {
    PlayerName name;
    Sex sex{};
    REFLECT(AnyPlayerInfoVo, name, sex)
};

} // namespace TQ::NetProto
