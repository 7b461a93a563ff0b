/*
 * Checks how events, sets of events and stored handlers call what was subscribed. Handlers append
 * to one shared text, which shows who ran and in what order. The first tests cover order, stopping
 * and the conversion of arguments; the next change or destroy events from inside a firing. Then
 * come event sets, which create events by key and drop empty ones, and Handler, which keeps its
 * arguments. Failures of handlers are expected in the log, not as exceptions.
 */
#include "foundation/events/callback.h"
#include "foundation/events/event_set.h"
#include "foundation/log/logger.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace std::string_literals;

namespace {

// The virtual destructor makes the class polymorphic, so an error about a Monster pointer can name
// the Boss behind it.
struct Monster : Referable {
    int32_t hp = 5;
    virtual ~Monster() = default;
    REFLECT(Monster, hp)
};
struct Boss : Monster {
    REFLECT_DERIVED(Boss, Monster)
};
enum class Refresh : int32_t { Auto, Manual };

// Shared by all tests here: the fixture clears it, and plain TESTs that read it do so themselves.
std::string heard;

// Its bool result makes it a handler that can end a firing: false keeps the later ones from
// running. Those from tells() return nothing and cannot.
auto says(const char* name, bool goOn = true)
{
    return [name, goOn] {
        heard += name;
        return goOn;
    };
}
auto tells(const char* name)
{
    return [name] { heard += name; };
}

struct EventFiring : testing::Test {
    EventFiring() { heard.clear(); }
    CommonBase::Event event;
};

} // namespace

TEST_F(EventFiring, CallsHigherGroupsFirstAndKeepsTheOrderWithin)
{
    // False says that there was no handler to call.
    EXPECT_FALSE(event.fireEvent());
    event.Subscribe(tells("a"));
    event.subscribe(5, says("top "));
    event.Subscribe(tells("b"));
    // Runs before "a", though added later: handlers without a group belong to one below 0.
    event.Subscribe(0, tells("zero "));
    event.Subscribe(tells("c"));
    // Handlers without parameters are called all the same; the arguments are dropped.
    EXPECT_TRUE(event.fireEvent(1, "dropped"));
    EXPECT_EQ(heard, "top zero abc");
    EXPECT_EQ(event.Count(), 5);
}

TEST_F(EventFiring, EndsAFiringOnlyForABoolHandler)
{
    event.Subscribe(tells("low"));
    auto stopper = event.subscribe(1, says("stop ", false));
    // A firing that was cut short still counts as fired; the result does not tell that "low" was
    // left out.
    EXPECT_TRUE(event.fireEvent());
    EXPECT_EQ(heard, "stop ");
    stopper->disconnect();
    EXPECT_TRUE(event.fireEvent());
    EXPECT_EQ(heard, "stop low");
}

TEST_F(EventFiring, AnEmptyHandlerIsNotConnectedAndLeaves)
{
    auto empty = event.Subscribe(Shared<CommonBase::IAction>());
    // The empty handler takes a place in the count until it is disconnected, yet a firing finds
    // nothing to call.
    EXPECT_FALSE(empty->connected() || event.fireEvent());
    EXPECT_EQ(event.Count(), 1);
    empty->disconnect();
    EXPECT_EQ(event.Count(), 0);
}

TEST_F(EventFiring, ConvertsTheArgumentOrSaysWhyNot)
{
    Boss boss;
    Ref<Monster> gone;
    auto shared = std::make_shared<Monster>();
    // One row per conversion: what the handler should add to the text, and the error to expect, or
    // null for none. Numbers are not widened, so an int32 does not reach an int64 handler. A null
    // argument becomes an empty Ref or an empty text, but no number.
    struct {
        const char* what;
        Any argument;
        CommonBase::Call handler;
        const char* expected;
        const char* error;
    } cases[] = {
        {"a number", 7, CommonBase::plainCall([](int32_t x) { heard += std::to_string(x); }), "7",
         nullptr},
        {"an int32 is no int64", 7, CommonBase::plainCall([](int64_t) { heard += "no"; }), "",
         "type int not to long method target:null Event"},
        {"an object of another class", static_cast<Monster*>(&boss),
         CommonBase::plainCall([](int32_t) { heard += "no"; }), "", "type Boss not to int"},
        {"a text", "abc", CommonBase::plainCall([](const std::string& x) { heard += x; }), "abc",
         nullptr},
        {"a text in place", "abc", CommonBase::plainCall([](std::string_view x) { heard += x; }),
         "abc", nullptr},
        {"a derived object through a pointer", &boss,
         CommonBase::plainCall([](Monster* m) { heard += std::to_string(m->hp); }), "5", nullptr},
        {"... into a Ref", &boss,
         CommonBase::plainCall([](Ref<Monster> m) { heard += std::to_string(m->hp); }), "5",
         nullptr},
        {"... as itself", shared,
         CommonBase::plainCall([](const Monster& m) { heard += std::to_string(m.hp); }), "5",
         nullptr},
        {"none is an empty Ref", nullptr,
         CommonBase::plainCall([](Ref<Monster> m) { heard += m ? "some" : "none"; }), "none",
         nullptr},
        {"none is an empty text", nullptr,
         CommonBase::plainCall([](const std::string& x) { heard += "<" + x + ">"; }), "<>",
         nullptr},
        {"none is no number", nullptr, CommonBase::plainCall([](int32_t) { heard += "no"; }), "",
         "a value of void is no int"},
        {"an enumeration", Refresh::Manual,
         CommonBase::plainCall([](Refresh x) { heard += toText(x); }), "Manual", nullptr},
        {"anything", 2.5, CommonBase::plainCall([](const Any& x) { heard += x.text(); }), "2.5",
         nullptr},
    };
    for (auto& [what, argument, handler, expected, error] : cases) {
        heard.clear();
        if (error)
            expectError(error);
        for (auto part : {"a value of int", "Monster"})
            allowError(part);
        CommonBase::Event event;
        event.add(-1, handler);
        // Follows the tested handler in the same group, so the "+" shows that a failed conversion
        // does not end the firing.
        event.Subscribe(tells("+"));
        EXPECT_TRUE(event.fireEvent(argument)) << what;
        EXPECT_EQ(heard, expected + "+"s) << what;
    }
}

