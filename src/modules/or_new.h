#pragma once
#include "engine/scene/ptr.h"

namespace TQ {

/// Where a change goes that comes although the login snapshot had no such record.
template <class T>
T& orNew(Shared<T>& record)
{
    if (!record)
        record = std::make_shared<T>();
    return *record;
}

} // namespace TQ
