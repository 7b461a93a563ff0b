/*
 * Keeps a list of events by kind: on() finds or makes the entry to listen to, and onEvent() fires
 * each entry of the kind that arrives, duplicates included.
 */
#include "engine/ui/pointer_trigger.h"

UiEvent<EventData*>& PointerTrigger::on(EventKind kind)
{
    auto at = std::ranges::find(entries, kind, &Entry::kind);
    if (at == entries.end())
        at = entries.insert(at, {kind, {}});
    return at->event;
}

bool PointerTrigger::handles(EventKind kind) const
{
    return std::ranges::find(entries, kind, &Entry::kind) != entries.end();
}

void PointerTrigger::onEvent(EventKind kind, EventData& event)
{
    for (size_t i = 0; i < entries.size(); ++i) // listeners may add some
        if (entries[i].kind == kind)
            entries[i].event.fire(&event);
}
