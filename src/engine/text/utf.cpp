/*
 * Converts text between UTF-8, UTF-16 and the marked bytes of a file, one code point at a time.
 * `takeCharacter` decodes from UTF-8 and `appendUtf8` encodes into it; the conversions are loops
 * around one or both of them. Malformed input does not stop a conversion but turns into U+FFFD.
 * Validation skips the common characters quickly and decodes only the rest. The table of capitals
 * stands apart and is built at its first use.
 */
#include "engine/text/utf.h"

#include <locale.h>
#include <wctype.h>

static constexpr char32_t replacement = 0xFFFD;

// The text must not be empty. A broken sequence gives up its good bytes but leaves the byte that
// broke it, which may begin the next character: E2 82 41 gives U+FFFD and then "A".
char32_t takeCharacter(std::string_view& text)
{
    auto first = uint8_t(text[0]);
    text.remove_prefix(1);
    if (first < 0x80)
        return first;
    // 80 to BF only continue a character, C0 and C1 could only begin long forms of ASCII, and F5
    // upward would pass U+10FFFF.
    if (first < 0xC2 || first > 0xF4)
        return replacement;
    int more = first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    // The second byte's bounds refuse long forms, surrogates and what lies above U+10FFFF.
    uint8_t low = first == 0xE0 ? 0xA0 : first == 0xF0 ? 0x90 : 0x80;
    uint8_t high = first == 0xED ? 0x9F : first == 0xF4 ? 0x8F : 0xBF;
    // Keeps the payload of the first byte: five bits with one byte to follow, four with two, three
    // with three. E2 82 AC grows from 2 over 0x82 to 0x20AC.
    char32_t character = first & (0x3F >> more);
    for (; more > 0; --more) {
        if (text.empty() || uint8_t(text[0]) < low || uint8_t(text[0]) > high)
            return replacement;
        character = character << 6 | (text[0] & 0x3F);
        text.remove_prefix(1);
        // Only the second byte has narrower bounds; the later ones take the full range.
        low = 0x80, high = 0xBF;
    }
    return character;
}

void appendUtf8(std::string& text, char32_t character)
{
    // Halves of pairs and numbers beyond Unicode have no UTF-8 form, so what is appended stays
    // valid whatever the caller passes.
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000))
        character = replacement;
    if (character < 0x80) {
        text += char(character);
        return;
    }
    int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The shift puts the length mark into the low byte, C0, E0 or F0 for one, two or three more
    // bytes; the cast drops the bits above it.
    text += char(0xFF00 >> (more + 1) | character >> 6 * more);
    while (more-- > 0)
        text += char(0x80 | (character >> 6 * more & 0x3F));
}

std::u16string toUtf16(std::string_view text)
{
    std::u16string out;
    // Enough for any input: no character has more UTF-16 units than UTF-8 bytes, and each U+FFFD
    // stands for at least one byte.
    out.reserve(text.size());
    while (!text.empty()) {
        char32_t character = takeCharacter(text);
        if (character >= 0x10000) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10, which saves a subtraction. U+1F600 becomes D83D
            // here and DE00 below.
            out += char16_t(0xD7C0 + (character >> 10));
            character = 0xDC00 | (character & 0x3FF);
        }
        out += char16_t(character);
    }
    return out;
}

template <class Unit>
static std::basic_string<Unit> unitsOf(std::string_view bytes, bool isBigEndian)
{
    // Bytes at the end that do not fill a unit are dropped. They are copied because the input need
    // not be aligned for a unit.
    std::basic_string<Unit> units(bytes.size() / sizeof(Unit), 0);
    std::memcpy(units.data(), bytes.data(), units.size() * sizeof(Unit));
    if (isBigEndian)
        for (Unit& unit : units)
            unit = Unit(sizeof(Unit) == 2 ? __builtin_bswap16(uint16_t(unit))
                                          : __builtin_bswap32(uint32_t(unit)));
    return units;
}

std::string textOfMarked(std::string_view bytes)
{
    using namespace std::literals;
    if (bytes.starts_with("\xEF\xBB\xBF"))
        return cleanUtf8(bytes.substr(3));
    bool isBigEndian = bytes.starts_with("\0\0\xFE\xFF"sv);
    // UTF-32 has to be tried before UTF-16, since FF FE 00 00 also begins with the UTF-16 mark FF
    // FE. The literals need `sv` because a plain one would end at its first zero byte.
    if (isBigEndian || bytes.starts_with("\xFF\xFE\0\0"sv)) {
        std::string text;
        for (char32_t character : unitsOf<char32_t>(bytes.substr(4), isBigEndian))
            appendUtf8(text, character);
        return text;
    }
    isBigEndian = bytes.starts_with("\xFE\xFF");
    if (isBigEndian || bytes.starts_with("\xFF\xFE"))
        return toUtf8(unitsOf<char16_t>(bytes.substr(2), isBigEndian));
    return cleanUtf8(bytes);
}

std::string toUtf8(std::u16string_view text)
{
    std::string out;
    out.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        // A half without its partner is no pair; it goes on alone and `appendUtf8` makes U+FFFD of
        // it.
        bool pair = character >= 0xD800 && character < 0xDC00 && i + 1 < text.size() &&
                    text[i + 1] >= 0xDC00 && text[i + 1] < 0xE000;
        // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. The increment skips the second half.
        if (pair)
            character = 0x10000 + ((character & 0x3FF) << 10) + (text[++i] & 0x3FF);
        appendUtf8(out, character);
    }
    return out;
}

/// What follows ASCII and the common three-byte characters at its beginning.
static std::string_view withoutCommon(std::string_view text)
{
    auto *at = reinterpret_cast<const uint8_t*>(text.data()), *end = at + text.size();
    while (at < end) {
        if (*at < 0x80) {
            ++at;
            continue;
        }
        // With fewer than three bytes left this is 0, which fails the test below and leaves the
        // end to `takeCharacter`.
        uint32_t three = end - at >= 3 ? at[0] << 16 | at[1] << 8 | at[2] : 0;
        bool isCommon = (three & 0xF0C0C0) == 0xE08080 && three >= 0xE0A080 &&
                        (three & 0xFFE000) != 0xEDA000; // no long form, no half of a pair
        if (!isCommon)
            break;
        at += 3;
    }
    return text.substr(text.size() - size_t(end - at));
}

bool isUtf8WithMore(std::string_view text)
{
    // A U+FFFD that is properly written in the text counts as common and is skipped, so a
    // replacement coming out of `takeCharacter` here can only mean bad bytes.
    for (text = withoutCommon(text); !text.empty(); text = withoutCommon(text))
        if (takeCharacter(text) == replacement)
            return false;
    return true;
}

std::string cleanUtf8(std::string_view text)
{
    if (isUtf8(text))
        return std::string(text);
    std::string out;
    while (!text.empty())
        appendUtf8(out, takeCharacter(text));
    return out;
}

char16_t upperCase(char16_t unit)
{
    // One entry for each of the 65536 units, filled once even if several threads ask first; after
    // that a call is a plain lookup.
    static const std::vector<char16_t> capitals = [] {
        std::vector<char16_t> all(0x10000);
        auto unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        for (size_t i = 0; i < all.size(); ++i) {
            auto capital = unicode ? towupper_l(wint_t(i), unicode)
                                   : wint_t(i >= 'a' && i <= 'z' ? i - 32 : i);
            // A capital that does not fit into one unit can't be returned, so such a letter stays
            // as it is.
            all[i] = char16_t(capital < 0x10000 ? capital : i);
        }
        if (unicode)
            freelocale(unicode);
        return all;
    }();
    return capitals[unit];
}
