/*
 * Checks the calendar: ticks to fields and back, the limits of its range, time zone offsets and a
 * clock set by hand. Time zones come from the TZ variable through Zone, while the last test sets
 * Clock and calendar itself. Both are state of the whole process, so tests that change them have
 * to put them back.
 */
#include "engine/time/calendar.h"
#include "engine/time/clock.h"

#include <gtest/gtest.h>

using calendar::Fields;

namespace {

/// The device in another time zone.
struct Zone {
    explicit Zone(const char* name)
    {
        setenv("TZ", name, 1);
        tzset();
    }
    // Removes TZ instead of restoring an earlier value, so the end of an inner Zone also ends the
    // effect of an outer one.
    ~Zone()
    {
        unsetenv("TZ");
        tzset();
    }
};

constexpr int64_t hour = 3600 * calendar::ticksPerSecond;

} // namespace

TEST(Calendar, TicksAndFieldsAgree)
{
    struct {
        Fields fields;
        int64_t ticks;
    } cases[] = {
        {{1, 1, 1, 0, 0, 0, 0, 1, 1}, 0},
        {{1970, 1, 1, 0, 0, 0, 0, 4, 1}, 621'355'968'000'000'000},
        {{2024, 2, 29, 23, 59, 59, 9'999'999, 4, 60}, 638'448'479'999'999'999},
        {{9999, 12, 31, 23, 59, 59, 9'999'999, 5, 365}, calendar::latest.ticks},
    };
    for (auto& [fields, ticks] : cases) {
        EXPECT_EQ(calendar::dateTime(fields).ticks, ticks);
        Fields back = calendar::fieldsOf({ticks});
        // Compares all fields at once, which needs Fields to have no padding, as the content of
        // padding bytes is not defined.
        EXPECT_EQ(std::memcmp(&back, &fields, sizeof back), 0) << ticks;
    }
}

TEST(Calendar, RefusesWrongDatesAndSaturatesTicks)
{
    for (Fields wrong : {Fields{2023, 2, 29}, Fields{2024, 4, 31}, Fields{2024, 13, 1},
                         Fields{0, 1, 1}, Fields{10000, 1, 1}, Fields{2024, 1, 1, 24},
                         Fields{2024, 1, 0}, Fields{2024, 1, 1, 0, 60}, Fields{2024, 0, 1}})
        EXPECT_THROW(calendar::dateTime(wrong), std::out_of_range);
    EXPECT_EQ(calendar::fieldsOf({INT64_MIN}).year, 1);
    EXPECT_EQ(calendar::fieldsOf({INT64_MAX}).year, 9999);
    // 5 plus INT64_MAX does not fit into 64 bits, so the limits have to be checked without doing
    // the plain addition first.
    EXPECT_EQ(calendar::later({5}, INT64_MIN), DateTime{0});
    EXPECT_EQ(calendar::later({5}, INT64_MAX), calendar::latest);
    EXPECT_EQ(calendar::later({5}, -3), DateTime{2});
}

TEST(Calendar, TheBaseOffsetLeavesDaylightSavingOut)
{
    // The sign in TZ is the reverse of the usual one: AAA-1 is one hour ahead of UTC. The first
    // two zones swap the start and end of daylight saving, days 60 and 300.
    struct {
        const char* zone;
        int64_t base;
    } cases[] = {
        // It is summer in one of these two, whatever day it is.
        {"AAA-1BBB,J60/0,J300/0", hour},
        {"AAA-1BBB,J300/0,J60/0", hour},
        {"AAA8", -8 * hour},
        {"AAA-5:30", 11 * hour / 2},
    };
    int64_t summers = 0;
    for (auto& [name, base] : cases) {
        Zone zone(name);
        EXPECT_EQ(calendar::baseOffset(), base) << name;
        int64_t shown = calendar::now().ticks - calendar::utcNow().ticks;
        // The two clocks are read at slightly different moments. Adding half an hour before the
        // division rounds to the nearest hour, so a few ticks more or less don't matter.
        summers += (shown - base + hour / 2) / hour;
    }
    EXPECT_EQ(summers, 1);
}

TEST(Calendar, TheEpochOfARunStaysWhenTheZoneChanges)
{
    calendar::reset();
    Zone atHome("AAA-1");
    // This first call after the reset fixes the epoch, so it has to come before the second Zone.
    EXPECT_EQ(calendar::localEpoch(), calendar::unixEpoch + hour);
    Zone abroad("AAA-9");
    EXPECT_EQ(calendar::baseOffset(), 9 * hour);
    EXPECT_EQ(calendar::localEpoch(), calendar::unixEpoch + hour);
    calendar::reset();
}

TEST(Calendar, TestsSetTheClock)
{
    DateTime noon = calendar::dateTime({2024, 7, 1, 12});
    Clock::setRealTime(10);
    calendar::set(noon, 8 * hour, hour);
    Clock::setRealTime(12);
    EXPECT_EQ(calendar::now().ticks, noon.ticks + 2 * calendar::ticksPerSecond);
    // The full offset is 8 hours of base plus 1 hour of daylight saving, while baseOffset leaves
    // out the latter.
    EXPECT_EQ(calendar::utcNow().ticks, calendar::now().ticks - 9 * hour);
    EXPECT_EQ(calendar::baseOffset(), 8 * hour);
    calendar::reset();
    Clock::reset();
    EXPECT_GT(calendar::now(), noon);
}
