#pragma once
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"

namespace TQ::NetProto {

/// An announcement that the client makes up itself.
struct FakePostVo {
    int32_t type = 0;
    int32_t times = 0;
    REFLECT(FakePostVo, type, times)
};

/// The server's time and opening.
struct SystemVo {
    DateTime systemTime;
    DateTime systemOpen;
    bool fatigue = false;
    REFLECT(SystemVo, systemTime, systemOpen, fatigue)
};

} // namespace TQ::NetProto
