#pragma once
#include "config/parser_symbol.h"

namespace TQ {

/// Finds the banned words in what players write and masks them with asterisks. Without its word
/// list every text passes.
class ShieldConfig {
public:
    static inline std::unique_ptr<ParserSymbol> symbol; // null until the list is loaded

    static void LoadConfig();
    static bool isMatch(std::string_view text);
    static bool isMatch(std::string_view text, std::string& masked);
    /// The masked text.
    static std::string Check(std::string_view text);
    /// The mask for a banned word.
    static std::string SwitchKey(std::string_view text, const Any& context);
    REFLECT(ShieldConfig, LoadConfig, Check, symbol)
};

} // namespace TQ
