#pragma once
#include "engine/math.h"

namespace QEL {

/// The names and values of a tag: "n=star w=30 h=30".
class TagAttributes {
public:
    TagAttributes() = default;
    explicit TagAttributes(std::string_view text) { Add(text); }

    /// What stands behind a mistake is lost.
    void Add(std::string_view text);
    void add(std::string_view name, std::string_view value);
    void remove(std::string_view name);
    void Release() { d_attrs.clear(); }
    std::string ToString() const; // a line for each

    std::optional<std::string> getValue(std::string_view name) const;
    bool exists(std::string_view name) const { return getValue(name).has_value(); }
    size_t getCount() const { return d_attrs.size(); }

    // The other value where there is none or it can't be read:
    std::string getValueAsString(std::string_view name, std::string_view other = {}) const;
    bool getValueAsBool(std::string_view name, bool other) const;
    int32_t getValueAsInteger(std::string_view name, int32_t other) const;
    float getValueAsFloat(std::string_view name, float other) const;
    /// Of hexadecimal digits alone; white where there are too few.
    Color getValueAsColor(std::string_view name, const Color& other) const;

private:
    using Attribute = std::pair<std::string, std::string>;
    std::vector<Attribute> d_attrs;
};

/// "#rrggbb", "#rrggbbaa" or a name.
Color ParserColorName(std::string_view text, const Color& other);
/// Of 6 digits or 8; none of fewer.
std::optional<Color> ParseColor(std::string_view digits);

} // namespace QEL
