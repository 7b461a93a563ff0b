/*
 * Holds the tracking ids as constant strings, each spelled like its member, so that callers name a
 * member instead of repeating the text.
 */
#pragma once
#include "engine/reflection/reflect.h"

#include <string>

/// What the publisher's tracking hears of, by these ids.
struct TrackEvent {
    static inline const std::string af_login = "af_login";
    static inline const std::string complete_create_role = "complete_create_role";
    static inline const std::string complete_2_day = "complete_2_day"; // sign-in rewards
    static inline const std::string complete_3_day = "complete_3_day";
    static inline const std::string complete_5_day = "complete_5_day";
    static inline const std::string af_purchase = "af_purchase";
    // An id has to stand in this list, too, to be reflected.
    REFLECT(TrackEvent, af_login, complete_create_role, complete_2_day, complete_3_day,
            complete_5_day, af_purchase)
};
