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

std::string asMessage(std::string_view message)
{
    constexpr std::string_view harmless = "#0123456789hRGBKYWc[ngbdemtu";
    std::string shown;
    for (size_t at = 0; at < message.size(); ++at) {
        char letter = message[at];
        if (letter == '#' && at + 1 < message.size() &&
            harmless.find(message[at + 1]) != harmless.npos)
            shown += message.substr(at++, 2);
        else if (letter == '#' || letter == '<')
            shown += {'#', letter};
        else
            shown += letter;
    }
    return shown;
}

} // namespace playerText
