/*
 * Reads the argument that follows an escape's letter and moves `at` behind what it used. Numbers,
 * choices, colours and font names each have their own reader, and all look from `at + 1` on. The
 * caller has to make sure that `at` lies within the text before it calls one.
 */
#include "ui/richtext/markup_reader.h"

#include "engine/text/parse.h"
#include "engine/text/utf.h"
#include "ui/richtext/color_const.h"
#include "ui/richtext/symbol_text_init.h"
#include "ui/richtext/tag_attributes.h"

namespace QEL {

static bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

std::string_view MarkupReader::take(size_t most, bool decimal)
{
    size_t begin = at + 1, size = 0;
    bool hasPoint = false;
    // The point doesn't count as a digit: with `most` at 3, "1.25" is taken whole, as the limit
    // rises to 4 once the point is seen.
    for (; begin + size < text.size() && size < most + hasPoint; ++size) {
        char c = text[begin + size];
        if (decimal && c == '.')
            hasPoint = true;
        else if (!isDigit(c))
            break;
    }
    // With nothing taken, `at` remains on the letter.
    if (size > 0)
        at = begin + size;
    return text.substr(begin, size);
}

std::optional<int32_t> MarkupReader::number(size_t most)
{
    auto taken = take(most, false);
    // The digits are used up even if they can't be parsed as a number.
    return taken.empty() ? std::nullopt : parseNumber<int32_t>(taken);
}

std::optional<float> MarkupReader::decimal(size_t most)
{
    auto taken = take(most, true);
    return taken.empty() ? std::nullopt : std::optional(parseNumber<float>(taken).value_or(0));
}

int32_t MarkupReader::choice(int32_t most)
{
    ++at;
    int32_t number = isAtEnd() ? 0 : letter() - '0';
    // With `most` at 4, '3' gives 3 while '0' and '7' give 0. A refused character isn't used up:
    // `at` stops on it.
    if (number < 1 || number > most)
        return 0;
    ++at;
    return number;
}

Color MarkupReader::color(const Color& present)
{
    size_t begin = at + 1;
    if (begin >= text.size())
        return present;
    if (text[begin] == '[') {
        size_t end = text.find(']', begin);
        // A closed bracket is skipped even if its name is unknown; with an unclosed one `at` stops
        // on the bracket itself.
        at = end == text.npos ? begin : end + 1;
        if (end == text.npos)
            return present;
        return ColorConst::Get(text.substr(begin + 1, end - begin - 1), present);
    }
    auto digits = text.substr(begin, 8);
    // Takes the leading run of at most eight digits, so "ff0000 x" gives "ff0000". Letters from a
    // to f that follow directly are taken as digits too. The run is used up even if `ParseColor`
    // refuses it.
    digits = digits.substr(0, digits.find_first_not_of("0123456789abcdefABCDEF"));
    at = begin + digits.size();
    return ParseColor(digits).value_or(present);
}

Ptr<Font> MarkupReader::font()
{
    std::vector<size_t> ends; // of the names that may be meant
    auto rest = text.substr(at + 1);
    // Notes the byte end of each of the next ten characters at most, so that no candidate name
    // cuts a character in two.
    while (!rest.empty() && ends.size() < 10) {
        takeCharacter(rest);
        ends.push_back(text.size() - rest.size());
    }
    // Tries the longest candidate first and drops one character at a time, so a longer name wins
    // over a shorter one that it begins with.
    for (; !ends.empty(); ends.pop_back())
        if (auto found = Tools::GetFont(std::string(text.substr(at + 1, ends.back() - at - 1)))) {
            at = ends.back();
            return found;
        }
    return nullptr;
}

// These values are fixed: a colour set under "R" in `ColorConst` has no influence here.
std::optional<Color> fixedColor(char letter)
{
    switch (letter) {
    case 'R':
        return Color{1, 0, 0, 1};
    case 'G':
        return Color{0, 1, 0, 1};
    case 'B':
        return Color{0, 0, 1, 1};
    case 'K':
        return Color{0, 0, 0, 1};
    case 'Y':
        return ColorConst::yellow;
    case 'W':
        return Color{1, 1, 1, 1};
    default:
        return {};
    }
}

} // namespace QEL
