#include "engine/script/script_domain.h"

#include "engine/reflection/adapt.h"

template <class T>
static const T* findMember(const ScriptType* type, std::vector<T> ScriptType::*members,
                           std::string_view name)
{
    for (; type; type = type->base) {
        auto& all = type->*members;
        auto at = std::ranges::find(all, name, &T::name);
        if (at != all.end())
            return &*at;
    }
    return nullptr;
}

const ScriptMethod* ScriptType::method(std::string_view name) const
{
    return findMember(this, &ScriptType::methods, name);
}

const ScriptField* ScriptType::field(std::string_view name) const
{
    return findMember(this, &ScriptType::fields, name);
}

const ScriptAttribute* ScriptType::attribute(std::string_view name) const
{
    auto at = std::ranges::find(attributes, name, &ScriptAttribute::name);
    return at == attributes.end() ? nullptr : &*at;
}

bool ScriptType::is(const ScriptType& other) const
{
    const ScriptType* type = this;
    while (type && type != &other)
        type = type->base;
    return type;
}

ScriptType* IScriptDomain::find(std::string_view fullName) const
{
    auto all = types();
    auto at = std::ranges::find(all, fullName, &ScriptType::fullName);
    return at == all.end() ? nullptr : *at;
}

Any fittedTo(const Type& wanted, const Any& value, std::string_view where)
{
    if (wanted.lookInto) // what the caller keeps
        return fittedTo(wanted.key(), value, where);
    if (!wanted.construct || !wanted.assign)
        return value;
    auto fits = adapted(wanted, value);
    if (!fits)
        failToFit(where, wanted, value);
    return std::move(*fits);
}

void* objectBehind(void* value, const Type*& type)
{
    while (value && (type->pointer || type->kind == Kind::Any)) {
        auto any = type->kind == Kind::Any ? static_cast<Any*>(value) : nullptr;
        value = any ? any->data() : type->pointer->get(value);
        type = any ? &any->type() : &type->element();
    }
    if (value)
        type = &type->dynamic(value);
    return value;
}
