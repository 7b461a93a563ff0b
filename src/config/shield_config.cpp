/*
 * Masks the banned words in what players write. LoadConfig gives each distinct word to a new
 * symbol along with SwitchKey, which makes the asterisks. Check and the short isMatch both go
 * through the long isMatch, so they judge a text alike, and LoadConfig has to run before a word
 * can be found.
 */
#include "config/shield_config.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"

namespace TQ {

/// The words of one line, which stand between "、" or else between spaces.
static std::vector<std::string_view> wordsOf(std::string_view line)
{
    return split(line, line.find("、") == line.npos ? " " : "、");
}

void ShieldConfig::LoadConfig()
{
    HOTFIX_STATIC(LoadConfig);
    auto stream = RALoad::GetStream("Data/ShieldConfig.csv");
    if (!stream) {
        Log::Error("ShieldConfig.csv not find!");
        return;
    }
    std::string text = textOfMarked(textOf(readAll(*stream)));
    // CRLF and a lone CR then both end a line, and no word carries a CR.
    std::ranges::replace(text, '\r', '\n');
    std::unordered_set<std::string_view> seen;
    symbol = std::make_unique<ParserSymbol>();
    for (auto line : split(text, "\n"))
        for (auto word : wordsOf(line))
            if (seen.insert(word).second)
                symbol->AddKey(word, SwitchKey);
    symbol->Sorted();
}

bool ShieldConfig::isMatch(std::string_view text)
{
    HOTFIX_STATIC(isMatch, text);
    std::string masked;
    return isMatch(text, masked);
}

bool ShieldConfig::isMatch(std::string_view text, std::string& masked)
{
    HOTFIX_STATIC(isMatch, text, masked);
    std::string typed = cleanUtf8(text), bare = typed;
    std::erase_if(bare, [](char c) { return c == ' ' || c == '&'; });
    masked = bare;
    if (!symbol)
        return false;
    // The bare text comes first, so "b a d" is caught as "bad"; the typed one then finds listed
    // words that contain a space or "&" themselves.
    for (auto& tried : {bare, typed}) {
        masked = symbol->To(tried, true);
        if (masked != tried)
            return true;
    }
    return false;
}

std::string ShieldConfig::Check(std::string_view text)
{
    HOTFIX_STATIC(Check, text);
    std::string masked;
    isMatch(text, masked);
    return masked;
}

std::string ShieldConfig::SwitchKey(std::string_view text, const Any& context)
{
    HOTFIX_STATIC(SwitchKey, text, context);
    // Counted in UTF-16 units: 3 letters give three asterisks, 14 give ten.
    return std::string(std::clamp<size_t>(toUtf16(text).size(), 1, 10), '*');
}

} // namespace TQ
