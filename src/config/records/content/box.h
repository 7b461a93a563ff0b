#pragma once
#include "config/rewards.h"
#include "config/table.h"
#include "foundation/values/flag.h"

namespace Config {

/// A kind of treasure box.
struct BoxConfigLO : Table<BoxConfigLO, int32_t> {
    int32_t id = 0;
    int32_t freePeriodInMinute = 0;
    REFLECT(BoxConfigLO, id, freePeriodInMinute)
};

/// The factor on the price of the n-th box. The last row goes for all that follow.
struct BoxDiscountConfigLO : Table<BoxDiscountConfigLO, int32_t> {
    int32_t id = 0; // from 1, without gaps
    float discount = 0;
    REFLECT(BoxDiscountConfigLO, id, discount)
};

/// A box as it is offered to the players of one level band.
struct BoxLevelConfigLO : Table<BoxLevelConfigLO, std::string> {
    std::string id;
    int32_t boxId = 0;
    int32_t maxPlayerLevel = 0;
    LangText name;
    std::string icon;
    std::string background;
    std::string frame;
    LangText description;
    std::vector<std::string> costs; // any one of them, the best first: "1_1001_5"
    std::vector<Flag> costDiscount; // whether the factor goes for that cost
    REFLECT(BoxLevelConfigLO, id, boxId, maxPlayerLevel, name, icon, background, frame, description,
            costs, costDiscount)
};

/// A day of a sign-in calendar.
struct SignDayConfigLO : Table<SignDayConfigLO, int32_t> {
    int32_t id = 0;
    int32_t day = 0;  // of all on which the player signed in
    int32_t type = 0; // the calendar
    std::vector<RewardSO> dayRewardStr;
    std::vector<RewardSO> continuousRewardStr; // for coming so far, mostly none
    REFLECT(SignDayConfigLO, id, day, type, dayRewardStr, continuousRewardStr)
};

} // namespace Config
