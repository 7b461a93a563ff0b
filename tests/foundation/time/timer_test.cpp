/*
 * Exercises qTimer::TimerMgr and the helpers around it with a clock that stands still until a test
 * moves it. Register stores a callback with its delay and count and returns an id, and CheckTimer
 * fires what is due; after() moves the clock, checks once and returns the names that rang. Day,
 * week and month timers follow the calendar instead, and the CommonBase::Help functions count such
 * boundaries between two times. SimpleTimer, SingleTimer and TimerHandler register with a manager
 * on behalf of an owner.
 */
#include "engine/time/clock.h"
#include "foundation/time/owner_timer.h"
#include "log_guard.h"

#include <gtest/gtest.h>

namespace {

constexpr int64_t second = 10'000'000;

std::string rung;

// Keeps the bare pointer, so the name has to outlive the timer; string literals do.
auto rings(const char* name)
{
    return [name] { rung += name; };
}

DateTime at(int32_t year, int32_t month, int32_t day, int32_t hour = 0, int32_t minute = 0,
            int32_t seconds = 0)
{
    return calendar::dateTime({year, month, day, hour, minute, seconds});
}

/// A manager whose clock the test moves.
struct Timer : testing::Test {
    int64_t now = 1000 * second;
    qTimer::TimerMgr mgr{std::make_shared<qTimer::GetTime>([this] { return now; })};

    Timer()
    {
        rung.clear();
        Clock::setRealTime(1); // the calendar stands still
    }
    ~Timer()
    {
        calendar::reset();
        Clock::reset();
    }
    std::string after(double seconds)
    {
        rung.clear();
        now += int64_t(seconds * second);
        mgr.CheckTimer();
        return rung;
    }
};

} // namespace

TEST_F(Timer, FiresAsOftenAsItIsTold)
{
    int32_t id = mgr.Register(1, 3, rings("a"));
    EXPECT_EQ(id, 1);
    EXPECT_EQ(after(0.9999999), "");
    EXPECT_EQ(after(5), "a"); // late, but only once
    // The next firing counts from the late check, not from the time it was due: 0.9 seconds later
    // is too early, 1.0 is right.
    EXPECT_EQ(after(0.9), "");
    EXPECT_EQ(after(0.1), "a");
    EXPECT_TRUE(mgr.has(id));
    EXPECT_EQ(after(1), "a");
    EXPECT_FALSE(mgr.has(id) || mgr.Cancel(id) || mgr.has(0) || mgr.Cancel(0));

    // Counts of 0 and -1 fire once, like 1.
    mgr.Register(0.5f, 0, rings("zero "));
    mgr.Register(0.5f, -1, rings("less "));
    // A first delay of 0.5, then an interval of 2 seconds, hence the second call at 2.5.
    mgr.Register(0.5f, 2, 2, rings("first "));
    mgr.Register(
        0.5f, 1, [](std::string a, int32_t b) { rung += a + std::to_string(b); }, "x", 7);
    mgr.Register(0.5f, 1, std::function<void()>());
    EXPECT_EQ(mgr.Add(0, 0, 1, {}), 0);
    EXPECT_EQ(after(0.5), "zero less first x7");
    EXPECT_EQ(after(1.9), "");
    EXPECT_EQ(after(0.1), "first ");
    EXPECT_EQ(after(9), "");
}

TEST_F(Timer, CountsSecondsInSinglePrecision)
{
    // 0.7f is slightly less than 0.7 and makes about 6'999'999.88 ticks. Single precision rounds
    // the product to 7'000'000, so the timer is not yet due one tick earlier.
    mgr.Register(0.7f, 1, rings("due"));
    now += 6'999'999;
    EXPECT_EQ(after(0), "");
    ++now;
    EXPECT_EQ(after(0), "due");
    // Far beyond the range of int64_t ticks; it has to stay in the future rather than wrap round.
    mgr.Register(1e30f, 1, rings("never"));
    EXPECT_EQ(after(1e9), "");
}

