#include "engine/ui/ui_event.h"

#include "engine/scene/object.h"

void AuthoredListeners::callAuthored(const Any& argument) const
{
    if (!authoredOn || authored.empty())
        return;
    auto present = authored;
    for (auto& listener : present)
        guarded([&] {
            if (!listener.target)
                return;
            Component* target = listener.target.get();
            auto method = target->type().method(listener.method);
            for (Component* other : target->object().components()) // content names the object only
                if (!method && (method = other->type().method(listener.method)))
                    target = other;
            if (!method)
                return console::error("{0} has no method {1}", target->object().name(),
                                      listener.method);
            Any given = listener.argument.isNone() ? argument : listener.argument;
            void* self = castObject(target, typeOf<Component>(), *method->owner);
            method->call(self, std::span(&given, method->parameters.empty() ? 0 : 1));
        });
}
