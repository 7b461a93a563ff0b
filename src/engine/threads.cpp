/*
 * Numbers threads from a shared atomic counter; each keeps its own number.
 */
#include "engine/threads.h"

int32_t threads::id()
{
    static std::atomic<int32_t> last = 0;
    thread_local int32_t own = ++last;
    return own;
}
