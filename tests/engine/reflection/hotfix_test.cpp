/*
 * Checks that a method with a HOTFIX line can be replaced at run time and restored. hotfix::find
 * gives the slot for a class and a method name, fill puts in a replacement that gets its arguments
 * as a span of Any, callOriginal runs the method's own body and clear takes the replacement out.
 * For a method of an object, args[0] is the object and the parameters follow; a static one starts
 * with its parameters. Slots outlive the tests, so each test has to clear what it fills, mostly by
 * letting a Filled go out of scope.
 */
#include "log_guard.h"

#include "engine/reflection/hotfix.h"

#include <gtest/gtest.h>

namespace Shop {

// Shared by all tests here, so a test clears it before it counts on its content.
std::string trace;

class Counter {
public:
    // The hook stands in the body, after total is set, so a replacement already finds the start
    // value in the object.
    explicit Counter(int32_t start = 0) : total(start) { HOTFIX_CTOR(start); }
    virtual ~Counter() = default;

    int32_t add(int32_t amount)
    {
        HOTFIX(add, amount);
        return total += amount;
    }
    int32_t twice() const
    {
        HOTFIX(twice);
        return total * 2;
    }
    virtual std::string name()
    {
        HOTFIX(name);
        return "counter";
    }
    void play(int32_t times)
    {
        HOTFIX(play, times);
        trace += "times ";
    }
    void play(const std::string& song)
    {
        HOTFIX(play, song);
        trace += song + " ";
    }
    void play(const std::string& song, int32_t times)
    {
        HOTFIX(play, song, times);
        trace += "both ";
    }
    // This returns a reference, so the text of a replacement needs a place that outlives the call.
    const std::string& label()
    {
        HOTFIX(label);
        return label_;
    }
    // out is a reference that is not const, so what a replacement leaves in args[2] has to reach
    // the caller's string.
    bool tryGet(int32_t key, std::string& out)
    {
        HOTFIX(tryGet, key, out);
        out = "own";
        return key == 1;
    }
    void change(const std::function<void()>& now)
    {
        HOTFIX(change, now);
        now();
    }
    static int32_t count(int32_t a)
    {
        HOTFIX_STATIC(count, a);
        return a + 1;
    }

    int32_t total;
    REFLECT(Counter, total)

private:
    std::string label_ = "label";
};

class Special : public Counter {
public:
    std::string name() override
    {
        HOTFIX(name);
        // The qualified call goes to the body in Counter and so passes the slot of Counter as
        // well.
        return "special " + Counter::name();
    }
    REFLECT_DERIVED(Special, Counter)
};

/// Fills a slot for as long as it lives.
struct Filled {
    Filled(const char* name, hotfix::Replacement replacement, const char* owner = "Shop.Counter")
        : slot(hotfix::find(owner, name))
    {
        if (slot)
            slot->fill(std::move(replacement));
        else
            ADD_FAILURE() << "no slot " << name;
    }
    ~Filled() { slot->clear(); }
    hotfix::Slot* slot;
};

} // namespace Shop

using namespace Shop;

