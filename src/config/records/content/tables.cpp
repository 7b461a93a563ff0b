#include "config/records/tables.h"

#include "config/records/content/charge.h"
#include "config/records/content/condition.h"
#include "config/records/content/guide.h"

namespace Config {

const std::vector<TableEntry> contentTables = {
    table<ChargeGoodsConfigLO>(),  table<ConditionSettingLO>(), table<GuideConfigLO>(),
    table<GuideContentConfigLO>(), table<GAConfigLO>(),
};

} // namespace Config
