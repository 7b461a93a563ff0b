/*
 * Joins an activity sent by the server with the configuration tables. Its id leads to a type row,
 * the type text there selects the reward table, and its period selects the rows within. The same
 * type text decides where the player's draws and purchases are counted. All functions are static
 * and work from the activity passed in.
 */
#include "modules/activity/activity_common.h"

#include "engine/reflection/hotfix.h"
#include "modules/rows.h"

namespace Config {

using TQ::NetProto::ActivityVo;

/// An empty row for an unknown activity.
static const ActivityTypeConfigLO& typeOfActivity(const ActivityVo& vo)
{
    return *TQ::rowOrEmpty(ActivityTypeConfigLO::TryGetValue(vo.id));
}

template <class Row>
static auto rowsOfPeriod(const ActivityVo& vo)
{
    std::vector<Ptr<const Row>> rows;
    for (auto& [id, row] : Row::GetAll()) {
        bool isOther = false;
        // Decided at compile time: rows that carry an activityId must match the activity as well
        // as the period, while rows without one are chosen by period alone.
        if constexpr (requires { row->activityId; })
            isOther = row->activityId != vo.id;
        if (!isOther && row->period == vo.period)
            rows.push_back(row);
    }
    return rows;
}

// Wraps the typed rows in an AnyList, so that the functions for all reward tables share one
// signature and fit into one map. Whoever reads the list has to ask each entry for its row type.
template <class Row>
static AnyList rewards(const ActivityVo& vo)
{
    auto rows = rowsOfPeriod<Row>(vo);
    return AnyList(rows.begin(), rows.end());
}

std::string ActivityCommon::GetActivityTypeName(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetActivityTypeName, vo);
    return typeOfActivity(vo).name;
}

std::string ActivityCommon::GetActvivtyBanner(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetActvivtyBanner, vo);
    return typeOfActivity(vo).banner;
}

std::string ActivityCommon::GetActivityDescription(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetActivityDescription, vo);
    return typeOfActivity(vo).description;
}

bool ActivityCommon::ShowInActivityMain(const ActivityVo& vo)
{
    HOTFIX_STATIC(ShowInActivityMain, vo);
    // An unknown activity has an empty type, which also differs from the lottery's, so the Has
    // check is what keeps it out.
    return ActivityTypeConfigLO::Has(vo.id) && typeOfActivity(vo).type != "HAPPY_LOTTERY";
}

AnyList ActivityCommon::GetActivityRewards(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetActivityRewards, vo);
    static const std::map<std::string, AnyList (*)(const ActivityVo&)> kinds = {
        {"HAPPY_LOTTERY", rewards<HappyLotteryConfigLO>},
        {"LIMIT_BUY", rewards<LimitBuyConfigLO>},
        {"ACCUMULATION_COST", rewards<AccumulationCostConfigLO>},
        {"FESTIVAL_ACTIVITY", rewards<FestivalActivityConfigLO>},
        {"FACEBOOK", rewards<FacebookShareConfigLO>},
    };
    auto kind = kinds.find(typeOfActivity(vo).type);
    // A type without an entry in the map, an unknown activity's included, gives an empty list.
    return kind == kinds.end() ? AnyList() : kind->second(vo);
}

int32_t ActivityCommon::GetActivityDrawTime(const ActivityVo& vo, const std::string& item)
{
    HOTFIX_STATIC(GetActivityDrawTime, vo, item);
    auto& kind = typeOfActivity(vo).type;
    // These two kinds count in drawTimes. For LIMIT_BUY and FESTIVAL_ACTIVITY the counts are in
    // content, as a map from row id to number; content of another form counts as 0.
    if (kind == "ACCUMULATION_COST" || kind == "HAPPY_LOTTERY")
        return TQ::valueIn(vo.drawTimes, item);
    auto bought = vo.content.get<AnyMap>();
    if (!bought || (kind != "LIMIT_BUY" && kind != "FESTIVAL_ACTIVITY"))
        return 0;
    return TQ::valueIn(*bought, item).number<int32_t>();
}

bool ActivityCommon::CanDraw(const ActivityVo& vo, const AccumulationCostConfigLO& tier)
{
    HOTFIX_STATIC(CanDraw, vo, tier);
    // Strictly more: with a costAmount of 100, content of 100 is not enough and 101 is.
    return vo.content.number<int64_t>() > tier.costAmount && GetActivityDrawTime(vo, tier.id) == 0;
}

TQ::NetProto::HappyLotteryData ActivityCommon::GetLotteryData(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetLotteryData, vo);
    auto data = vo.content.as<TQ::NetProto::HappyLotteryData>();
    return data ? *data : TQ::NetProto::HappyLotteryData{.free = false};
}

std::vector<Ptr<const HappyLotteryIntegralConfigLO>>
ActivityCommon::GetLotteryIntegrals(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetLotteryIntegrals, vo);
    return rowsOfPeriod<HappyLotteryIntegralConfigLO>(vo);
}

ActivityCommon::LotteryCost ActivityCommon::GetLotteryCost(const ActivityVo& vo)
{
    HOTFIX_STATIC(GetLotteryCost, vo);
    auto costOf = [&](std::string_view format) -> std::optional<CostSO> {
        // Period 3 looks up the rows "3_1" and "3_5". Only the first cost of a row is used; a
        // missing row or an empty cost list leaves that price unset.
        auto row = HappyLotteryCostConfigLO::TryGetValue(filled(format, vo.period));
        if (!row || row->cost.empty())
            return std::nullopt;
        return row->cost[0];
    };
    return {costOf("{0}_1"), costOf("{0}_5")};
}

} // namespace Config
