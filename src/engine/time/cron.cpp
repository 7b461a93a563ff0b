/*
 * Finds the next moment that fits a schedule by moving a candidate forward instead of trying every
 * second. `parse` splits the text into fields, and `allow` turns each piece of a list into bits of
 * the values allowed, reading names and numbers through `parseValue`. `nextCronTime` then tests
 * the candidate from the year down to the second and jumps ahead at the first unit that does not
 * fit.
 */
#include "engine/time/cron.h"

#include "engine/text/parse.h"
#include "engine/time/calendar.h"

#include <bitset>

namespace {

// Values are used directly as bit numbers, so the set must reach up to the last year; the smaller
// units use only its beginning.
constexpr int lastYear = 2099;
using Allowed = std::bitset<lastYear + 1>;

// `names` holds three letters for each value, in order from `first`, or nothing.
struct Unit {
    int first, last;
    std::string_view names;
};

constexpr Unit units[] = {
    {0, 59, ""},
    {0, 59, ""},
    {0, 23, ""},
    {1, 31, ""},
    {1, 12, "JANFEBMARAPRMAYJUNJULAUGSEPOCTNOVDEC"},
    {1, 7, "SUNMONTUEWEDTHUFRISAT"},
    {1970, lastYear, ""},
};

int parseValue(std::string_view text, const Unit& unit)
{
    // "MON" stands at 3 and gives 1 + 3 / 3 = 2. Units without names go straight to the number.
    for (size_t at = 0; at < unit.names.size(); at += 3)
        if (equalIgnoringCase(text, unit.names.substr(at, 3)))
            return unit.first + int(at / 3);
    auto value = parseNumber<int>(text);
    if (!value || *value < unit.first || *value > unit.last)
        throw std::invalid_argument("no time of a schedule: " + std::string(text));
    return *value;
}

/// One piece of a list: "*", "5", "MON-FRI", "*/10", "5/10" or "8-18/2"; "22-2" passes midnight.
void allow(Allowed& allowed, std::string_view piece, const Unit& unit)
{
    auto slash = std::min(piece.find('/'), piece.size());
    auto range = piece.substr(0, slash);
    // A step that is no number becomes 0 and is refused below together with real zeros and
    // negative ones.
    int step = slash == piece.size() ? 1 : parseNumber<int>(piece.substr(slash + 1)).value_or(0);
    if (step < 1)
        throw std::invalid_argument("no step of a schedule: " + std::string(piece));
    int from = unit.first, to = unit.last;
    if (range != "*" && range != "?") {
        // "5" is one value, but "5/10" runs from 5 to the end of the unit, so `to` is pulled back
        // only without a step.
        auto dash = range.find('-');
        from = parseValue(range.substr(0, dash), unit);
        if (dash != range.npos)
            to = parseValue(range.substr(dash + 1), unit);
        else if (slash == piece.size())
            to = from;
    }
    int count = unit.last - unit.first + 1;
    // For the hours "22-2" the length is 2 - 22 + 24 = 4, which allows 22, 23, 0, 1 and 2.
    int length = to - from + (to < from ? count : 0);
    // A step as long as the unit already leaves the first value alone; the limit keeps `i` from
    // overflowing with huge steps.
    for (int i = 0; i <= length; i += std::min(step, count))
        allowed.set(unit.first + (from - unit.first + i) % count);
}

std::array<Allowed, 7> parse(std::string_view schedule)
{
    std::vector<std::string_view> fields = split(schedule, " ");
    // Several spaces in a row leave empty fields behind, which must not count.
    std::erase(fields, "");
    if (fields.size() == 6)
        fields.push_back("*");
    if (fields.size() != std::size(units))
        throw std::invalid_argument("no schedule: " + std::string(schedule));
    std::array<Allowed, 7> allowed;
    for (size_t i = 0; i < fields.size(); ++i)
        for (auto piece : split(fields[i], ","))
            allow(allowed[i], piece, units[i]);
    return allowed;
}

} // namespace

std::optional<DateTime> nextCronTime(std::string_view schedule, DateTime after)
{
    using namespace calendar;
    auto [seconds, minutes, hours, days, months, weekdays, years] = parse(schedule);
    constexpr int64_t minute = 60 * ticksPerSecond, hour = 60 * minute;
    // The next full second, so that a moment which fits is not returned again: both 5:30:00.0 and
    // 5:30:00.5 start at 5:30:01.
    int64_t ticks = after.ticks - after.ticks % ticksPerSecond + ticksPerSecond;
    // Each jump lands on the start of a later year, month, day, hour, minute or second, so smaller
    // units begin anew and no fitting moment is passed over. All units are tested again
    // afterwards, because a jump may carry into a larger one.
    for (;;) {
        Fields at = fieldsOf({ticks});
        int64_t today = ticks - ticks % ticksPerDay;
        // Has to come before the lookup below, as `years` has no bit beyond `lastYear`. It also
        // ends the search for dates that never come, such as 30 February.
        if (at.year > lastYear)
            return {};
        // From 30 January the month's jump is 31 - 30 + 1 = 2 days, to 1 February. Day and weekday
        // must both fit; `weekday % 7 + 1` turns Monday's 1 into 2 and Sunday's 7 into 1, as
        // schedules count them.
        if (!years[at.year])
            ticks = dateTime({.year = at.year + 1}).ticks;
        else if (!months[at.month])
            ticks = today + (daysInMonth(at.year, at.month) - at.day + 1) * ticksPerDay;
        else if (!days[at.day] || !weekdays[at.weekday % 7 + 1])
            ticks = today + ticksPerDay;
        else if (!hours[at.hour])
            ticks += hour - ticks % hour;
        else if (!minutes[at.minute])
            ticks += minute - ticks % minute;
        else if (!seconds[at.second])
            ticks += ticksPerSecond;
        else
            return DateTime{ticks};
    }
}
