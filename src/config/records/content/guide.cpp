/*
 * Turns the compact texts of tutorials into records, with ';' between the fields of one record and
 * '|' between records.
 */
#include "config/records/content/guide.h"

#include "config/text_fields.h"
#include "engine/reflection/hotfix.h"

namespace Config {

std::optional<GOperat> GOperat::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    return readFields<GOperat, ';', 1>(text);
}

GuideOperats GuideOperats::ReaderBinary(std::string_view text)
{
    HOTFIX_STATIC(ReaderBinary, text);
    GuideOperats all;
    // Order is kept, and a part that yields no operation is left out: "click;a|click;b" gives a,
    // then b.
    for (auto part : split(text, "|"))
        if (auto operat = GOperat::Init(part))
            all.operats.push_back(std::move(*operat));
    return all;
}

std::optional<GuideLimit> GuideLimit::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
    return readFields<GuideLimit, ';', 1>(text);
}

} // namespace Config