TEST(Hotfix, ReplacesEveryKindOfMethod)
{
    Special object;
    object.total = 10;
    Counter& counter = object;
    {
        hotfix::Slot* slot = hotfix::find("Shop.Counter", "__Hotfix_add"); // has never run yet
        Filled add("__Hotfix_add", [slot](std::span<Any> args) {
            args[1] = args[1].to<int32_t>() * 100;
            return slot->callOriginal(args);
        });
        // The 1 becomes 100 on its way into the original, which adds it to the 10: 110.
        EXPECT_EQ(counter.add(1), 110);
        EXPECT_EQ(object.total, 110);

        Filled twice("__Hotfix_twice",
                     [](std::span<Any> args) -> Any { return args[0].as<Counter>()->total + 1; });
        // total is 110 by now, so the replacement gives 111, where the own body would give 220.
        EXPECT_EQ(std::as_const(counter).twice(), 111);

        Filled label("__Hotfix_label", [](std::span<Any>) -> Any { return "new"; });
        EXPECT_EQ(counter.label(), "new");

        Filled count("__Hotfix_count", [](std::span<Any> args) -> Any {
            // A static method has no object in front, so args[0] is a. The original makes 4 + 1 =
            // 5, doubled to 10.
            return hotfix::find("Shop.Counter", "__Hotfix_count")
                       ->callOriginal(args)
                       .to<int32_t>() *
                   2;
        });
        EXPECT_EQ(Counter::count(4), 10);

        Filled out("__Hotfix_tryGet", [](std::span<Any> args) -> Any {
            args[2] = "replaced";
            return true;
        });
        std::string text;
        EXPECT_TRUE(counter.tryGet(7, text));
        EXPECT_EQ(text, "replaced");
        EXPECT_TRUE(out.slot->hasOutParameter());
        EXPECT_FALSE(label.slot->hasOutParameter());

        Filled constructor("_c__Hotfix_ctor", [](std::span<Any> args) -> Any {
            args[0].as<Counter>()->total += 1000;
            return {};
        });
        // The constructor has set 5 before the replacement adds 1000.
        EXPECT_EQ(Counter(5).total, 1005);
    }
    // The end of the block has emptied all slots, so the own body adds a plain 1 to 110.
    EXPECT_EQ(counter.add(1), 111);
    EXPECT_EQ(Counter(5).total, 5);
    EXPECT_EQ(counter.label(), "label");
}

TEST(Hotfix, AVirtualOriginalIsTheOneOfItsOwnClass)
{
    Special object;
    auto slot = hotfix::find("Shop.Counter", "__Hotfix_name");
    Filled base("__Hotfix_name", [slot](std::span<Any> args) -> Any {
        // The original has to be the body in Counter even though the object is a Special. A
        // virtual call would go through Special::name and from there into Counter::name again.
        return "new " + slot->callOriginal(args).to<std::string>();
    });
    EXPECT_EQ(object.name(), "special new counter");
}

TEST(Hotfix, AMethodOfABaseIsReplacedForOneClassAlone)
{
    Counter counter(1);
    Special special;
    special.total = 1;
    auto slot = hotfix::find("Shop.Special", "__Hotfix_add"); // written in the base
    ASSERT_TRUE(slot);
    slot->fill([slot](std::span<Any> args) { return slot->callOriginal(args).to<int32_t>() * 10; });
    // The slot of Special leaves a plain Counter alone: 1 + 1 = 2. Special also gets 2 from the
    // original, times 10.
    EXPECT_EQ(counter.add(1), 2);
    EXPECT_EQ(special.add(1), 20);
    {
        Filled all("__Hotfix_add", [](std::span<Any>) -> Any { return -1; });
        EXPECT_EQ(counter.add(1), -1);
        // The slot of the derived class goes before the one of the base. Its callOriginal runs the
        // real body, not the base's replacement: 2 + 1 = 3, times 10.
        EXPECT_EQ(special.add(1), 30);
    }
    // Filled by hand above, so it has to be emptied by hand. After that 3 + 1 = 4 shows the own
    // body again.
    slot->clear();
    EXPECT_EQ(special.add(1), 4);
}

TEST(Hotfix, NumbersOverloadsByCountThenTypes)
{
    Counter counter;
    trace.clear();
    auto write = [](const char* text) {
        return [text](std::span<Any>) -> Any {
            trace += text;
            return {};
        };
    };
    // Fewer parameters come first, and types settle a tie: the int32_t is 0, the string 1 and the
    // pair 2. The calls below run from last to first, hence "2 1 0 ".
    Filled first("__Hotfix_play_0", write("0 ")), second("__Hotfix_play_1", write("1 ")),
        third("__Hotfix_play_2", write("2 "));
    counter.play("song", 2);
    counter.play("song");
    counter.play(2);
    EXPECT_EQ(trace, "2 1 0 ");
    // An overloaded method has no slot under its bare name.
    EXPECT_EQ(hotfix::find("Shop.Counter", "__Hotfix_play"), nullptr);
}

