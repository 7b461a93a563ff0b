/*
 * Links reflected pointer fields with objects in a tree. eachEmptyReference() finds the fields
 * that are null and hands out a setter for each, while partOf() and findBelow() yield a pointer
 * for such a setter. The pointers travel as void*, so they must already be cast to the element
 * class of the field.
 */
#include "engine/content/references.h"

void* partOf(SceneObject& object, const Type& element)
{
    if (!element.is(typeOf<Component>()))
        return castObject(&object, typeOf<SceneObject>(), element);
    Component* component = object.get(element);
    return component ? castObject(component, typeOf<Component>(), element) : nullptr;
}

void* findBelow(SceneObject& object, std::string_view path, const Type& element)
{
    std::vector<SceneObject*> waiting{&object};
    // The list grows while it is walked, which gives breadth first; an index survives the growth,
    // an iterator would not.
    for (size_t i = 0; i < waiting.size(); ++i) {
        auto named = waiting[i]->find(path);
        if (void* part = named ? partOf(*named, element) : nullptr)
            return part;
        for (SceneObject* child : waiting[i]->children())
            waiting.push_back(child);
    }
    return nullptr;
}

static bool pointsIntoTree(const Type& value)
{
    return value.kind == Kind::Pointer && value.pointer->assign &&
           (value.element().is(typeOf<Component>()) || value.element().is(typeOf<Transform>()));
}

void eachEmptyReference(Component& component, const Type* upTo,
                        const std::function<void(const EmptyReference&)>& visit)
{
    void* whole = dynamic_cast<void*>(&component);
    for (const Type* type = &component.type(); type && type != upTo; type = type->base())
        for (auto& field : type->fields) {
            auto& value = field.type();
            if (field.fixed || !pointsIntoTree(value))
                continue;
            void* target = field.at(castObject(whole, component.type(), *type));
            // Refers to locals of this loop, so it may be called only during visit().
            auto set = [&](void* part) {
                if (part)
                    value.pointer->assign(target, part, nullptr);
            };
            if (!value.pointer->get(target))
                visit({field.name, value.element(), set});
        }
}
