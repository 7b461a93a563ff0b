#include "config/player_text.h"

#include "engine/text/utf.h"

namespace playerText {

std::string clipped(std::string_view text, size_t characters)
{
    std::string kept;
    for (; !text.empty() && characters > 0; --characters) {
        char32_t character = takeCharacter(text);
        appendUtf8(kept, character < ' ' ? ' ' : character);
    }
    return kept;
}

std::string plain(std::string_view text, size_t characters)
{
    std::string shown;
    for (char letter : clipped(text, characters)) {
        if (letter == '#')
            shown += "＃";
        else if (letter == '<')
            shown += "＜";
        else
            shown += letter;
    }
    return shown;
}

static bool beginsWithLatin(std::string_view text)
{
    char32_t letter = text.empty() ? 0 : takeCharacter(text);
    return (letter >= 'A' && letter <= 'Z') || (letter >= 'a' && letter <= 'z') ||
           (letter >= 0xC0 && letter < 0x250);
}

/// Who writes a "#n" behind it means a colour.
static bool isEnded(std::string_view style)
{
    size_t end = style.find("#n");
    return end != style.npos && !beginsWithLatin(style.substr(end + 2));
}

/// What stands behind a # may also be a word that somebody has typed, but hardly in a link.
static bool isStyle(std::string_view text, bool isInLink)
{
    auto isOneOf = [&](std::string_view letters) { return letters.find(text[0]) != letters.npos; };
    if (text.empty())
        return false;
    if (text[0] == 'c') // before six digits or a name
        return text.starts_with("c[") ||
               (text.size() > 6 && text.find_first_not_of("0123456789abcdefABCDEF", 1) > 6);
    if (isOneOf("#0123456789["))
        return true;
    bool isWord = beginsWithLatin(text.substr(1));
    if (isOneOf("RGBKYW"))
        return !isWord || isInLink || isEnded(text);
    return isOneOf("bdegmntu") && !isWord;
}

/// Where the "#h" stands that ends the link which begins there; npos if none begins.
static size_t linkEnd(std::string_view message, size_t begin)
{
    bool isLink = message.substr(begin, 2) == "#h";
    size_t end = isLink ? message.find("#h", begin + 2) : message.npos;
    bool isWord =
        end != message.npos && message[end - 1] != '}' && beginsWithLatin(message.substr(end + 2));
    return isWord ? message.npos : end;
}

std::string asMessage(std::string_view message)
{
    std::string shown;
    size_t end = message.npos; // of the link
    for (size_t at = 0; at < message.size(); ++at) {
        char letter = message[at];
        bool isLink = at == end;
        if (isLink)
            end = message.npos;
        else if (end == message.npos)
            isLink = (end = linkEnd(message, at)) != message.npos;
        if (isLink || (letter == '#' && isStyle(message.substr(at + 1), end != message.npos)))
            shown += message.substr(at++, 2);
        else if (letter == '#' || letter == '<')
            shown += {'#', letter};
        else
            shown += letter;
    }
    return shown;
}

} // namespace playerText
