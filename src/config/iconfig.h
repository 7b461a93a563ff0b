#pragma once
#include "engine/reflection/any.h"

namespace qel {
class RefType;
}

/// The base of every table row and of the values that rows hold.
struct IConfig {
    Shared<qel::RefType> hotValue; // belongs to the scripts
};
