/*
 * Decides what the player reads when a request is refused. isHandle first turns a content that
 * starts with '&' into a filter, then returns none if the filter matches the request, else the
 * content, or desc if the content is empty.
 */
#include "config/records/content/net_result_code.h"

#include "engine/files/binary.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {

static int16_t idOf(std::string_view text)
{
    auto id = parseNumber<int16_t>(text);
    if (!id)
        throw FormatError(filled("{0} is no id", text));
    return *id;
}

NetResultCodeLO::Filter NetResultCodeLO::Filter::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    Filter filter;
    // "&21&22:3" gives the module 21 and the pair (22, 3).
    for (auto part : split(text, "&")) {
        if (auto colon = part.find(':'); colon != part.npos)
            filter.ids.emplace_back(idOf(part.substr(0, colon)), idOf(part.substr(colon + 1)));
        else if (auto module = parseNumber<int16_t>(part))
            filter.modules.push_back(*module);
    }
    // A bare "&" leaves both lists empty, which stands for all requests.
    filter.isAll = filter.ids.empty() && filter.modules.empty();
    return filter;
}

bool NetResultCodeLO::Filter::isFilter(int16_t module, int16_t command) const
{
    HOTFIX(isFilter, module, command);
    return isAll || std::ranges::count(modules, module) ||
           std::ranges::count(ids, std::pair(module, command));
}

void NetResultCodeLO::parseFilter() const
{
    // Copied first, because the next line blanks the content while Init and the log still need the
    // text. The blank content no longer starts with '&', so later calls reuse the filter.
    std::string text = content;
    content.shown = std::make_shared<const std::string>(); // until the language changes
    // If Init throws, the filter stays empty and no request is held back.
    filter.reset();
    if (!Log::Guard([&] { filter = Filter::Init(text); }))
        Log::Error("code:{0} content:{1} init error!", id, text);
}

std::optional<std::string> NetResultCodeLO::isHandle(int16_t module, int16_t command) const
{
    HOTFIX(isHandle, module, command);
    if (content.text().starts_with('&'))
        parseFilter();
    if (filter && filter->isFilter(module, command))
        return std::nullopt;
    return content.text().empty() ? desc.text() : content.text();
}

} // namespace Config
