#pragma once
#include "engine/scene/object.h"

/// How fields that point into a tree of objects find what they mean.

/// The object or its component, as that class; null if it has none.
void* partOf(SceneObject& object, const Type& element);
/// The same of the least deep object below with that name, or path of names, that has one.
void* findBelow(SceneObject& object, std::string_view path, const Type& element);

/// A field of a component that could point at an object or a component, and does not.
struct EmptyReference {
    std::string_view name;
    const Type& element;
    std::function<void(void* part)> set; // null leaves it empty
};

/// Leaves out the members of the class `upTo` and of its bases.
void eachEmptyReference(Component& component, const Type* upTo,
                        const std::function<void(const EmptyReference&)>& visit);
