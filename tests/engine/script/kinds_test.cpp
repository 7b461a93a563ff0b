#include "test_engine.h"

#include "engine/reflection/adapt.h"
#include "engine/reflection/hotfix.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"

#include <gtest/gtest.h>

namespace Kinds {

enum class Colour : uint8_t { Red, Green = 200 };

struct Point {
    int32_t x = 0;
    std::string name;
    bool operator==(const Point&) const = default;
    REFLECT(Point, x, name)
};

struct Animal : Referable {
    int32_t legs = 4;
    REFLECT(Animal, legs)
};

/// Takes and answers a value in every way that C++ has.
template <class T>
struct Echo : Referable {
    T value(T given)
    {
        // With a filled slot the replacement answers in place of the lines below; callOriginal
        // comes back to run them.
        HOTFIX(value, given);
        return given;
    }
    const T& constant(const T& given)
    {
        HOTFIX(constant, given);
        // The address shows whether the reference that the caller gave came through the script and
        // back, or a copy of it.
        seen = &given;
        return given;
    }
    T& place(T& given)
    {
        HOTFIX(place, given);
        seen = &given;
        return given;
    }
    bool answer(T& given)
    {
        HOTFIX(answer, given);
        given = other;
        return true;
    }
    T ask(const std::function<T(const T&)>& callback)
    {
        HOTFIX(ask, callback);
        return callback(other);
    }
    Any any(const Any& given)
    {
        HOTFIX(any, given);
        return given;
    }

    T one{}, other{};
    const void* seen = nullptr;
    REFLECT(Echo, value, constant, place, answer, ask, any, one, other)
};

/// Lets a replacement run the body that it replaces.
struct Own {
    hotfix::Slot* slot = nullptr;
    Any invoke(MoreArguments& args) const { return slot->callOriginal(args); }
    REFLECT(Own, invoke)
};

// Each name serves three times: as a method of Echo, as the end of its slot's name and as a key of
// own in the script. A method added to Echo needs its name here to be replaced.
constexpr const char* methods[] = {"value", "constant", "place", "answer", "ask", "any"};

struct Walk {
    // A constructor can't hold a fatal assertion, so the result of loading is kept in isLoaded for
    // the test to check.
    Walk()
    {
        std::string text;
        for (auto name : methods)
            text += filled("{'{0}', function(...) return own.{0}:invoke(...) end, static = true},",
                           name);
        // keep has to run before a replacement is called, since it sets the global own. use feeds
        // each result into the next call, beginning with other, so a value lost on the way shows
        // in one at the end.
        text += R"(
            {'keep', function(all) own = all end, static = true},
            {'use', function(e)
                e.one = e:value(e.other)
                e.one = e:constant(e.one)
                e.one = e:place(e.one)
                e.one = select(2, e:answer())
                e.one = e:ask(function(value) return value end)
            end, static = true})";
        isLoaded = domain->load(bytesOf("return {{name = 'hot.T', methods = {" + text + "}}}"));
    }
    Any run(std::string_view method, std::span<Any> args)
    {
        return domain->invoke(*domain->find("hot.T")->method(method), {}, args);
    }

    /// The script hands on what it gets: that must change nothing.
    template <class T>
    void replaced(const std::string& what, const T& one, const T& other)
    {
        Echo<T> echo;
        echo.other = other;
        AnyMap all;
        std::vector<Own> own;
        for (auto name : methods) {
            auto slot = hotfix::find(typeOf<Echo<T>>().name, std::string("__Hotfix_") + name);
            ASSERT_TRUE(slot) << what << name;
            own.push_back({slot});
            all[name] = own.back();
            // name is captured by value because the slot keeps the function after the loop has
            // moved on; the slots are cleared below, before this Walk can go away.
            slot->fill([this, name](std::span<Any> args) { return run(name, args); });
        }
        Any kept[] = {all};
        run("keep", kept);

        T given = one;
        EXPECT_EQ(echo.value(given), given) << what;
        const T& constant = echo.constant(given);
        EXPECT_EQ(constant, given) << what;
        if constexpr (!reflection::isPlainPointer<T>) { // which travel as what can end
            EXPECT_EQ(&constant, &given) << what;
        }
        // Sets seen back, so that place has to write it again for the check after it.
        EXPECT_EQ(std::exchange(echo.seen, nullptr), &given) << what;
        EXPECT_EQ(&echo.place(given), &given) << what;
        EXPECT_EQ(echo.seen, &given) << what;
        EXPECT_EQ(given, one) << what;
        EXPECT_TRUE(echo.answer(given)) << what;
        EXPECT_EQ(given, other) << what;
        EXPECT_EQ(echo.ask([](const T& value) { return value; }), other) << what;
        Any held = one, any = held; // without a pointer to nothing
        EXPECT_EQ(echo.any(any).type().name, any.type().name) << what;
        EXPECT_EQ(echo.any(any), any) << what;
        for (auto& one : own)
            one.slot->clear();
    }

