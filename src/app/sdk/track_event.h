#pragma once

/// What the publisher's tracking hears of, by these ids.
namespace TrackEvent {

inline constexpr const char* af_login = "af_login";
inline constexpr const char* complete_create_role = "complete_create_role";
inline constexpr const char* complete_2_day = "complete_2_day"; // sign-in rewards
inline constexpr const char* complete_3_day = "complete_3_day";
inline constexpr const char* complete_5_day = "complete_5_day";
inline constexpr const char* af_purchase = "af_purchase";

} // namespace TrackEvent
