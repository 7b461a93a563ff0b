#pragma once
#include "engine/reflection/any.h"

namespace TQ {

/// Finds keys in a text, from left to right, and puts in place of each what its function answers.
///
/// The first asterisk of a key stands for the shortest run of characters that fits: "$*$" is all
/// from one dollar sign to the next. Lengths and positions count UTF-16 units.
class ParserSymbol {
public:
    /// Gets the matched text and the caller's context.
    using SwitchKey = std::function<std::string(std::string_view text, const Any& context)>;
    using PlainText = std::function<void(std::string_view text)>;

    struct Data {
        std::u16string key;
        SwitchKey fun;
    };
    struct SE {
        int32_t start, end; // both inclusive
    };

    /// An empty key is never added.
    void AddKey(std::string_view key, SwitchKey fun);
    /// Comes after the last AddKey and before the first scan.
    void Sorted();

    std::string To(std::string_view text, bool ignoreCase = false, const Any& context = {}) const;
    /// Hands out the text between the keys; the functions' answers are dropped.
    void To(std::string_view text, bool ignoreCase, const PlainText& plain,
            const Any& context) const;
    /// Whether some key is in the text.
    bool has(std::string_view text) const;
    /// The entry of exactly this key, or null.
    const Data* Find(std::string_view key) const;

private:
    struct Match {
        const Data* data;
        size_t length;
    };
    /// The entry that matches at the beginning of the text.
    std::optional<Match> Find(std::u16string_view text, bool ignoreCase) const;
    std::optional<Match> FindFrom(char16_t first, std::u16string_view text, bool ignoreCase) const;
    template <class Plain, class Matched>
    void scan(std::string_view text, bool ignoreCase, Plain&& plain, Matched&& matched) const;

    std::vector<Data> mDataList;
    std::unordered_map<char16_t, SE> FirstToPos;

    REFLECT(ParserSymbol, AddKey, Sorted, has)
};

/// The scanner that the whole client shares. It has no keys of its own.
struct GlobalSymbol {
    static inline ParserSymbol instance;
    static std::string To(std::string_view text, const Any& context)
    {
        return instance.To(text, false, context);
    }
    REFLECT(GlobalSymbol, instance)
};

} // namespace TQ