    template <class T>
    void operator()(const std::string& what, const T& one, const T& other)
    {
        // The slots are empty at first, so the script reaches the bodies directly. Then
        // replacements wrap the same bodies, once with the given value and once with what T()
        // makes, such as 0 or an empty text.
        Echo<T> echo;
        echo.one = one;
        echo.other = other;
        Any args[] = {&echo};
        run("use", args);
        EXPECT_EQ(echo.one, other) << what;
        replaced(what, one, other);
        replaced(what + " that is empty", T(), other);
    }

    TestEngine engine;
    std::unique_ptr<IScriptDomain> domain = makeLuaDomain();
    bool isLoaded = false;
};

} // namespace Kinds

using namespace Kinds;

TEST(Script, HandsOnEveryKindOfValueInEveryDirection)
{
    Walk walk;
    ASSERT_TRUE(walk.isLoaded);
    Animal cat, dog;
    Point home{1, "home"}, work{2, "work"};
    walk("a flag", true, false);
    walk("a byte", int8_t(-5), int8_t(7));
    walk("a small number", uint16_t(65'000), uint16_t(1));
    walk("a number", 5, -7);
    walk("a long number", int64_t(5), INT64_MIN);
    // Both are above INT64_MAX, the largest integer of Lua, and must come back as the same
    // unsigned numbers.
    walk("a number beyond all signed ones", UINT64_MAX, uint64_t(1) << 63);
    walk("a fraction", 0.1f, -2.5f);
    walk("a long fraction", 0.1, 1e300);
    walk("an enumeration", Colour::Red, Colour::Green);
    walk("a text", std::string("中文"), std::string("b"));
    walk("a moment", DateTime(5), DateTime(7));
    walk("bytes", Bytes{1, 0, 2}, Bytes{3});
    walk("a list", std::vector<int64_t>{1, 2}, std::vector<int64_t>{3});
    walk("an array", Array<std::string>{"a"}, Array<std::string>{"b", "c"});
    walk("a list of records", std::vector<Point>{home}, std::vector<Point>{work, home});
    walk("a map", OrderedMap<std::string, float>{{"a", 0.1f}},
         OrderedMap<std::string, float>{{"b", 2.f}});
    walk("a record", home, work);
    walk("a number that may be missing", std::optional(5), std::optional(7));
    walk("a record that may be missing", std::optional(home), std::optional(work));
    walk("an object", Ref(&cat), Ref(&dog));
    walk("a plain pointer", Ptr(&cat), Ptr(&dog));
    // Shared pointers are equal when they hold the same address, so the record itself must come
    // back and not an equal copy.
    walk("a shared record", std::make_shared<Point>(home), std::make_shared<Point>(work));
}

namespace Kinds {

/// Takes what scripts have no kind of their own for, and tells what it got.
struct Taker : Referable {
    int32_t sum(std::span<const int32_t> all) const
    {
        return std::accumulate(all.begin(), all.end(), 0);
    }
    int32_t size(ByteView bytes) const
    {
        HOTFIX(size, bytes);
        return int32_t(bytes.size());
    }
    // std::ranges::max needs at least one item, so the body must not be run with an empty span.
    int32_t most(std::span<const int32_t> all) const
    {
        HOTFIX(most, all);
        return std::ranges::max(all);
    }
    // The zero in the middle tells whether the length is kept: a text cut there would have 1 byte,
    // not 3.
    Bytes picture() const { return {'p', 0, 'g'}; }
    char next(char letter) const { return char(letter + 1); }
    int32_t units(std::u16string_view text) const { return int32_t(text.size()); }
    std::string kind(Ptr<const Type> type) const { return std::string(type->name); }
    // Adds to what it is given, so a test can tell an argument that the script passed from one
    // that began empty: 'well ' becomes 'well found', and x = 4 with key 1 becomes 5.
    bool find(int32_t key, std::string& name, Point& point) const
    {
        name += "found";
        point.x += key;
        return true;
    }
    // Holds two answers at once. Had both shared one place, the second would overwrite the first
    // and the sum of the two x would be 2 + 2 and not 1 + 2.
    void keep(const std::function<Point&()>& next) { first = &next(), second = &next(); }

    Ptr<Point> first, second;
    REFLECT(Taker, sum, size, next, units, kind, find, keep, picture)
};

} // namespace Kinds

TEST(Script, WritesWhatItHasNoKindFor)
{
    struct {
        const char *what, *code;
        Any answer;
    } cases[] = {
        {"a list for a span", "t:sum({1, 2, 3})", 6},
        {"a text for bytes", "t:size('中')", 3},
        {"bytes, which it reads as a text", "#t.picture .. t.picture:sub(3) .. t:size(t.picture)",
         "3g3"},
        {"a text for a letter", "t:next('a')", "b"},
        {"a text for one in UTF-16", "t:units('中文')", 2},
        {"a class", "t:kind(Kinds.Taker)", "Kinds.Taker"},
        {"its name", "t:kind('Kinds.Taker')", "Kinds.Taker"},
        {"nothing for what only answers", "select(2, t:find(1))", "found"},
        {"what a method adds to", "select(2, t:find(1, 'well '))", "well found"},
        {"a record that it changes", "select(3, t:find(1, '', {x = 4})).x", 5},
        {"a table for a record that is answered by reference",
         "(function() local n = 0 t:keep(function() n = n + 1 return {x = n} end) return n end)()",
         2},
        {"too much", "select(2, pcall(t.sum, t, {}, 5))", "sum takes 1 arguments, not 2"},
        {"the wrong thing", "select(2, pcall(t.find, t, 1, '', 'x'))",
         "argument 3 of find takes Point, not text"},
    };
    Walk walk;
    registerTypes({&typeOf<Taker>()});
    Taker taker;
    for (auto& [what, code, answer] : cases) {
        auto domain = makeLuaDomain();
        // The code takes the place of {0}. A result that is a native object is turned into text,
        // so that the class in the kind cases can be compared with its name.
        std::string text = filled("{'go', function(t) local value = {0} return type(value) == "
                                  "'userdata' and tostring(value) or value end, static = true}",
                                  code);
        text = "return {{name = 'hot.T', methods = {" + text + "}}}";
        ASSERT_TRUE(domain->load(bytesOf(text))) << what;
        Any args[] = {&taker};
        EXPECT_EQ(domain->invoke(*domain->find("hot.T")->method("go"), {}, args), answer) << what;
    }
    EXPECT_EQ(taker.first->x + taker.second->x, 3); // both until the frame ends
}

TEST(Script, AWholeNumberThatIsFiredBecomesWhatItsReceiverTakes)
{
    // 200 is the value of Green and fits an int16_t; a record can't be made of a number and
    // throws.
    Any number = fired(200);
    EXPECT_EQ(number.to<Colour>(), Colour::Green);
    EXPECT_EQ(number.to<int64_t>(), 200);
    EXPECT_EQ(number.to<std::optional<int16_t>>(), 200);
    EXPECT_THROW(number.to<Point>(), BadValue);
}

TEST(Script, WhatACallLendsEndsWithIt)
{
    Walk walk;
    auto domain = makeLuaDomain();
    ASSERT_TRUE(domain->load(bytesOf(R"(return {{name = 'hot.T', methods = {
        {'keep', function(echo, point) kept = point point.x = 9 end, static = true},
        {'use', function() return kept.x end, static = true}}}})")));
    auto run = [&](const char* method, std::span<Any> args) {
        return domain->invoke(*domain->find("hot.T")->method(method), {}, args);
    };
    auto slot = hotfix::find(typeOf<Echo<Point>>().name, "__Hotfix_place");
    // The script writes 9 into the caller's point and keeps it in a global. The body then returns
    // the reference, so its address must still be that of point.
    slot->fill([&](std::span<Any> args) {
        run("keep", args);
        return slot->callOriginal(args);
    });
    Echo<Point> echo;
    Point point;
    EXPECT_EQ(&echo.place(point), &point);
    slot->clear();
    EXPECT_EQ(point.x, 9);
    // point itself still exists, but the script's hold on it ended with the call, so reading kept
    // throws.
    EXPECT_THROW(run("use", {}), ScriptError);
}

/// A span only shows what the caller has.
TEST(Script, KeepsBytesAndNoOtherSpan)
{
    TestEngine engine;
    auto domain = makeLuaDomain();
    ASSERT_TRUE(domain->load(bytesOf(R"(return {{name = 'hot.T', methods = {
        {'keep', function(taker, all) kept = all return #all end, static = true},
        {'first', function() return kept[1] end, static = true},
        {'all', function() return kept end, static = true}}}})")));
    auto run = [&](const char* method, std::span<Any> args) {
        return domain->invoke(*domain->find("hot.T")->method(method), {}, args);
    };
    Taker taker;
    auto size = hotfix::find(typeOf<Taker>().name, "__Hotfix_size");
    auto most = hotfix::find(typeOf<Taker>().name, "__Hotfix_most");
    for (auto slot : {size, most})
        slot->fill([&](std::span<Any> args) { return run("keep", args); });
    EXPECT_EQ(taker.size(bytesOf("news")), 4);
    EXPECT_EQ(run("all", {}), Any("news"));
    // The vector is gone at the end of this statement, so the kept span must refuse to be read;
    // the bytes above were kept as a text.
    EXPECT_EQ(taker.most(std::vector{7, 9}), 2);
    EXPECT_THROW(run("first", {}), ScriptError);
    for (auto slot : {size, most})
        slot->clear();
}
