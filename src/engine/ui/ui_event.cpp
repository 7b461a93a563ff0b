#include "engine/ui/ui_event.h"

void AuthoredListeners::callAuthored(const Any& argument) const
{
    if (!authoredOn || authored.empty())
        return;
    auto present = authored;
    for (auto& listener : present)
        guarded([&] {
            if (!listener.target)
                return;
            Component& target = *listener.target;
            auto* method = target.type().method(listener.method);
            if (!method)
                return console::error("{0} has no method {1}", target.type().name, listener.method);
            Any given = listener.argument.isNone() ? argument : listener.argument;
            void* self = castObject(&target, typeOf<Component>(), *method->owner);
            method->call(self, std::span(&given, method->parameters.empty() ? 0 : 1));
        });
}
