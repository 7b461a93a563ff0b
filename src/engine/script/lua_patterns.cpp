/*
 * Matches Lua patterns by backtracking, with the work counted, and offers this as four functions
 * of `string`. A search, a replacement or one step of an iterator builds a single Matcher, whose
 * step count runs on over all the start positions it tries. The Matcher reports only where a match
 * ends and keeps the captures until the next attempt, so callers push them before they try again.
 * Texts are views into Lua strings, which have to stay on the stack or in upvalues meanwhile.
 */
#include "engine/script/lua_library.h"

#include <cctype>

namespace lua {
namespace {

// Says that nothing matched; as the end of a capture it says that the capture is not closed.
constexpr size_t none = std::string_view::npos;
constexpr int mostCaptures = 32;
// Each level takes room on the native stack, and captures as well as repeated items nest one level
// deeper.
constexpr int deepestMatch = 200; // nested calls of `match`

/// One pattern on one text. Lua's own would try the ways to match 40 letters for years; here they
/// are counted.
class Matcher {
public:
    Matcher(lua_State* state, std::string_view text, std::string_view pattern)
        : state_(state), text_(text), pattern_(pattern)
    {
    }

    /// Where a match that begins there ends.
    size_t matchAt(size_t at)
    {
        // A successful match leaves its captures behind for pushing, so the next attempt in a
        // replacement must drop them. The steps are not reset.
        captures_.clear();
        depth_ = 0;
        return match(at, 0);
    }

    /// All captures, or the whole match if the pattern has none.
    int pushCaptures(size_t begin, size_t end) const
    {
        int count = std::max(int(captures_.size()), 1);
        luaL_checkstack(state_, count, "too many captures");
        for (int i = 0; i < count; ++i)
            pushCapture(i, begin, end);
        return count;
    }
    // For `find`, which gives the positions already: without captures nothing is added. The zeros
    // are not read, because they matter only for the whole match.
    int pushOnlyCaptures() const { return captures_.empty() ? 0 : pushCaptures(0, 0); }

    // `index` counts from 0. Without captures, index 0 means the whole match, which is why "%1"
    // works in a replacement for a pattern that has none.
    void pushCapture(int index, size_t begin, size_t end) const
    {
        if (index == 0 && captures_.empty())
            return pushText(begin, end);
        if (index >= int(captures_.size()))
            luaL_error(state_, "invalid capture index %%%d", index + 1);
        auto& one = captures_[size_t(index)];
        if (one.isPlace)
            return lua_pushinteger(state_, lua_Integer(one.begin + 1));
        // The pattern "(a" does match, and only here does it show that its bracket was not closed.
        if (one.end == none)
            luaL_error(state_, "unfinished capture");
        pushText(one.begin, one.end);
    }

private:
    struct Capture {
        size_t begin, end = none; // none: still open
        bool isPlace = false;
    };

    void pushText(size_t begin, size_t end) const
    {
        lua_pushlstring(state_, text_.data() + begin, end - begin);
    }

    // Lets the matcher look ahead without asking each time whether the pattern has ended.
    char patternAt(size_t place) const { return place < pattern_.size() ? pattern_[place] : '\0'; }

    size_t match(size_t at, size_t p)
    {
        if (++depth_ > deepestMatch)
            luaL_error(state_, "the pattern is too complex");
        size_t end = matchOn(at, p);
        --depth_;
        return end;
    }

    // Walks along the pattern. Simple items move `at` and `p` and the loop goes on; captures and
    // repeated items hand the whole rest of the pattern to a nested `match`, so their result is
    // final. A failure sets `at` to `none`, which ends the loop. For "a%d" on "xa7" from 1, `at`
    // goes to 2 and then 3, the end of the match.
    size_t matchOn(size_t at, size_t p)
    {
        while (at != none && p < pattern_.size()) {
            steps_.count();
            char c = pattern_[p], next = patternAt(p + 1);
            if (c == '(')
                return next == ')' ? matchOpened(at, p + 2, true) : matchOpened(at, p + 1, false);
            if (c == ')')
                return matchClosed(at, p + 1);
            // Only as the last letter of the pattern does "$" mean the end of the text; elsewhere
            // it falls through and stands for itself.
            if (c == '$' && p + 1 == pattern_.size())
                return at == text_.size() ? at : none;
            if (c == '%' && next == 'b') {
                at = skipBalanced(at, p + 2);
                p += 4;
            } else if (c == '%' && next == 'f') {
                size_t end = endOfItem(p + 2);
                at = isFrontier(at, p + 2, end) ? at : none;
                // Only the pattern moves on: a frontier lies between two letters and takes up
                // none.
                p = end;
            } else if (c == '%' && std::isdigit(uint8_t(next))) {
                at = skipRepeated(at, next);
                p += 2;
            } else if (!matchItem(at, p)) {
                return at;
            }
        }
        return at;
    }

