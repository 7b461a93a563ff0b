#pragma once
#include "engine/reflection/any.h"

/// An item of a list of flags, since those of std::vector<bool> have no places of their own.
/// Whoever asks for its type finds a bool.
struct Flag {
    Flag(bool isSet = false) : isSet(isSet) {}
    operator bool() const { return isSet; }

    bool isSet;
};

template <>
inline const Type& typeOf<Flag>()
{
    return typeOf<bool>();
}
