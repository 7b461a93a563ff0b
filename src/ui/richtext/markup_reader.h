#pragma once
#include "engine/math.h"

class Font;

namespace QEL {

/// Reads the arguments of escapes. `at` is the place of the escape's letter; where no argument can
/// be read it stays there, and the letter is shown.
struct MarkupReader {
    std::string_view text;
    size_t at = 0;

    bool isAtEnd() const { return at >= text.size(); }
    char letter() const { return text[at]; }

    std::optional<int32_t> number(size_t most); // so many digits
    std::optional<float> decimal(size_t most);
    /// Counted from 1; 0 if the next character is no such digit.
    int32_t choice(int32_t most);
    /// A name in brackets, or hexadecimal digits. `present` if that is no colour.
    Color color(const Color& present);
    /// The longest name that there is; null without one.
    Ptr<Font> font();

private:
    std::string_view take(size_t most, bool decimal);
};

/// Of the letters R, G, B, K, Y and W.
std::optional<Color> fixedColor(char letter);

} // namespace QEL
