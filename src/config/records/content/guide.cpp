#include "config/records/content/guide.h"

#include "engine/parse.h"

namespace Config {

std::optional<GOperat> GOperat::Init(std::string_view text)
{
    if (text.empty())
        return std::nullopt;
    auto parts = split(text, ";");
    return GOperat{std::string(parts[0]), std::string(parts.size() > 1 ? parts[1] : "")};
}

GuideOperats GuideOperats::ReaderBinary(std::string_view text)
{
    GuideOperats all;
    for (auto part : split(text, "|"))
        if (auto operat = GOperat::Init(part))
            all.operats.push_back(std::move(*operat));
    return all;
}

} // namespace Config
