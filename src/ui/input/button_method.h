#pragma once
#include <string_view>

namespace TQ::UI {

/// Gives a page's method a button. A page lists them, and whoever shows it makes the buttons:
///
///     static constexpr ButtonMethod buttons[] = {{"加经验", "AddExp"}, {"退出战斗",
///     "ExitBattle"}};
struct ButtonMethod {
    std::string_view name; // what stands on the button, before translation
    std::string_view method;
};

} // namespace TQ::UI
