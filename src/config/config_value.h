#pragma once
#include "config/table.h"

namespace Config {

/// A named constant of the game. Its reader parses the content.
struct ConfigValueLO : Table<ConfigValueLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(ConfigValueLO, id, content)
};

/// A named formula, for Expression.
struct FormulaLO : Table<FormulaLO, std::string> {
    std::string id;
    std::string content;
    REFLECT(FormulaLO, id, content)
};

class ConfigValue {
public:
    /// Whether the platform's achievements are switched on.
    static bool IsGAOpen();
};

} // namespace Config