TEST_F(Timer, LetsACallbackDoAnything)
{
    expectError("each time");
    int32_t neighbour = 0;
    mgr.Register(1, 1, [&] {
        rung += mgr.Cancel(neighbour) ? "cancelled " : "? ";
        // Due at once, yet it waits for the next check and does not join this one.
        mgr.Register(0, 1, rings("next check"));
    });
    neighbour = mgr.Register(1, 5, rings("never "));
    mgr.Register(1, 2, [] { throw std::runtime_error("each time"); });
    int32_t own = 0;
    own = mgr.Register(1, 9, [&, held = std::make_shared<int>(5)] {
        mgr.Cancel(own);
        // Reads the captured value after the timer has cancelled itself: the closure must live
        // until it returns.
        rung += std::to_string(*held) + " ";
    });
    EXPECT_EQ(after(1), "cancelled 5 ");
    EXPECT_EQ(after(0), "next check");

    mgr.Register(1, 9, [&, held = std::make_shared<int>(6)] {
        mgr.Release();
        // Registered after Release inside the same callback, so it survives. Its id is last + 1,
        // which makes the next one last + 2.
        mgr.Register(1, 1, rings("after the release"));
        rung += std::to_string(*held);
    });
    int32_t last = mgr.Register(1, 9, rings("never"));
    EXPECT_EQ(after(1), "6");
    EXPECT_FALSE(mgr.has(last));
    EXPECT_EQ(after(1), "after the release");
    EXPECT_EQ(mgr.Register(1, 1, rings("")), last + 2); // ids go on
}

TEST_F(Timer, MayBeCheckedByACallback)
{
    mgr.Register(1, 1, [&] {
        rung += "a";
        mgr.CheckTimer();
    });
    mgr.Register(1, 1, rings("b"));
    mgr.Register(1, 2, rings("c"));
    // The inner check fires "b" and "c"; the outer one must not repeat them.
    EXPECT_EQ(after(1), "abc");
    EXPECT_EQ(after(1), "c");
}

TEST_F(Timer, MayDestroyTheManager)
{
    auto mortal = std::make_unique<qTimer::TimerMgr>();
    for (int i = 0; i < 2; ++i)
        mortal->Register(0, 9, [&, held = std::make_shared<int>(7)] {
            // The manager goes while its CheckTimer is running: the second callback does not run,
            // and the current closure keeps its value, so "7" is heard once.
            mortal.reset();
            rung += std::to_string(*held);
        });
    mortal->CheckTimer();
    EXPECT_EQ(rung, "7");
}

TEST_F(Timer, FollowsTheDevicesCalendar)
{
    struct {
        const char* what;
        DateTime now;
        std::function<void(qTimer::TimerMgr&)> add;
        std::vector<DateTime> due; // after a check just before each
    } cases[] = {
        {"today, still ahead",
         at(2024, 6, 9, 4, 59, 59),
         [](auto& mgr) { mgr.RegisterDay(5, 0, 0, 9, rings("!")); },
         {at(2024, 6, 9, 5), at(2024, 6, 10, 5)}},
        {"today is over",
         at(2024, 6, 9, 5),
         [](auto& mgr) { mgr.RegisterDay(5, 0, 0, 9, rings("!")); },
         {at(2024, 6, 10, 5)}},
        {"a Sunday is the week's last day",
         at(2024, 6, 9, 4),
         [](auto& mgr) { mgr.RegisterWeek(7, 5, 0, 0, 9, rings("!")); },
         {at(2024, 6, 9, 5), at(2024, 6, 16, 5)}},
        {"this month",
         at(2024, 12, 9),
         [](auto& mgr) { mgr.RegisterMonth(15, 1, 2, 3, rings("!")); },
         {at(2024, 12, 15, 1, 2, 3)}},
        {"December turns into January",
         at(2024, 12, 15, 1, 2, 3),
         [](auto& mgr) { mgr.RegisterMonth(15, 1, 2, 3, rings("!")); },
         {at(2025, 1, 15, 1, 2, 3)}},
        {"a day of the year that is past",
         at(2024, 6, 9),
         [](auto& mgr) { mgr.RegisterMonth(1, 1, 0, 0, 0, rings("!")); },
         {at(2024, 6, 9)}},
    };
    for (auto& [what, start, add, due] : cases) {
        calendar::set(start);
        qTimer::TimerMgr mgr;
        add(mgr);
        for (auto& moment : due) {
            rung.clear();
            // The last case is due at its own start, so it has no earlier moment to check.
            if (moment > start) {
                calendar::set({moment.ticks - 1});
                mgr.CheckTimer();
                EXPECT_EQ(rung, "") << what;
            }
            calendar::set(moment);
            mgr.CheckTimer();
            EXPECT_EQ(rung, "!") << what;
        }
    }
    calendar::set(at(2024, 6, 9));
    // June has no 31st, and the date is refused instead of moved.
    EXPECT_THROW(mgr.RegisterMonth(31, 0, 0, 0, rings("")), std::out_of_range);
}

