#pragma once
#include "engine/reflection/hotfix.h"
#include "foundation/time/timer_clock.h"

namespace TQ {

/// Shows the game server's time: the device's clock, moved by what each report of the server tells.
class ServerGetTime : public qTimer::GetTime {
public:
    ServerGetTime();

    DateTime currentServerTime() const;
    int64_t GetCurrentServerTime() const;
    void SetCurrentServerTime(DateTime systemTime);

    int64_t local_server_sub = 0; // ticks
};

} // namespace TQ