    /// A letter or class with what may stand behind it. True if the pattern goes on at `p`.
    bool matchItem(size_t& at, size_t& p)
    {
        size_t end = endOfItem(p);
        switch (patternAt(end)) {
        case '?':
            // Tries with the letter first. Only if the rest then fails does the pattern go on
            // without it, and that second way needs no nested call.
            if (size_t with = fits(at, p, end) ? match(at + 1, end + 1) : none; with != none)
                return at = with, false;
            p = end + 1;
            return true;
        case '+':
            // One that must fit, and then as many more as with "*".
            at = fits(at, p, end) ? matchMost(at + 1, p, end) : none;
            return false;
        case '*':
            at = matchMost(at, p, end);
            return false;
        case '-':
            at = matchLeast(at, p, end);
            return false;
        default:
            at = fits(at, p, end) ? at + 1 : none;
            p = end;
            return true;
        }
    }

    // Takes as many letters as fit and gives them back one by one until the rest matches. For
    // "a*a" on "aaa", `last` runs to 3, where the rest fails, and goes back to 2, where it matches
    // up to 3.
    size_t matchMost(size_t at, size_t p, size_t end)
    {
        size_t last = at;
        while (fits(last, p, end))
            ++last;
        for (;; --last) {
            if (size_t found = match(last, end + 1); found != none)
                return found;
            // Compared before the loop counts down, as `last` has no sign and would wrap below 0.
            if (last == at)
                return none;
        }
    }

    // The opposite way: the rest is tried first and a letter is taken only when that fails. For
    // "a-b" on "aab" the "b" is tried at 0, 1 and 2. The loop ends at the latest behind the text,
    // where nothing fits.
    size_t matchLeast(size_t at, size_t p, size_t end)
    {
        for (;; ++at) {
            if (size_t found = match(at, end + 1); found != none)
                return found;
            if (!fits(at, p, end))
                return none;
        }
    }

    // The capture is entered before the rest is tried, since the rest closes it and may refer to
    // it. If the rest fails it is taken out again, so that the next way to match finds the
    // captures as they were.
    size_t matchOpened(size_t at, size_t p, bool isPlace)
    {
        if (captures_.size() >= mostCaptures)
            luaL_error(state_, "too many captures");
        captures_.push_back({at, none, isPlace});
        size_t end = match(at, p);
        if (end == none)
            captures_.pop_back();
        return end;
    }

    // Closes the innermost open capture: in "((a)b)" the first ")" belongs to the second "(".
    // Captures of a place keep `none` as their end too and are therefore passed over.
    size_t matchClosed(size_t at, size_t p)
    {
        auto isOpen = [](auto& one) { return one.end == none && !one.isPlace; };
        auto open = std::find_if(captures_.rbegin(), captures_.rend(), isOpen);
        if (open == captures_.rend())
            luaL_error(state_, "invalid pattern capture");
        // An index and no iterator, because the nested match can add captures and so move the
        // vector's memory. With three captures, the last of them gets 3 - 0 - 1 = 2.
        size_t index = size_t(captures_.rend() - open) - 1;
        captures_[index].end = at;
        size_t end = match(at, p);
        // Open again, so that another way to match can close it elsewhere.
        if (end == none)
            captures_[index].end = none;
        return end;
    }

    // For "%b()" on "(a(b)c)x" the depth goes 1, 2, 1, 0 and the result is 7, just behind the
    // outer bracket.
    size_t skipBalanced(size_t at, size_t p)
    {
        if (p + 1 >= pattern_.size())
            luaL_error(state_, "malformed pattern (missing arguments to '%%b')");
        char open = pattern_[p], close = pattern_[p + 1];
        if (at >= text_.size() || text_[at] != open)
            return none;
        int depth = 1;
        while (++at < text_.size()) {
            steps_.count();
            // The closing letter is asked for first, so that a pair of two equal letters, such as
            // two quotes, ends at the next one.
            if (text_[at] == close) {
                if (--depth == 0)
                    return at + 1;
            } else if (text_[at] == open) {
                ++depth;
            }
        }
        return none;
    }

