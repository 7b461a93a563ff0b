/*
 * Answers questions about single constants by looking up their row and parsing its content.
 */
#include "config/config_value.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {

bool ConfigValue::IsGAOpen()
{
    HOTFIX_STATIC(IsGAOpen);
    auto row = ConfigValueLO::TryGetValue("SYSTEM:GOOGLE_ACHIEVEMENT");
    if (!row || row->content.empty())
        return false;
    // Case and outer blanks do not matter. Content that is neither word is logged and counts as
    // false.
    auto flag = trimmed(row->content);
    bool isOpen = equalIgnoringCase(flag, "True");
    if (!isOpen && !equalIgnoringCase(flag, "False"))
        Log::Exception(FormatError(filled("no flag: {0}", row->content)));
    return isOpen;
}

} // namespace Config
