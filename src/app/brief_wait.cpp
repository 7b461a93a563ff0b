/*
 * Holds the waiting lease until three real seconds have passed.
 */
#include "app/brief_wait.h"

#include "config/needs.h"

namespace TQ {

Routine waitBriefly()
{
    Lease wait = needs::waiting();
    co_await realSeconds(3);
}

} // namespace TQ
