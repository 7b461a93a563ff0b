/*
 * Finds colours by name in two layers: a map that is filled at run time, and behind it a fixed
 * table. `Get` asks the map first, so an entry made by `Set` hides the built-in one of the same
 * name, while the table itself is never altered.
 */
#include "ui/richtext/color_const.h"

#include "engine/reflection/hotfix.h"

namespace QEL {

// Each part must lie in 0 to 255: the casts keep the low eight bits, so 256 would become 0.
static Color of(int r, int g, int b)
{
    return Color32(uint8_t(r), uint8_t(g), uint8_t(b));
}

// Names match exactly, with their case: "R" is known here, "r" is not.
static const std::pair<std::string_view, Color> names[] = {
    {"aqua", of(0, 255, 255)},
    {"brown", of(165, 42, 42)},
    {"darkblue", of(0, 0, 160)},
    {"fuchsia", of(255, 0, 255)},
    {"lime", of(0, 255, 0)},
    {"maroon", of(128, 0, 0)},
    {"lightblue", of(173, 216, 230)},
    {"navy", of(0, 0, 128)},
    {"olive", of(128, 128, 0)},
    {"orange", of(255, 165, 0)},
    {"purple", of(128, 0, 128)},
    {"silver", of(192, 192, 192)},
    {"teal", of(0, 128, 128)},
    {"green", of(0, 255, 0)},
    {"G", of(0, 255, 0)},
    {"yellow", ColorConst::yellow},
    {"Y", ColorConst::yellow},
    {"red", of(255, 0, 0)},
    {"R", of(255, 0, 0)},
    {"cyan", of(0, 255, 255)},
    {"black", of(0, 0, 0)},
    {"K", of(0, 0, 0)},
    {"magenta", of(255, 0, 255)},
    {"blue", of(0, 0, 255)},
    {"B", of(0, 0, 255)},
    {"grey", {0.5f, 0.5f, 0.5f, 1}},
    {"white", {}},
    {"W", {}},
};

void ColorConst::Set(const std::string& name, const Color& c)
{
    HOTFIX_STATIC(Set, name, c);
    NameToColors[name] = c;
}

std::optional<Color> ColorConst::Get(std::string_view name)
{
    HOTFIX_STATIC(Get, name);
    // The map's `std::less<>` lets a view be looked up without making a string of it.
    if (auto own = NameToColors.find(name); own != NameToColors.end())
        return own->second;
    for (auto& [known, color] : names)
        if (known == name)
            return color;
    return {};
}

} // namespace QEL
