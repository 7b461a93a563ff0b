#pragma once
#include "engine/reflection/any.h"

/// Reaches what a described class lists by name. All but `Create` log their failures.
namespace StaticRef {

/// A new object, by the constructor that takes the arguments; throws if there is none.
Any Create(const Type& type, std::span<Any> args = {});
/// Calls the type's own static method without arguments; one that is not there is skipped.
void InvokeMethod(const Type& type, std::string_view name);
/// A member, bases included: of the object, or a static one without it. None if there is none.
Any GetField(const Type& type, std::string_view name, void* object = nullptr);
/// The same for what may be a member or a method without arguments.
Any GetProperty(const Type& type, std::string_view name, void* object = nullptr);

} // namespace StaticRef
