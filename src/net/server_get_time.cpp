/*
 * Keeps the distance between server and device clock in ticks and adds it whenever the time is
 * asked for.
 */
#include "net/server_get_time.h"

namespace TQ {

ServerGetTime::ServerGetTime()
{
    gettime = [this] { return GetCurrentServerTime(); };
    HOTFIX_CTOR();
}

DateTime ServerGetTime::currentServerTime() const
{
    HOTFIX(currentServerTime);
    return calendar::later(calendar::now(), local_server_sub);
}

int64_t ServerGetTime::GetCurrentServerTime() const
{
    HOTFIX(GetCurrentServerTime);
    return currentServerTime().ticks;
}

void ServerGetTime::SetCurrentServerTime(DateTime systemTime)
{
    HOTFIX(SetCurrentServerTime, systemTime);
    // A report of 1000 at device time 900 stores 100.
    local_server_sub = systemTime.ticks - calendar::now().ticks;
}

} // namespace TQ
