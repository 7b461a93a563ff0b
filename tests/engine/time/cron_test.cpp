/*
 * Checks the search for the next time of a cron schedule: first schedules with their expected
 * result, then texts that must throw. Seconds come first and a seventh field for the year is
 * optional.
 */
#include "engine/time/calendar.h"
#include "engine/time/cron.h"

#include <gtest/gtest.h>

using calendar::Fields;

TEST(Cron, FindsTheNextTime)
{
    // A search without result becomes DateTime() through value_or, and these fields give that same
    // value.
    Fields never{};
    Fields wednesday{2024, 2, 28, 5, 0, 0};
    // 8-18/5,22 means the hours 8, 13, 18 and 22, so 22:00 follows 18:00. 22-2/2 runs across
    // midnight: 22, 0, 2. 10/20 starts at 10 and goes on to 30 and 50.
    struct {
        const char* schedule;
        Fields after, next;
    } cases[] = {
        {"0 0 5 * * ?", wednesday, {2024, 2, 29, 5, 0, 0}}, // strictly after
        {"0 0 5 * * ?", {2024, 2, 28, 4, 59, 59, 9'999'999}, {2024, 2, 28, 5, 0, 0}},
        {"* * * * * *", {2024, 12, 31, 23, 59, 59, 5}, {2025, 1, 1, 0, 0, 0}},
        {"30 */20 * * * ?", wednesday, {2024, 2, 28, 5, 0, 30}},
        {"0 10/20 * * * ?", wednesday, {2024, 2, 28, 5, 10, 0}},
        {"0 0 8-18/5,22 * * ?", {2024, 2, 28, 18, 0, 0}, {2024, 2, 28, 22, 0, 0}},
        {"0 0 22-2/2 * * ?", {2024, 2, 28, 22, 0, 0}, {2024, 2, 29, 0, 0, 0}},
        {"0 0 0 ? * 1", wednesday, {2024, 3, 3, 0, 0, 0}}, // a Sunday
        {"0 0 0 ? * mon-FRI", {2024, 3, 1, 12, 0, 0}, {2024, 3, 4, 0, 0, 0}},
        {"0 0 0 1 JAN,JUL ? *", wednesday, {2024, 7, 1, 0, 0, 0}},
        {"0 0 0 29 2 ?", {2024, 2, 29, 0, 0, 0}, {2028, 2, 29, 0, 0, 0}},
        {"  0 0 0   1 1 ? 2030-2040/5 ", {2030, 1, 1, 0, 0, 0}, {2035, 1, 1, 0, 0, 0}},
        {"0 0 0 1 1 ? 2020", wednesday, never},
        {"0 0 0 31 2 ?", wednesday, never},
    };
    for (auto& [schedule, after, next] : cases)
        EXPECT_EQ(nextCronTime(schedule, dateTime(after)).value_or(DateTime()), dateTime(next))
            << schedule;
}

TEST(Cron, RefusesWhatIsNoSchedule)
{
    // These fail by too few or too many fields, values out of range, an unknown name, a step of
    // zero, an empty list and a double range.
    for (auto text : {"", "0 0 5 * *", "0 0 5 * * ? * *", "60 0 5 * * ?", "0 0 5 0 * ?",
                      "0 0 5 * FOO ?", "0 0/0 5 * * ?", "0 , 5 * * ?", "0 1-2-3 5 * * ?"})
        EXPECT_THROW(nextCronTime(text, DateTime()), std::invalid_argument) << text;
}