TEST(CalendarHelp, CountsBoundaries)
{
    using namespace CommonBase::Help;
    // Weeks run from Monday to Sunday: 9 June 2024 is a Sunday, so its Monday is the 3rd. Day 7 is
    // the Sunday that ends the week, day 0 the one just before it begins.
    EXPECT_EQ(GetWeekTime(at(2024, 6, 9, 10), 1, 5, 0, 0), at(2024, 6, 3, 5));
    EXPECT_EQ(GetWeekTime(at(2024, 6, 9, 10), 7, 5, 0, 0), at(2024, 6, 9, 5));
    EXPECT_EQ(GetWeekTime(at(2024, 6, 10), 1, 5, 0, 0), at(2024, 6, 10, 5));
    EXPECT_EQ(GetWeekTime(at(2024, 6, 10), 0, 5, 0, 0), at(2024, 6, 9, 5));
    struct {
        DateTime from, to;
        int32_t days, mondays, firsts;
    } cases[] = {
        {at(2024, 6, 3, 3), at(2024, 6, 3, 12), 1, 1, 0},
        {at(2024, 6, 3, 6), at(2024, 6, 3, 12), 0, 0, 0},
        {at(2024, 6, 3, 6), at(2024, 6, 5, 5), 2, 0, 0},
        {at(2024, 6, 3, 5), at(2024, 6, 3, 5), 1, 1, 0},
        {at(2024, 6, 3, 5), at(2024, 6, 1, 5), 0, 0, 0},
        {at(2024, 6, 1, 5), at(2025, 7, 1, 5), 396, 57, 14},
        {{0}, at(9999, 11, 30), 3652027, 521719, 119987},
    };
    // Both ends count: from 5:00 to 5:00 on the same Monday gives 1 day and 1 Monday, while a
    // range that runs backwards gives 0. From 1 June 2024 to 1 July 2025 there are 395 days, so
    // 396 boundaries, and 14 firsts of a month.
    for (auto& [from, to, days, mondays, firsts] : cases) {
        EXPECT_EQ(GetTotalNumDay(from, to, 5, 0, 0), days);
        EXPECT_EQ(GetTotalNumWeek(from, to, 1, 5, 0, 0), mondays);
        EXPECT_EQ(GetTotalNumMonth(from, to, 1, 5, 0, 0), firsts);
    }
}

TEST_F(Timer, EndsWithItsOwner)
{
    struct Panel : Referable {
        explicit Panel(qTimer::TimerMgr& mgr) : timer(&mgr) {}
        qTimer::SimpleTimer timer;
        const char* name = "panel ";
    };
    auto panel = std::make_unique<Panel>(mgr);
    int32_t id = 0;
    // On its last firing the timer is already gone when the callback runs.
    id = panel->timer.Register(1, 2, [&] { rung += panel->timer.has(id) ? "on " : "last "; });
    EXPECT_EQ(after(1), "on ");
    EXPECT_EQ(after(1), "last ");

    int32_t stays = panel->timer.Register(1, 0, rings("once "));
    EXPECT_EQ(after(1), "once ");
    // The owner keeps the id after the manager has dropped the finished timer.
    EXPECT_TRUE(panel->timer.has(stays) && !mgr.has(stays));

    // The callback destroys the panel it belongs to, so the name is read first; the panel's other
    // timer ends with it.
    id = panel->timer.Register(1, 9, [&, self = Ref(panel.get())] {
        rung += self->name;
        panel.reset();
    });
    panel->timer.Register(1, 9, rings("never"));
    EXPECT_EQ(after(1), "panel ");
    EXPECT_FALSE(mgr.has(id));

    panel = std::make_unique<Panel>(mgr);
    int32_t foreign = mgr.Register(1, 1, rings("never"));
    // Cancel also reaches a timer that was registered with the manager directly.
    EXPECT_TRUE(panel->timer.Cancel(foreign));
    panel->timer.Register(1, 1, rings("never"));
    panel->timer.Release();
    EXPECT_EQ(after(1), "");
}

TEST_F(Timer, KeepsOneAtATime)
{
    qTimer::SingleTimer single(&mgr);
    qTimer::TimerHandler handler(&mgr);
    single.Register(1, 1, rings("first "));
    single.Register(1, 1, rings("second "));
    handler.Register(0.5f, 2.0f, 1, rings("handler "));
    EXPECT_TRUE(single.isValid());
    EXPECT_EQ(after(0.5), "handler ");
    EXPECT_EQ(after(0.5), "second ");
    EXPECT_FALSE(single.isValid());
    // Unlike SingleTimer, the handler stays valid after its last firing, until it is cancelled.
    EXPECT_TRUE(handler.isVaild());
    handler.Cancel();
    EXPECT_FALSE(handler.isVaild());
}