TEST_F(EventFiring, NamesTheHandlerThatMissesItsArguments)
{
    // These five need arguments and the firing gives none, so they are skipped with an error each.
    // The two-valued ones do not end the firing by that, and "on" is still reached.
    event.Subscribe([](int32_t) { heard += "no"; });
    event.subscribe([](int32_t) { return true; });
    event.Subscribe([](int32_t, const std::string&) { heard += "no"; });
    event.subscribe([](int32_t, bool) { return true; });
    event.subscribe([](int32_t, int32_t) { return true; });
    event.Subscribe(tells("on"));
    // The wording depends on the kind of handler: with or without a bool result, and with one or
    // two parameters. Even the space after the comma differs, so the texts must be kept exactly.
    expectError("Subscriber<int> Method:method target:null ");
    expectError("Subscriber<int>() Method:");
    expectError("Subscriber<int, basic_string<char>>.Subscriber Method:");
    expectError("Subscriber<int,bool>.Subscriber Method:");
    expectError("Subscriber<int,int>.Subscriber Method:");
    EXPECT_TRUE(event.fireEvent());
    EXPECT_EQ(heard, "on");
}

TEST_F(EventFiring, SurvivesWhatHandlersDo)
{
    expectError("broken");
    // Declared ahead, since the first handler uses them by reference and runs after they are
    // assigned.
    CommonBase::IConnection own, later, neighbour;
    // Ends itself and its neighbour and adds a third while running. Its captures must live until
    // the call returns, the neighbour must not be called any more, and the new handler has to wait
    // for the next firing.
    own = event.Subscribe([&, held = std::make_shared<int>(7)] {
        own->disconnect();
        neighbour->disconnect();
        later = event.Subscribe(tells("later "));
        heard += std::to_string(*held) + " "; // still there
    });
    neighbour = event.Subscribe(tells("never "));
    event.Subscribe([] { throw std::runtime_error("broken"); });
    event.Subscribe(tells("last "));
    EXPECT_TRUE(event.fireEvent());
    EXPECT_EQ(heard, "7 last ");
    own->disconnect();
    // A second disconnect changes nothing: the throwing handler, "last " and "later " remain.
    EXPECT_EQ(event.Count(), 3);

    event.Release();
    // Release empties the event without telling the connections, so one may still call itself
    // connected and be disconnected afterwards.
    EXPECT_TRUE(event.Count() == 0 && later->connected());
    EXPECT_FALSE(event.fireEvent());
    later->disconnect();

    auto mortal = std::make_unique<CommonBase::Event>();
    // Destroys the event during its own firing. The second handler is still called, and the
    // connection can be ended when its event is gone.
    auto late = mortal->Subscribe([&] { mortal.reset(); });
    mortal->Subscribe(tells("after the end"));
    mortal->fireEvent();
    EXPECT_TRUE(heard.ends_with("after the end"));
    late->disconnect();
}

TEST_F(EventFiring, FreesAHandlerThatHoldsItsOwnConnection)
{
    // The handler holds the connection and the connection leads to the handler, a ring that would
    // keep both alive for ever. Disconnecting has to break it, even from within the call.
    auto watched = std::make_shared<int>();
    auto own = std::make_shared<CommonBase::IConnection>();
    *own = event.Subscribe([own, watched] { (*own)->disconnect(); });
    event.fireEvent();
    // One owner left, the local variable, proves that the handler and its captures are gone.
    EXPECT_EQ(watched.use_count(), 1);
}

