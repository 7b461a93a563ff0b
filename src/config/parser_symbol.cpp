/*
 * Scans texts for registered keys and hands each match to the function of its key. AddKey collects
 * the entries, and Sorted then orders them and builds the index by first character that scanning
 * relies on; keys added later are not found reliably until Sorted runs again. Both forms of To
 * share one scan, which converts the text to UTF-16, asks Find at one position after another and
 * continues behind each match. Text that a function returns is not scanned again.
 */
#include "config/parser_symbol.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"

namespace TQ {
namespace {

bool isAZ(char16_t unit)
{
    return (unit >= 'A' && unit <= 'Z') || (unit >= 'a' && unit <= 'z');
}

/// The letter in its other case.
char16_t GetToggleUL(char16_t letter)
{
    // Holds for ASCII letters only, where the cases differ in this one bit: 'a' is 0x61 and 'A' is
    // 0x41. Callers check with isAZ first.
    return letter ^ 0x20;
}

/// Whether the text begins with the key.
bool isSame(std::u16string_view text, std::u16string_view key, bool ignoreCase)
{
    if (text.size() < key.size() || !ignoreCase)
        return text.starts_with(key);
    return std::ranges::equal(text.substr(0, key.size()), key, {}, upperCase, upperCase);
}

/// How much of the text the key matches at its beginning, 0 for nothing.
size_t IsSame(std::u16string_view text, std::u16string_view key, bool ignoreCase)
{
    if (text.size() < key.size())
        return 0;
    auto star = key.find(u'*');
    if (star == key.npos)
        return isSame(text, key, ignoreCase) ? key.size() : 0;
    if (!isSame(text, key.substr(0, star), ignoreCase))
        return 0;
    // Only the first asterisk is a wildcard; a further one in this part is compared as an ordinary
    // character.
    auto end = key.substr(star + 1);
    // A key that ends with its asterisk takes all the remaining text.
    if (end.empty())
        return text.size();
    // The first place where the end fits gives the shortest run: "$*$" on "$ab$c$" stops at 3 and
    // returns 4.
    for (size_t at = star; at + end.size() <= text.size(); ++at)
        if (isSame(text.substr(at), end, ignoreCase))
            return at + end.size();
    return 0;
}

} // namespace

void ParserSymbol::AddKey(std::string_view key, SwitchKey fun)
{
    HOTFIX(AddKey, key, fun);
    // Sorted and scan read key[0], and a match of length 0 would keep scan from moving on, so
    // empty keys stay out.
    if (!key.empty())
        mDataList.push_back({toUtf16(key), std::move(fun)});
}

void ParserSymbol::Sorted()
{
    HOTFIX(Sorted);
    // Groups the keys by first character and puts longer ones first within a group, so that "abc"
    // is tried before "ab" and is not hidden by it.
    std::ranges::stable_sort(mDataList, [](auto& a, auto& b) {
        return std::tuple(a.key[0], b.key.size(), std::u16string_view(a.key)) <
               std::tuple(b.key[0], a.key.size(), std::u16string_view(b.key));
    });
    FirstToPos.clear();
    // The first key of a group sets start and each further one moves end. First characters a, a, b
    // give a the range 0 to 1 and b the range 2 to 2.
    for (int32_t i = 0; i < int32_t(mDataList.size()); ++i)
        FirstToPos.try_emplace(mDataList[i].key[0], SE{i, i}).first->second.end = i;
}

/// Calls back with the text before each key and with the key, in turn, and with a rest.
template <class Plain, class Matched>
void ParserSymbol::scan(std::string_view text, bool ignoreCase, Plain&& plain,
                        Matched&& matched) const
{
    std::u16string units = toUtf16(text);
    std::u16string_view rest = units;
    for (size_t at = 0; at < rest.size();) {
        auto match = Find(rest.substr(at), ignoreCase);
        if (!match) {
            ++at;
            continue;
        }
        // The part is empty when a key stands at the very beginning or directly behind another.
        plain(toUtf8(rest.substr(0, at)));
        auto& [data, length] = *match;
        bool isWild = data->key.find(u'*') != std::u16string::npos;
        // A key without a wildcard is passed in its own spelling, even if the text has other case;
        // a wildcard key passes what the text really holds.
        matched(*data, toUtf8(isWild ? rest.substr(at, length) : std::u16string_view(data->key)));
        rest.remove_prefix(at + length);
        at = 0;
    }
    // What is left here holds no key, because the loop ran through it without a match.
    if (!rest.empty())
        plain(toUtf8(rest));
}

std::string ParserSymbol::To(std::string_view text, bool ignoreCase, const Any& context) const
{
    HOTFIX(To, text, ignoreCase, context);
    std::string out;
    scan(
        text, ignoreCase, [&](const std::string& plain) { out += plain; },
        [&](const Data& data, const std::string& matched) { out += data.fun(matched, context); });
    return out;
}

void ParserSymbol::To(std::string_view text, bool ignoreCase, const PlainText& plain,
                      const Any& context) const
{
    HOTFIX(To, text, ignoreCase, plain, context);
    scan(
        text, ignoreCase,
        [&](const std::string& part) {
            if (plain)
                plain(part);
        },
        [&](const Data& data, const std::string& matched) { data.fun(matched, context); });
}

bool ParserSymbol::has(std::string_view text) const
{
    HOTFIX(has, text);
    std::u16string units = toUtf16(text);
    for (size_t at = 0; at < units.size(); ++at)
        if (Find(std::u16string_view(units).substr(at), false))
            return true;
    return false;
}

const ParserSymbol::Data* ParserSymbol::Find(std::string_view key) const
{
    HOTFIX(Find, key);
    // Compares whole keys literally, asterisks and case included, and needs no index. The pointer
    // leads into mDataList, so adding or sorting keys makes it stale.
    auto entry = std::ranges::find(mDataList, toUtf16(key), &Data::key);
    return entry == mDataList.end() ? nullptr : &*entry;
}

std::optional<ParserSymbol::Match> ParserSymbol::Find(std::u16string_view text,
                                                      bool ignoreCase) const
{
    // The index knows a key only under the case of its first letter, so the other case needs a
    // second lookup. The text's own case goes first: with the keys "ab" and "ABC", "abc" matches
    // "ab".
    auto match = FindFrom(text[0], text, ignoreCase);
    if (!match && ignoreCase && isAZ(text[0]))
        match = FindFrom(GetToggleUL(text[0]), text, ignoreCase);
    return match;
}

std::optional<ParserSymbol::Match> ParserSymbol::FindFrom(char16_t first, std::u16string_view text,
                                                          bool ignoreCase) const
{
    auto range = FirstToPos.find(first);
    if (range == FirstToPos.end())
        return {};
    // The first hit is enough, since Sorted has put longer keys in front.
    for (int32_t i = range->second.start; i <= range->second.end; ++i)
        if (size_t length = IsSame(text, mDataList[i].key, ignoreCase))
            return Match{&mDataList[i], length};
    return {};
}

} // namespace TQ
