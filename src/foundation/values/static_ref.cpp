/*
 * Creates objects, calls static methods and reads members by name from the reflection data of a
 * type. GetField and GetProperty each give read a lookup for a single type, and read repeats it up
 * the chain of bases until one answers. A null object asks for static members. Failed reads are
 * logged and give an empty Any, whereas Create lets its exceptions out.
 */
#include "foundation/values/static_ref.h"

#include "engine/script/members.h"
#include "foundation/log/log.h"

namespace StaticRef {
namespace {

using Reader = std::function<std::optional<Any>(const Type& owner, void* object)>;

/// Asks the type and then its bases, each with the object as it sees it.
Any read(const Type& type, std::string_view name, void* object, const char* what, Reader reader)
{
    try {
        for (const Type* owner = &type; owner; owner = owner->base()) {
            if (auto value = reader(*owner, object))
                return *value;
            // A base may lie at another address within the object, so the pointer has to move in
            // step with the type, before the loop goes on to the base.
            if (object && owner->toBase)
                object = owner->toBase(object);
        }
        Log::Error("type:{0} field:{1} not find!", type.name, name);
    } catch (...) {
        Log::Error("{0} type:{1} name:{2}", what, type.shortName(), name);
        Log::Caught();
    }
    return {};
}

std::optional<Any> field(const Type& owner, std::string_view name, void* object)
{
    // With an object only fields that are not fixed match, without one only fixed ones.
    for (auto& field : owner.fields)
        if (field.name == name && !field.fixed == bool(object))
            return field.get(object);
    return {};
}

std::optional<Any> result(const Type& owner, std::string_view name, void* object)
{
    for (auto& method : owner.methods)
        if (method.name == name && method.parameters.empty() && !method.isStatic == bool(object))
            return method.call(object, {});
    return {};
}

} // namespace

Any Create(const Type& type, std::span<Any> args)
{
    if (args.empty())
        return Any::make(type);
    auto constructors = members::constructors(type.name);
    if (!constructors)
        throw BadValue(filled("{0} is made without arguments", type.name));
    return constructors->choose(args).call(nullptr, args);
}

void InvokeMethod(const Type& type, std::string_view name)
{
    // Looks at the type's own methods, not at those of its bases; a missing one is passed over
    // without a log entry.
    auto isIt = [name](const Method& method) { return method.isStatic && method.name == name; };
    auto method = std::ranges::find_if(type.methods, isIt);
    if (method == type.methods.end())
        return;
    try {
        method->call(nullptr, {});
    } catch (...) {
        Log::Error("InvokeMethodReturn type:{0} name:{1}", type.shortName(), name);
        Log::Caught();
    }
}

Any GetField(const Type& type, std::string_view name, void* object)
{
    return read(type, name, object, "GetField",
                [name](const Type& owner, void* seen) { return field(owner, name, seen); });
}

Any GetProperty(const Type& type, std::string_view name, void* object)
{
    return read(type, name, object, "GetProperty", [name](const Type& owner, void* seen) {
        // Within one type a field goes before a method of the same name, but a method of the
        // derived type goes before a field of its base.
        auto value = field(owner, name, seen);
        return value ? value : result(owner, name, seen);
    });
}

} // namespace StaticRef
