#pragma once
#include "engine/scene/object.h"
#include "engine/ui/pointer_trigger.h"

/// Components and listeners that are added once.
namespace ObjectExtension {

template <class T>
T& GetOrAddComponent(SceneObject& go)
{
    return go.getOrAdd<T>();
}
template <class T>
T& GetOrAddComponent(Component& go)
{
    return go.object().getOrAdd<T>();
}

/// With a count the listener ends after that many calls; an empty one is not added.
template <class... Arg>
Shared<UiListener> AddListener(UiEvent<Arg...>& event,
                               std::type_identity_t<std::function<void(Arg...)>> fun,
                               int32_t count = 0)
{
    static const auto nothing = std::make_shared<UiListener>();
    if (!fun)
        return nothing;
    if (count < 1)
        return event.add(std::move(fun));
    auto own = std::make_shared<std::weak_ptr<UiListener>>();
    auto listener = event.add([fun = std::move(fun), own, count](const Arg&... arg) mutable {
        fun(arg...);
        if (--count <= 0)
            own->lock()->end();
    });
    *own = listener;
    return listener;
}

/// The only listener that code has added. Without an argument it also switches off those of the
/// content.
template <class... Arg>
void SetListener(UiEvent<Arg...>& event, std::type_identity_t<std::function<void(Arg...)>> call,
                 int32_t count = 0)
{
    event.removeAll();
    if (sizeof...(Arg) == 0)
        event.authoredOn = false;
    AddListener(event, std::move(call), count);
}

// The same for one kind of event of a trigger.
using EventCall = std::function<void(EventData*)>;
inline UiEvent<EventData*>& GetEntry(PointerTrigger& trigger, EventKind ett)
{
    return trigger.on(ett);
}
inline Shared<UiListener> AddListener(PointerTrigger& trigger, EventKind ett, EventCall call,
                                      int32_t count = 0)
{
    return AddListener(trigger.on(ett), std::move(call), count);
}
inline void SetListener(PointerTrigger& trigger, EventKind ett, EventCall call, int32_t count = 0)
{
    SetListener(trigger.on(ett), std::move(call), count);
}

} // namespace ObjectExtension
