#include "app/hot/ref_type.h"

#include "app/hot/l.h"
#include "engine/script/members.h"

namespace qel {
namespace {

/// The object behind the instance, null for a type alone; `type` becomes its own.
void* objectOf(const Any& instance, const Type*& type)
{
    if (instance.isNone())
        return nullptr;
    type = &instance.type();
    return objectBehind(const_cast<void*>(instance.data()), type);
}

/// The object as the class sees it that lists the member.
void* seenBy(const Type& owner, const Any& instance)
{
    const Type* type = nullptr;
    void* object = objectOf(instance, type);
    void* seen = object ? castObject(object, *type, owner) : nullptr;
    if (!seen)
        throw BadValue(filled("no object of {0}", owner.name));
    return seen;
}

const members::Overloads* methodsOf(const Any& instance, const Type* type, std::string_view name)
{
    void* object = objectOf(instance, type);
    return type ? members::methods(*type, object, name) : nullptr;
}

/// Runs a step that may fail; then it logs what was tried.
Any tried(const char* what, const NamedType& type, std::string_view name,
          const std::function<Any()>& step)
{
    try {
        return step();
    } catch (...) {
        L::LogErrorFormat("{0} type:{1} name:{2}", what, type.fullName, name);
        L::LogException();
        return {};
    }
}

void missing(const NamedType& type, std::string_view name, bool required)
{
    if (required)
        L::LogErrorFormat("type:{0} field:{1} not find!", type.fullName, name);
}

} // namespace

RefType::RefType(std::string_view fullType, const Any* parent)
{
    type.fullName = fullType;
    auto found = IL::Help::GetTypeByFullName(fullType);
    if (!found)
        return;
    type = *found;
    instance = IL::Help::CreateInstaince(type, parent);
}

RefType RefType::Of(const Any& instance)
{
    RefType made;
    made.instance = instance;
    auto hot = instance.as<ScriptObject>();
    const Type* native = &instance.type();
    if (!hot && !objectBehind(const_cast<void*>(instance.data()), native))
        return made;
    std::string name(hot ? hot->type().fullName : native->name);
    auto found = IL::Help::TryGetTypeByFullName(name);
    if (hot && found && found->hot == &hot->type())
        made.type = *found;
    else if (!hot)
        made.type = {name, nullptr, nullptr, native};
    return made;
}

bool RefType::hasMethod(std::string_view name) const
{
    return type.hot ? bool(type.hot->method(name)) : bool(methodsOf(instance, type.native, name));
}

bool RefType::hasField(std::string_view name) const
{
    return type.hot ? bool(type.hot->field(name)) : type.native && type.native->field(name);
}

Any RefType::call(std::string_view name, std::span<Any> args) const
{
    if (!hasMethod(name))
        throw BadValue(filled("{0} has no {1}", type.fullName, name));
    if (type.hot)
        return type.domain->invoke(*type.hot->method(name), instance, args);
    const Type* own = type.native;
    void* object = objectOf(instance, own);
    return members::call(*methodsOf(instance, own, name), *own, object, args);
}

Any RefType::invoke(std::string_view name, std::span<Any> args, bool required) const
{
    if (!hasMethod(name)) {
        missing(type, name, required);
        return {};
    }
    auto what = required ? "InvokeMethodReturn" : "TryInvokeMethodReturn";
    return tried(what, type, name, [&] { return call(name, args); });
}

Any RefType::getField(std::string_view name, bool required) const
{
    if (!hasField(name)) {
        missing(type, name, required);
        return {};
    }
    return tried("GetField", type, name, [&] {
        if (type.hot)
            return type.domain->get(*type.hot->field(name), *type.hot, instance);
        auto& field = *type.native->field(name);
        return field.get(field.fixed ? nullptr : seenBy(*field.owner, instance));
    });
}

void RefType::setField(std::string_view name, const Any& value, bool required) const
{
    if (!hasField(name))
        return missing(type, name, required);
    tried("SetField", type, name, [&]() -> Any {
        if (type.hot) {
            type.domain->set(*type.hot->field(name), *type.hot, instance, value);
            return {};
        }
        auto& field = *type.native->field(name);
        field.set(field.fixed ? nullptr : seenBy(*field.owner, instance),
                  fittedTo(field.type(), value, name));
        return {};
    });
}

void RefType::setProperty(std::string_view name, const Any& value, bool required) const
{
    const Type* own = type.native;
    void* object = type.hot ? nullptr : objectOf(instance, own);
    if (!object)
        return setField(name, value, required);
    tried("SetProperty", type, name, [&]() -> Any {
        if (!members::write(*own, object, name, value))
            missing(type, name, required);
        return {};
    });
}

Any RefType::getProperty(std::string_view name, bool required) const
{
    return !hasField(name) && hasMethod(name) ? invoke(name, {}, required)
                                              : getField(name, required);
}

} // namespace qel
