#pragma once
#include "engine/time/date_time.h"

#include <string>

/// Time stamps of servers count milliseconds since 1970 in UTC. As a date and back they go by the
/// zone's base offset, never by daylight saving: countdowns and signatures rely on it.
namespace XTools::Utility {

DateTime MsToDateTime(int64_t millisecond);
DateTime SecToDateTimenpc(int64_t second);
int64_t ToTimeStamp(DateTime time);
/// For dates that a player reads: what the clock on the wall showed, with the daylight saving of
/// that day.
DateTime MsToWallClock(int64_t millisecond);

/// Seconds as "42", "01:05" or "01:00:05"; with `showMiniute` never less than "00:42".
std::string TimeToText(int64_t time, bool showMiniute);
/// Seconds as hours and minutes: "01:02".
std::string TimeToHHmmText(int64_t time);

} // namespace XTools::Utility
