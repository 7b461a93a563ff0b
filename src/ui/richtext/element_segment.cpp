/*
 * Cuts a text into the elements that line breaking tries to keep whole, and holds the available
 * ways of cutting by name. A segmenter walks the text once, adds each character with its width and
 * byte end, and calls `close` wherever a break is allowed. Elements refer to characters by index
 * and characters to the text by byte, so both lists have to be read together.
 */
#include "ui/richtext/element_segment.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "foundation/log/log.h"

namespace QEL {

void Elements::add(float width, size_t end)
{
    characters.push_back({width, end});
}

void Elements::close()
{
    // An element stores only its end; its beginning is the end of the one before. Closing twice in
    // a row therefore adds nothing.
    size_t begin = all.empty() ? 0 : all.back().end;
    if (begin == characters.size())
        return;
    float total = 0;
    for (size_t i = begin; i < characters.size(); ++i)
        total += characters[i].width;
    all.push_back({characters.size(), total});
}

void Elements::clear()
{
    characters.clear();
    all.clear();
}

namespace {

enum class CharType { Null, English, Chinese, Punctuation };

// The marks are tested first because some of them lie above 0x80. Whatever else lies above it
// counts as Chinese, accented Latin letters included, and the space counts as a mark.
CharType GetCharType(char32_t character)
{
    constexpr std::u32string_view marks = U" \",.:;?\u201C\u201D\u3002\uFF0C\uFF1B";
    if (marks.find(character) != marks.npos)
        return CharType::Punctuation;
    return character > 0x80 ? CharType::Chinese : CharType::English;
}

} // namespace

void DefaultES::Segment(std::string_view text, const Width& widthOf, Elements& elements) const
{
    HOTFIX(Segment, text, widthOf, elements);
    CharType before = CharType::Null;
    for (auto rest = text; !rest.empty();) {
        char32_t character = takeCharacter(rest);
        CharType type = GetCharType(character);
        // A break is allowed behind a Chinese character unless a mark follows, and behind every
        // mark. "ab, cd" gives "ab,", " " and "cd". A Latin word directly before a Chinese
        // character stays joined to it.
        if (before == CharType::Chinese && type != CharType::Punctuation)
            elements.close();
        // `takeCharacter` has already shortened `rest`, so the difference is the byte offset just
        // behind this character.
        elements.add(widthOf(character), text.size() - rest.size());
        if (type == CharType::Punctuation)
            elements.close();
        before = type;
    }
    elements.close();
}

std::map<std::string, std::unique_ptr<ElementSegment>>& ESFactory::TypeList()
{
    // Built on first use, so code that runs during static initialisation already finds "Default"
    // in it.
    static auto list = [] {
        std::map<std::string, std::unique_ptr<ElementSegment>> list;
        list["Default"] = std::make_unique<DefaultES>();
        return list;
    }();
    return list;
}

void ESFactory::Add(const std::string& name, std::unique_ptr<ElementSegment> segment)
{
    // If the name is taken the old segmenter stays, and the one passed in is destroyed with the
    // parameter.
    if (!TypeList().try_emplace(name, std::move(segment)).second)
        Log::Error("the element segment {0} is known already", name);
}

bool ESFactory::Remove(const std::string& name)
{
    return TypeList().erase(name) > 0;
}

Ptr<const ElementSegment> ESFactory::Get(const std::string& name)
{
    auto found = TypeList().find(name);
    // The list keeps the ownership; `Remove` destroys what this pointer refers to.
    return found == TypeList().end() ? nullptr : found->second.get();
}

std::vector<std::string> ESFactory::GetAllName()
{
    std::vector<std::string> names;
    for (auto& [name, segment] : TypeList())
        names.push_back(name);
    return names;
}

} // namespace QEL
