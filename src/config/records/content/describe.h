#pragma once
#include "config/table.h"

namespace Config {

/// What the help button of a screen shows; the panel translates it.
struct DescribeConfigLO : Table<DescribeConfigLO, int32_t> {
    int32_t id = 0;
    std::string content;
    REFLECT(DescribeConfigLO, id, content)
};

struct HelpConfigLO : Table<HelpConfigLO, std::string> {
    std::string id;
    LangText desc;
    REFLECT(HelpConfigLO, id, desc)
};

struct ColorConfigLO : Table<ColorConfigLO, std::string> {
    std::string id;
    std::string key;
    int64_t value = 0;
    int32_t style = 0;
    std::string color;
    REFLECT(ColorConfigLO, id, key, value, style, color)
};

} // namespace Config
