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

    bool isCanOpen() const;
    bool isCurrentOpen() const;
    /// True if that is news, as it always is at the first check.
    bool Check() const;
};

struct SystemOpenConfigLO : Table<SystemOpenConfigLO, std::string> {
    std::string id;
    bool open = false;
    LangText desc;
    REFLECT(SystemOpenConfigLO, id, open, desc)
};

struct ProgressShowConfigLO : Table<ProgressShowConfigLO, int32_t> {
    int32_t id = 0;
    std::string icon;
    LangText title;
    float duration = 0;
    REFLECT(ProgressShowConfigLO, id, icon, title, duration)
};

struct CityLockLO : IConfig {
    std::optional<int32_t> content;
    int32_t id = 0;
    std::string type;
    std::optional<int32_t> value;
    REFLECT(CityLockLO, content, id, type, value)
};

} // namespace Config
