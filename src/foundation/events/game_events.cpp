/*
 * Creates the client's one event set when first asked for it.
 */
#include "foundation/events/game_events.h"

TQ::EventSet& TQ::EventSet::Global()
{
    static EventSet set;
    return set;
}
