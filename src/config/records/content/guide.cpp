#include "config/records/content/guide.h"

#include "config/text_fields.h"

namespace Config {

std::optional<GOperat> GOperat::Init(std::string_view text)
{
    return readFields<GOperat, ';', 1>(text);
}

GuideOperats GuideOperats::ReaderBinary(std::string_view text)
{
    GuideOperats all;
    for (auto part : split(text, "|"))
        if (auto operat = GOperat::Init(part))
            all.operats.push_back(std::move(*operat));
    return all;
}

std::optional<GuideLimit> GuideLimit::Init(std::string_view text)
{
    return readFields<GuideLimit, ';', 1>(text);
}

} // namespace Config