TEST(EventSet, KeepsAnEventWhileItHasSubscribers)
{
    heard.clear();
    CommonBase::EventSet<std::string> set;
    set.fireEvent("a");
    // Firing an unknown key does not create an event for it.
    EXPECT_FALSE(set.isEventPresent("a"));
    auto a = set.Subscribe("a", tells("a"));
    a->disconnect();
    // Disconnecting leaves the empty event in the set; the next firing finds it empty and removes
    // it.
    EXPECT_TRUE(set.isEventPresent("a"));
    set.fireEvent("a");
    EXPECT_FALSE(set.isEventPresent("a"));

    set.isMuted = true;
    auto old = set.Subscribe("a", 3, tells("old"));
    // Muted, the set calls nobody, so "old" never shows up in the text.
    set.fireEvent("a");
    set.isMuted = false;
    set.removeEvent("a");
    set.Subscribe("a", tells("new"));
    // The removed event's connection keeps its state and group. Ending it must not touch the new
    // event under the same key, so "new" is still heard.
    EXPECT_TRUE(old->connected() && old->group == 3);
    old->disconnect();
    set.fireEvent("a", 1, 2);
    EXPECT_EQ(heard, "new");
}

TEST(EventSet, KeepsWhoSubscribesAnewDuringTheLastFiring)
{
    heard.clear();
    CommonBase::EventSet<uint64_t> set;
    CommonBase::IConnection own;
    // The inner firing removes the emptied event, and Subscribe then makes a new one under the
    // same key. When the outer firing ends, it must not remove that one; the second firing proves
    // that it is there.
    own = set.Subscribe(1, [&] {
        own->disconnect();
        set.fireEvent(1); // the event is empty and goes
        set.Subscribe(1, tells("anew"));
    });
    set.fireEvent(1);
    EXPECT_EQ(heard, "");
    set.fireEvent(1);
    EXPECT_EQ(heard, "anew");
}

TEST(EventSet, MayDieInItsOwnFiring)
{
    auto set = std::make_unique<CommonBase::EventSet<std::string>>();
    // Once the handler has destroyed the set, the firing may not touch it again on its way out.
    CommonBase::IConnection own = set->Subscribe("death", [&] {
        own->disconnect();
        set.reset();
    });
    set->fireEvent("death");
    EXPECT_FALSE(set);
}

TEST(EventSetM, ServesManyThreads)
{
    CommonBase::EventSetM<int32_t> set;
    std::atomic<int> calls = 0;
    {
        // The threads are joined at the end of this block, so the checks below see the final
        // state.
        std::vector<std::jthread> threads;
        for (int t = 0; t < 4; ++t)
            threads.emplace_back([&] {
                for (int i = 0; i < 300; ++i) {
                    auto own = set.Subscribe(
                        i % 3, [&, value = std::string("held")] { calls += int(value.size()); });
                    set.fireEvent(i % 3);
                    own->disconnect();
                }
            });
    }
    // Each firing reaches at least the thread's own handler, which adds the 4 letters of "held": 4
    // threads * 300 rounds * 4 = 4800. Handlers of other threads may be called as well, so there
    // is no exact number.
    EXPECT_GE(calls, 4 * 300 * 4);
    // The last step on a key is a disconnect, not a firing, so its empty event stays.
    EXPECT_TRUE(set.isEventPresent(1));
    EXPECT_EQ(set.getEvent(1, false)->Count(), 0);
}

TEST(Handler, RunsWithItsStoredArguments)
{
    heard.clear();
    expectError("out of it");
    // A handler with nothing in it, or with an empty function, does nothing when called.
    CommonBase::Handler().OnCall();
    CommonBase::Handler(std::function<void()>()).OnCall();
    // The arguments are stored with the function and serve every call; 1 converts to
    // Refresh::Manual.
    CommonBase::Handler handler(
        [](const std::string& x, int32_t y) { heard += x + toText(Refresh(y)); }, "x", 1);
    handler.OnCall();
    handler.OnCall();
    // The exception ends up in the log and does not leave OnCall.
    CommonBase::Handler([] { throw std::runtime_error("out of it"); }).OnCall();
    EXPECT_EQ(heard, "xManualxManual");
}

/// Else all timers and all listeners of a running client fail at the same place.
TEST_F(EventFiring, TheLogSaysWhichCallbackFailed)
{
    Logger::heard = [](Logger::Level, const std::string& text) { heard += text; };
    auto fails = [] { throw std::runtime_error("lost"); };
    event.Subscribe(fails);
    event.fireEvent();
    CommonBase::Handler(fails).OnCall();
    // Names the function that the callback was written in. It contains the names of the fixture
    // and the test, so renaming either means changing this text.
    auto culprit = ", EventFiring_TheLogSaysWhichCallbackFailed_Test.TestBody Source:";
    auto first = heard.find(culprit);
    // Looks for a second mention after the first, as the event and the Handler must both name the
    // place. If there is no first, npos + 1 is 0 and this search fails too.
    EXPECT_NE(heard.find(culprit, first + 1), heard.npos) << heard;
}