    bool isFrontier(size_t at, size_t p, size_t end)
    {
        if (patternAt(p) != '[')
            luaL_error(state_, "missing '[' after '%%f' in pattern");
        // Beyond both edges of the text a zero byte is assumed, so "%f[%w]" matches before a word
        // that begins the text.
        char before = at == 0 ? '\0' : text_[at - 1];
        char here = at < text_.size() ? text_[at] : '\0';
        return !isInSet(before, p, end) && isInSet(here, p, end);
    }

    /// The text of an earlier capture once more.
    size_t skipRepeated(size_t at, char digit)
    {
        // "%0" gives -1, which becomes the largest size_t and is refused by the range check. Open
        // captures and those of a place are refused as well.
        size_t index = size_t(digit - '1');
        if (index >= captures_.size() || captures_[index].end == none)
            luaL_error(state_, "invalid capture index %%%d", int(index + 1));
        auto& one = captures_[index];
        auto wanted = text_.substr(one.begin, one.end - one.begin);
        // The comparison goes over the whole capture at once, so it costs as many steps as that
        // has letters.
        steps_.count(wanted.size());
        return text_.substr(at).starts_with(wanted) ? at + wanted.size() : none;
    }

    /// Behind the letter, class or set that begins there.
    size_t endOfItem(size_t p) const
    {
        char c = patternAt(p++);
        if (c == '%') {
            if (p >= pattern_.size())
                luaL_error(state_, "malformed pattern (ends with '%%')");
            return p + 1;
        }
        if (c != '[')
            return p;
        p += patternAt(p) == '^';
        do { // a "]" may stand first
            if (p >= pattern_.size())
                luaL_error(state_, "malformed pattern (missing ']')");
            // A "%" takes the next letter with it, so "%]" does not end the set. In "[]a]" the
            // first pass takes the "]" unseen, and the result is 4.
            p += pattern_[p] == '%' ? 2 : 1;
        } while (patternAt(p) != ']');
        return p + 1;
    }

    // Asks whether one letter of the text fits the item from `p` to `end`. Behind the text nothing
    // does, which ends the loops that take letter after letter.
    bool fits(size_t at, size_t p, size_t end)
    {
        steps_.count();
        if (at >= text_.size())
            return false;
        char c = text_[at];
        switch (pattern_[p]) {
        case '.':
            return true;
        case '%':
            return isInClass(c, pattern_[p + 1]);
        case '[':
            return isInSet(c, p, end);
        default:
            return c == pattern_[p];
        }
    }

    /// `end` is behind the set's "]".
    bool isInSet(char c, size_t p, size_t end) const
    {
        bool isMeant = pattern_[p + 1] != '^';
        // From here `end` is the place of the "]" itself, and `p` the first entry behind "[" or
        // "[^".
        for (p += isMeant ? 1 : 2, --end; p < end; ++p) {
            // A range needs a letter behind its "-" inside the set: in "[a-]" the "-" stands for
            // itself.
            bool isRange = p + 2 < end && pattern_[p] != '%' && pattern_[p + 1] == '-';
            if (pattern_[p] == '%' ? isInClass(c, pattern_[++p])
                : isRange
                    ? uint8_t(pattern_[p]) <= uint8_t(c) && uint8_t(c) <= uint8_t(pattern_[p + 2])
                    : pattern_[p] == c)
                return isMeant;
            // Together with the loop's own step this passes all three letters of a range.
            p += isRange ? 2 : 0;
        }
        return !isMeant;
    }

    static bool isInClass(char letter, char name)
    {
        // The functions of cctype accept only values of an unsigned char; letters from 128 on
        // could be negative.
        int c = uint8_t(letter);
        auto isIn = [&]() -> std::optional<bool> {
            switch (std::tolower(uint8_t(name))) {
            case 'a':
                return std::isalpha(c);
            case 'c':
                return std::iscntrl(c);
            case 'd':
                return std::isdigit(c);
            case 'g':
                return std::isgraph(c);
            case 'l':
                return std::islower(c);
            case 'p':
                return std::ispunct(c);
            case 's':
                return std::isspace(c);
            case 'u':
                return std::isupper(c);
            case 'w':
                return std::isalnum(c);
            case 'x':
                return std::isxdigit(c);
            default:
                return {};
            }
        }();
        if (!isIn) // a letter that would mean something else
            return letter == name;
        // A capital name turns the class around: for "%D" and the letter x, `isIn` is false and
        // the name is upper case, so it fits.
        return *isIn != bool(std::isupper(uint8_t(name)));
    }