TEST(Hotfix, OtherThreadsRunTheOwnBody)
{
    Counter counter;
    Filled add("__Hotfix_add", [](std::span<Any>) -> Any { return -1; });
    int32_t result = 0;
    // The replacement would give -1, but it is passed over on this thread: 0 + 3 = 3. The join
    // makes result ready to read.
    std::thread([&] { result = counter.add(3); }).join();
    EXPECT_EQ(result, 3);
}

TEST(Hotfix, AFailureReachesTheCaller)
{
    Counter counter;
    Filled add("__Hotfix_add", [](std::span<Any>) -> Any { throw std::runtime_error("script"); });
    EXPECT_THROW(counter.add(1), std::runtime_error);
    // A text is no int32_t, so the conversion of the result fails in the call itself.
    Filled wrong("__Hotfix_twice", [](std::span<Any>) -> Any { return "text"; });
    EXPECT_THROW(counter.twice(), BadValue);
}

TEST(Hotfix, TheOriginalMayChangeItsSlot)
{
    Counter counter;
    int32_t replaced = 0;
    auto slot = hotfix::find("Shop.Counter", "__Hotfix_change");
    auto replacement = [&](std::span<Any> args) {
        ++replaced;
        return slot->callOriginal(args);
    };
    slot->fill(replacement);
    // The slot is emptied while the replacement inside it is still running. That call has to
    // finish, and the next one finds the own body, so the count stays at 1.
    counter.change([&] { slot->clear(); });
    counter.change([] {});
    EXPECT_EQ(replaced, 1);

    std::function<void()> fill = [&] { slot->fill(replacement); };
    Any args[] = {&counter, fill};
    // Now the other way round: the original fills its empty slot from within. This call is not
    // counted, the next one is, which makes 2.
    slot->callOriginal(args);
    counter.change([] {});
    EXPECT_EQ(replaced, 2);
    slot->clear();
}

namespace Shop {

/// Ends its till, also while it is destroyed.
class Clerk : public Referable {
public:
    ~Clerk() { Release(); }
    void Release()
    {
        HOTFIX(Release);
        trace += "released ";
    }
    int32_t wage()
    {
        HOTFIX(wage);
        return 3;
    }
    // The object comes in as a parameter here, and a static method looks at that one too: an ended
    // Clerk brings back the own body.
    static int32_t tip(Ptr<Clerk> from)
    {
        HOTFIX_STATIC(tip, from);
        return 1;
    }
    // Ends the life but leaves the memory in place, so a test can still call methods on the
    // object.
    void retire() { endLife(); }
};

} // namespace Shop

/// No exception can leave a destructor.
TEST(Hotfix, AReplacedEndThatFailsLeavesTheObjectEnded)
{
    auto slot = hotfix::find("Shop.Clerk", "__Hotfix_Release");
    expectError("no till");
    // The replacement fails once before and once after running the original. Either way "released
    // " must appear exactly once: the own body steps in if it has not run yet, and is not repeated
    // if it has.
    for (bool callsFirst : {false, true}) {
        slot->fill([=](std::span<Any> args) -> Any {
            if (callsFirst)
                slot->callOriginal(args);
            throw std::runtime_error("no till");
        });
        Shop::trace.clear();
        delete new Shop::Clerk;
        EXPECT_EQ(Shop::trace, "released ") << callsFirst;
    }
    slot->clear();
}

TEST(Hotfix, WhatHasEndedRunsItsOwnBody)
{
    auto four = [](std::span<Any>) { return Any(4); };
    Filled wage("__Hotfix_wage", four, "Shop.Clerk"), tip("__Hotfix_tip", four, "Shop.Clerk");
    Clerk clerk;
    EXPECT_EQ(clerk.wage(), 4);
    EXPECT_EQ(Clerk::tip(&clerk), 4);
    clerk.retire();
    // With both slots still filled, the ended object gets its own results, 3 and 1, instead of 4.
    EXPECT_EQ(clerk.wage(), 3);
    EXPECT_EQ(Clerk::tip(&clerk), 1);
    EXPECT_EQ(Clerk::tip(nullptr), 4); // which is no end
}
