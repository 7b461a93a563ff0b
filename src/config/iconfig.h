#pragma once
#include "engine/any.h"

/// The base of every table row and of the values that rows hold.
struct IConfig {
    Any hotValue; // belongs to the scripts
};
