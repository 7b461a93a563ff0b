#pragma once
#include "engine/math.h"
#include "engine/reflection/any.h"

namespace QEL {

/// The colours that markup knows by name.
class ColorConst {
public:
    /// For the whole run, also in place of one that is known.
    static void Set(const std::string& name, const Color& c);
    static std::optional<Color> Get(std::string_view name);
    static Color Get(std::string_view name, const Color& d) { return Get(name).value_or(d); }

    static constexpr Color yellow{1, 0.92156863f, 0.015686275f, 1};

private:
    static inline std::map<std::string, Color, std::less<>> NameToColors;

    REFLECT(ColorConst, Set, yellow)
};

} // namespace QEL
