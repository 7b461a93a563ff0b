#pragma once
#include "config/records/content/activity.h"
#include "net/messages/activity.h"

namespace Config {

/// Finds in the tables what belongs to an activity that the server runs.
class ActivityCommon {
    using ActivityVo = TQ::NetProto::ActivityVo;

public:
    // These three are empty for an activity that the tables don't know.
    static std::string GetActivityTypeName(const ActivityVo& vo);
    static std::string GetActvivtyBanner(const ActivityVo& vo);
    static std::string GetActivityDescription(const ActivityVo& vo);
    /// The lottery has a screen of its own.
    static bool ShowInActivityMain(const ActivityVo& vo);

    /// The rows of the current period, each a pointer to one of its table.
    static AnyList GetActivityRewards(const ActivityVo& vo);
    /// How often the player drew or bought the row with that id.
    static int32_t GetActivityDrawTime(const ActivityVo& vo, const std::string& item);
    /// The player has spent more than that, and not drawn its reward yet.
    static bool CanDraw(const ActivityVo& vo, const AccumulationCostConfigLO& tier);

    /// Neither keys nor a free draw where the server has sent something else.
    static TQ::NetProto::HappyLotteryData GetLotteryData(const ActivityVo& vo);
    static std::vector<Ptr<const HappyLotteryIntegralConfigLO>>
    GetLotteryIntegrals(const ActivityVo& vo);
    struct LotteryCost {
        std::optional<CostSO> single, five;
        REFLECT(LotteryCost, single, five)
    };
    static LotteryCost GetLotteryCost(const ActivityVo& vo);
};

} // namespace Config
