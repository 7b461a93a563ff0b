#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <string>

/// Tells phones whose display has a notch.
class iPhoneX {
public:
    /// Found out once: a small hole for a camera does not count.
    static bool isPhoneX();
    static bool isLeftPhoneX(); // held with the top to the left
    static std::string DebugInfo();

    static inline int32_t isPhoneXValue = -1; // not known yet

    REFLECT(iPhoneX, isPhoneXValue, isPhoneX, isLeftPhoneX, DebugInfo)
};
