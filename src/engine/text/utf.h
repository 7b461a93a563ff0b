#pragma once
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

/// Texts are UTF-8; name hashes, masks and lengths that servers know count UTF-16 units.
/// What is no valid text becomes U+FFFD.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);

/// Whether it is a valid text. The plain ones are found out at once, for files hold many.
bool isUtf8WithMore(std::string_view text);
inline bool isUtf8(std::string_view text)
{
    uint64_t all = 0, eight;
    size_t at = 0;
    for (; at + 8 <= text.size(); at += 8) {
        std::memcpy(&eight, text.data() + at, 8);
        all |= eight;
    }
    for (; at < text.size(); ++at)
        all |= uint8_t(text[at]);
    return !(all & 0x8080808080808080) || isUtf8WithMore(text);
}
/// The same text with U+FFFD in place of each bad byte.
std::string cleanUtf8(std::string_view text);

/// The text of a file: its byte-order mark tells UTF-16 or UTF-32, and without one it is UTF-8.
std::string textOfMarked(std::string_view bytes);

/// Takes the first character off a text that is not empty.
char32_t takeCharacter(std::string_view& text);
void appendUtf8(std::string& text, char32_t character);

/// The capital letter of a UTF-16 unit, whatever the device's language; others stay.
char16_t upperCase(char16_t unit);
