#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/ui_event.h"

/// Hands the events of its object to listeners.
class PointerTrigger : public Component, public AnyEventHandler {
public:
    struct Entry {
        EventKind kind = EventKind::PointerClick;
        UiEvent<EventData*> event;

        REFLECT(Entry, kind, event)
    };
    std::vector<Entry> entries;

    /// Of the first entry of that kind, which is added if there is none.
    UiEvent<EventData*>& on(EventKind kind);

    bool handles(EventKind kind) const override;
    void onEvent(EventKind kind, EventData& event) override;

    REFLECT_DERIVED(PointerTrigger, Component, entries)
};
