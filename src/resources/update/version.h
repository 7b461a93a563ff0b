#pragma once
#include "engine/reflection/reflect.h"

#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace Tovu {

/// "1.0.12": two to four numbers. An absent one ranks below any present one: 1.2 < 1.2.0 < 1.10.
struct Version {
    int32_t major = 0, minor = 0, build = -1, revision = -1;

    /// None if the text is no version; blanks around it do no harm.
    static std::optional<Version> parse(std::string_view text);

    auto operator<=>(const Version&) const = default;
    REFLECT(Version, major, minor, build, revision)
};
std::string toText(const Version& version);

} // namespace Tovu