    lua_State* state_;
    std::string_view text_, pattern_;
    std::vector<Capture> captures_;
    int depth_ = 0;
    Steps steps_{state_};
};

// The size comes from Lua, so zero bytes inside the text count. A number is turned into a string
// in its place on the stack, which keeps the view valid.
std::string_view checkText(lua_State* state, int index)
{
    size_t size;
    const char* text = luaL_checklstring(state, index, &size);
    return {text, size};
}

/// From 0; negative ones count from the end, as everywhere in Lua.
size_t startAt(lua_State* state, int index, size_t size)
{
    lua_Integer start = luaL_optinteger(state, index, 1);
    // With 5 letters, -2 becomes 4 and so the index 3; -9 lies before the text and becomes its
    // beginning. A start behind the text is not cut off here, so callers must check.
    if (start < 0)
        start = std::max<lua_Integer>(start + lua_Integer(size) + 1, 1);
    return size_t(std::max<lua_Integer>(start, 1)) - 1;
}

int pushFound(lua_State* state, size_t begin, size_t end)
{
    // Lua counts from 1 and includes the last letter, so 2 and 5 become 3 and 5. An empty match at
    // 2 becomes 3 and 2.
    lua_pushinteger(state, lua_Integer(begin + 1));
    lua_pushinteger(state, lua_Integer(end));
    return 2;
}

int findPlain(lua_State* state, std::string_view text, std::string_view wanted, size_t start)
{
    auto from = text.substr(start);
    // An empty text is found right at the start, even when that is the end of the text.
    auto found = wanted.empty() ? from.data()
                                : static_cast<const char*>(memmem(from.data(), from.size(),
                                                                  wanted.data(), wanted.size()));
    if (!found)
        return lua_pushnil(state), 1;
    size_t begin = size_t(found - text.data());
    return pushFound(state, begin, begin + wanted.size());
}

/// The pattern without its "^", and whether it had one.
bool takeAnchor(std::string_view& pattern)
{
    bool isAnchored = pattern.starts_with('^');
    pattern.remove_prefix(isAnchored);
    return isAnchored;
}

template <bool isFind>
int findOrMatch(lua_State* state)
{
    auto text = checkText(state, 1), pattern = checkText(state, 2);
    size_t at = startAt(state, 3, text.size());
    // A start exactly at the end goes on, since an empty match is possible there.
    if (at > text.size())
        return lua_pushnil(state), 1;
    // Asked before the "^" is taken off, as in a plain search it is a letter like others.
    if (isFind && (lua_toboolean(state, 4) || pattern.find_first_of("^$*+?.([%-") == none))
        return findPlain(state, text, pattern, at);
    bool isAnchored = takeAnchor(pattern);
    Matcher matcher(state, text, pattern);
    do {
        size_t end = matcher.matchAt(at);
        if (end != none && isFind)
            return pushFound(state, at, end) + matcher.pushOnlyCaptures();
        if (end != none)
            return matcher.pushCaptures(at, end);
    } while (++at <= text.size() && !isAnchored);
    return lua_pushnil(state), 1;
}

/// Its upvalues: the text, the pattern, where to go on, and where the match before ended.
int nextMatch(lua_State* state)
{
    auto text = checkText(state, lua_upvalueindex(1)),
         pattern = checkText(state, lua_upvalueindex(2));
    Matcher matcher(state, text, pattern);
    auto last = lua_tointeger(state, lua_upvalueindex(4));
    for (auto at = size_t(lua_tointeger(state, lua_upvalueindex(3))); at <= text.size(); ++at) {
        size_t end = matcher.matchAt(at);
        // A match that ends where the one before did is passed over. "a*" on "aab" gives "aa",
        // skips the empty match at 2 and then gives the empty one at 3.
        if (end == none || lua_Integer(end) == last)
            continue;
        for (int i : {3, 4}) {
            lua_pushinteger(state, lua_Integer(end));
            lua_replace(state, lua_upvalueindex(i));
        }
        return matcher.pushCaptures(at, end);
    }
    return 0;
}

int eachMatch(lua_State* state)
{
    size_t size = checkText(state, 1).size();
    checkText(state, 2);
    // A start far behind the text becomes size + 1, with which the iterator ends at its first
    // call.
    size_t start = std::min(startAt(state, 3, size), size + 1);
    lua_settop(state, 2);
    lua_pushinteger(state, lua_Integer(start));
    // No match ends at -1, so the first one is not passed over.
    lua_pushinteger(state, -1);
    lua_pushcclosure(state, nextMatch, 4);
    return 1;
}

/// "%1" is a capture, "%0" the whole match.
void addFilled(lua_State* state, luaL_Buffer& result, const Matcher& matcher, size_t begin,
               size_t end)
{
    auto filling = checkText(state, 3);
    for (size_t i = 0; i < filling.size(); ++i) {
        if (filling[i] != '%') {
            luaL_addchar(&result, filling[i]);
            continue;
        }
        char c = ++i < filling.size() ? filling[i] : '\0';
        if (c == '%') {
            luaL_addchar(&result, '%');
        } else if (c == '0') {
            luaL_addlstring(&result, checkText(state, 1).data() + begin, end - begin);
        } else if (std::isdigit(uint8_t(c))) {
            matcher.pushCapture(c - '1', begin, end);
            luaL_tolstring(state, -1, nullptr); // a place is a number
            // `luaL_addvalue` takes the top of the stack, and the buffer expects nothing else to
            // be left above its own slot.
            lua_remove(state, -2);
            luaL_addvalue(&result);
        } else {
            luaL_error(state, "invalid use of '%%' in replacement string");
        }
    }
}

/// What a table or function has for the match; it stays as it is for nil and false.
void addAnswer(lua_State* state, luaL_Buffer& result, const Matcher& matcher, size_t begin,
               size_t end)
{
    // A function gets all captures, a table is asked only for the first one, and its `__index`
    // counts.
    if (lua_isfunction(state, 3)) {
        lua_pushvalue(state, 3);
        int captures = matcher.pushCaptures(begin, end);
        lua_call(state, captures, 1);
    } else {
        matcher.pushCapture(0, begin, end);
        lua_gettable(state, 3);
    }
    if (!lua_toboolean(state, -1)) {
        // Popped first, because the buffer must find the stack as it left it.
        lua_pop(state, 1);
        luaL_addlstring(&result, checkText(state, 1).data() + begin, end - begin);
        return;
    }
    if (!lua_isstring(state, -1))
        luaL_error(state, "invalid replacement value (a %s)", luaL_typename(state, -1));
    luaL_addvalue(&result);
}

int replaceMatches(lua_State* state)
{
    auto text = checkText(state, 1), pattern = checkText(state, 2);
    bool isText = lua_isstring(state, 3);
    luaL_argexpected(state, isText || lua_istable(state, 3) || lua_isfunction(state, 3), 3,
                     "string/function/table");
    // Without a limit there can be one match at each letter and one at the end: an empty pattern
    // matches "abc" 4 times.
    lua_Integer most = luaL_optinteger(state, 4, lua_Integer(text.size()) + 1), count = 0;
    bool isAnchored = takeAnchor(pattern);
    Matcher matcher(state, text, pattern);
    luaL_Buffer result;
    luaL_buffinit(state, &result);
    size_t at = 0, last = none;
    while (count < most) {
        size_t end = matcher.matchAt(at);
        // Replacing "b*" by "-" in "abc" gives "-a-c-" and 3: behind the replaced "b" the empty
        // match at 2 ends where the last one did, so the "c" is copied instead.
        if (end != none && end != last) {
            ++count;
            (isText ? addFilled : addAnswer)(state, result, matcher, at, end);
            at = last = end;
        } else if (at < text.size()) {
            luaL_addchar(&result, text[at++]);
        } else {
            break;
        }
        if (isAnchored)
            break;
    }
    if (at < text.size())
        luaL_addlstring(&result, text.data() + at, text.size() - at);
    luaL_pushresult(&result);
    lua_pushinteger(state, count);
    return 2;
}

} // namespace

void openPatterns(lua_State* state)
{
    const luaL_Reg functions[] = {{"find", findOrMatch<true>},
                                  {"match", findOrMatch<false>},
                                  {"gmatch", eachMatch},
                                  {"gsub", replaceMatches},
                                  {nullptr, nullptr}};
    // The methods of strings look into this same table, so `text:find()` gets these functions too.
    // It must exist already.
    lua_getglobal(state, LUA_STRLIBNAME);
    luaL_setfuncs(state, functions, 0);
    lua_pop(state, 1);
}

} // namespace lua
