#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace QEL {

/// The parts of a text that are kept on one line if they fit, with the width of each character.
struct Elements {
    struct Character {
        float width;
        size_t end; // of its bytes in the text
    };
    struct Element {
        size_t end; // of its characters
        float totalWidth;
    };
    std::vector<Character> characters;
    std::vector<Element> all;

    void add(float width, size_t end);
    /// Ends the element that the last characters belong to, if there are any.
    void close();
    void clear();
};

/// Decides where a text may be broken.
class ElementSegment {
public:
    using Width = std::function<float(char32_t character)>;

    virtual ~ElementSegment() = default;
    virtual void Segment(std::string_view text, const Width& widthOf, Elements& elements) const = 0;
};

/// Keeps words together; Chinese may be broken anywhere, but not in front of a mark.
class DefaultES final : public ElementSegment {
public:
    void Segment(std::string_view text, const Width& widthOf, Elements& elements) const override;
};

/// The ways of breaking texts by their names.
class ESFactory {
public:
    /// Refuses a name that is taken.
    static void Add(const std::string& name, std::unique_ptr<ElementSegment> segment);
    static bool Remove(const std::string& name);
    /// Null for an unknown name: any character may begin a line then.
    static Ptr<const ElementSegment> Get(const std::string& name);
    static std::vector<std::string> GetAllName();

private:
    static std::map<std::string, std::unique_ptr<ElementSegment>>& TypeList();
};

} // namespace QEL
