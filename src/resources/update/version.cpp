#include "resources/update/version.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"

#include <charconv>

namespace Tovu {

std::optional<Version> Version::parse(std::string_view text)
{
    HOTFIX_STATIC(parse, text);
    constexpr std::string_view blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    text = text.substr(0, text.find_last_not_of(blanks) + 1);

    Version version;
    int32_t* parts[] = {&version.major, &version.minor, &version.build, &version.revision};
    const char *at = text.data(), *end = at + text.size();
    for (size_t i = 0; i < 4; ++i) {
        auto [after, error] = std::from_chars(at, end, *parts[i]);
        if (error != std::errc() || *parts[i] < 0 || *at == '-')
            return {};
        if (after == end)
            return i > 0 ? std::optional(version) : std::nullopt;
        if (*after != '.')
            return {};
        at = after + 1;
    }
    return {};
}

std::string toText(const Version& version)
{
    std::string text = filled("{0}.{1}", version.major, version.minor);
    if (version.build >= 0)
        text += filled(".{0}", version.build);
    if (version.revision >= 0)
        text += filled(".{0}", version.revision);
    return text;
}

} // namespace Tovu
