/*
 * Finds the components that handle a kind of event and calls them. A table has one entry per kind,
 * with a test by dynamic_cast and a call with the data in its own type; components without that
 * handler class are asked through AnyEventHandler. The sender must pass the data type that
 * EACH_EVENT_KIND names for the kind, since the call casts it unchecked.
 */
#include "engine/ui/event_kinds.h"

#include "engine/guard.h"
#include "engine/ui/hit_tester.h"

namespace {

/// For one kind: whether a component handles it, and the call.
struct Delivery {
    bool (*handles)(Component& component);
    void (*call)(Component& component, EventData& event);
};

// Made from the same list as EventKind, so int(kind) is the index here.
constexpr Delivery deliveries[] = {
#define EVENT_DELIVERY(Name, Data)                                                                 \
    {[](Component& component) { return dynamic_cast<Name##Handler*>(&component) != nullptr; },     \
     [](Component& component, EventData& event) {                                                  \
         dynamic_cast<Name##Handler&>(component).on##Name(static_cast<Data&>(event));              \
     }},
    EACH_EVENT_KIND(EVENT_DELIVERY)
#undef EVENT_DELIVERY
};

} // namespace

static bool handles(Component& component, EventKind kind)
{
    if (!component.isActiveAndEnabled())
        return false;
    if (deliveries[int(kind)].handles(component))
        return true;
    auto handler = dynamic_cast<AnyEventHandler*>(&component);
    return handler && handler->handles(kind);
}

bool handles(const SceneObject& object, EventKind kind)
{
    return std::ranges::any_of(object.components(),
                               [kind](auto component) { return handles(*component, kind); });
}

Ptr<SceneObject> handlerOf(SceneObject* object, EventKind kind)
{
    while (object && !handles(*object, kind))
        object = object->parent();
    return object;
}

bool deliver(SceneObject& object, EventKind kind, EventData& event)
{
    bool handled = false;
    auto components = object.components();
    for (auto component : components) {
        // Asked for each component when its turn comes, so one that an earlier handler disabled is
        // left out.
        if (!handles(*component, kind))
            continue;
        handled = true;
        guarded([&] {
            // The handler class goes first, so a component that has both is called once and not
            // through onEvent.
            if (deliveries[int(kind)].handles(*component))
                deliveries[int(kind)].call(*component, event);
            else
                dynamic_cast<AnyEventHandler&>(*component).onEvent(kind, event);
        });
    }
    return handled;
}

Ptr<Camera> PointerEvent::camera() const
{
    return current.tester ? current.tester->eventCamera() : nullptr;
}

Ptr<Camera> PointerEvent::pressCamera() const
{
    return pressed.tester ? pressed.tester->eventCamera() : nullptr;
}
