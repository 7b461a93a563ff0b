#pragma once
#include <string>
#include <string_view>

/// Texts are UTF-8; name hashes, masks and lengths that servers know count UTF-16 units.
/// What is no valid text becomes U+FFFD.
std::u16string toUtf16(std::string_view text);
std::string toUtf8(std::u16string_view text);

/// The same text with U+FFFD in place of each bad byte.
std::string cleanUtf8(std::string_view text);

/// Takes the first character off a text that is not empty.
char32_t takeCharacter(std::string_view& text);
void appendUtf8(std::string& text, char32_t character);

/// The capital letter of a UTF-16 unit, whatever the device's language; others stay.
char16_t upperCase(char16_t unit);
