/*
 * Gathers the content tables into one list, so that code can go through them without knowing the
 * record types. Each entry comes from the table template, instantiated with one record type, which
 * is why the headers that define the records are included here. A new record needs both its header
 * above and its line below.
 */
#include "config/records/tables.h"

#include "config/records/content/activity.h"
#include "config/records/content/box.h"
#include "config/records/content/charge.h"
#include "config/records/content/chat.h"
#include "config/records/content/condition.h"
#include "config/records/content/describe.h"
#include "config/records/content/exchange.h"
#include "config/records/content/friend.h"
#include "config/records/content/guide.h"
#include "config/records/content/mail.h"
#include "config/records/content/net_result_code.h"
#include "config/records/content/portal.h"
#include "config/records/content/post.h"
#include "config/records/content/sect.h"
#include "config/records/content/store.h"
#include "config/records/content/task.h"
#include "config/records/content/vitality.h"

namespace Config {

// Sorted by type name, which makes a missing or doubled entry easy to spot; the compiler reports
// neither. Types that derive from IConfig alone, such as CityLockLO and MallContentLO, are parts
// of other data and no tables, so they have no entry. The vector is filled at program start, and
// the order of that across source files is not fixed, so the initialiser of a static object
// elsewhere must not read it.
const std::vector<TableEntry> contentTables = {
    table<AccumulationCostConfigLO>(),
    table<ActivityConfigValueLO>(),
    table<ActivityTypeConfigLO>(),
    table<BoxConfigLO>(),
    table<BoxDiscountConfigLO>(),
    table<BoxLevelConfigLO>(),
    table<ChargeGoodsConfigLO>(),
    table<ChatChannelConfigLO>(),
    table<ChatConfigLO>(),
    table<ColorConfigLO>(),
    table<ConditionSettingLO>(),
    table<DescribeConfigLO>(),
    table<EmailConfigValueLO>(),
    table<EmailId2NameConfigLO>(),
    table<EmailTemplateConfigLO>(),
    table<ExchangeGiftConfigLO>(),
    table<ExchangeGoldConfigLO>(),
    table<ExchangeJodeConfigLO>(),
    table<FacebookShareConfigLO>(),
    table<FestivalActivityConfigLO>(),
    table<FirstChargeConfigLO>(),
    table<FriendConfigValueLO>(),
    table<GAConfigLO>(),
    table<GuideConfigLO>(),
    table<GuideContentConfigLO>(),
    table<HappyLotteryConfigLO>(),
    table<HappyLotteryCostConfigLO>(),
    table<HappyLotteryIntegralConfigLO>(),
    table<HelpConfigLO>(),
    table<LimitBuyConfigLO>(),
    table<NetResultCodeLO>(),
    table<PlayerBasicConfigLO>(),
    table<PortalLO>(),
    table<PostConfigLO>(),
    table<ProgressShowConfigLO>(),
    table<RandomTaskContentConfigLO>(),
    table<RankingConfigLO>(),
    table<SectConfigLO>(),
    table<SectConfigValueLO>(),
    table<SectDonationConfigLO>(),
    table<SectExerciseConfigLO>(),
    table<SectJobConfigLO>(),
    table<SectTaskConfigLO>(),
    table<SignDayConfigLO>(),
    table<StoreConfigLO>(),
    table<StoreGoodsConfigLO>(),
    table<StoreScoreAnswerConfigLO>(),
    table<StoreScoreConstantConfigLO>(),
    table<SystemOpenConfigLO>(),
    table<TaskColorConfigLO>(),
    table<TaskConfigLO>(),
    table<TaskTemplateConfigLO>(),
    table<TaskTypeConfigLO>(),
    table<VitalityBuyConfigLO>(),
    table<VitalityConfigValueLO>(),
    table<WelfareCardConfigLO>(),
    table<WelfareCardConfigValueLO>(),
    table<WelfareCardLevelConfigLO>(),
};

} // namespace Config
