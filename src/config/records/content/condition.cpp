/*
 * Compares the player's level with the one a feature needs; isCurrentOpen reads only what the last
 * Check stored, so it lags behind isCanOpen until Check runs again.
 */
#include "config/records/content/condition.h"

#include "config/needs.h"
#include "engine/reflection/hotfix.h"

namespace Config {

bool ConditionSettingLO::isCanOpen() const
{
    HOTFIX(isCanOpen);
    return needs::player().value_or(needs::Player()).level >= onlyPlayerLevel;
}

bool ConditionSettingLO::isCurrentOpen() const
{
    HOTFIX(isCurrentOpen);
    return flag == 1;
}

bool ConditionSettingLO::Check() const
{
    HOTFIX(Check);
    int8_t now = isCanOpen();
    return std::exchange(flag, now) != now;
}

} // namespace Config
