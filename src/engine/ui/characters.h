/*
 * Decodes UTF-8 strictly, one character per call, always moving the view forward.
 */
#pragma once
#include <string>
#include <string_view>

/// Takes the first character off a UTF-8 text that isn't empty. A broken byte reads as U+FFFD.
inline char32_t takeCharacter(std::string_view& text)
{
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    uint8_t first = byte(0);
    size_t length = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : 4;
    // C3 A9 has length 2: 0xc3 & 0x1f is 3, then 3 << 6 | 0x29 gives 0xe9.
    char32_t character = length == 1 ? first : first & (0x7f >> length);
    for (size_t i = 1; i < length; ++i) {
        if ((byte(i) & 0xc0) != 0x80)
            length = 0;
        character = character << 6 | (byte(i) & 0x3f);
    }
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    bool valid = length && first < 0xf5 && character >= least[length] && character <= 0x10ffff &&
                 (character < 0xd800 || character > 0xdfff);
    // A broken sequence loses its first byte alone: E0 80 80, an overlong 0, reads as U+FFFD three
    // times.
    text.remove_prefix(valid ? length : 1);
    return valid ? character : 0xfffd;
}
