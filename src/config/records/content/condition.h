#pragma once
#include "config/table.h"

namespace Config {

/// The player's level that opens a feature, and whether it was open at the last check.
struct ConditionSettingLO : Table<ConditionSettingLO, std::string> {
    std::string id;
    int32_t onlyPlayerLevel = 0;
    LangText desc;
    std::string icon;
    mutable int8_t flag = -1; // not checked yet; 0 closed, 1 open
    REFLECT(ConditionSettingLO, id, onlyPlayerLevel, desc, icon)

    bool isCurrentOpen() const { return flag == 1; }
    /// True if that is news, as it always is at the first check.
    bool Check(int32_t playerLevel) const
    {
        int8_t now = playerLevel >= onlyPlayerLevel;
        return std::exchange(flag, now) != now;
    }
};

} // namespace Config
