#include "engine/script/script_domain.h"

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

static auto& allowedDelegates()
{
    static std::unordered_map<const Type*, delegates::Kind> kinds;
    return kinds;
}

void delegates::allow(const Type& type, Kind kind)
{
    allowedDelegates()[&type] = std::move(kind);
}

const delegates::Kind* delegates::find(const Type& type)
{
    auto at = allowedDelegates().find(&type);
    return at == allowedDelegates().end() ? nullptr : &at->second;
}

bool makeDelegate(const Type& wanted, void* target, const Any& function)
{
    auto* kind = delegates::find(wanted);
    auto* script = function.get<std::shared_ptr<ScriptFunction>>();
    if (!kind || (!script && !function.isNone()))
        return false;
    if (script)
        kind->make(target, *script);
    else
        wanted.assign(target, Any::make(wanted).data());
    return true;
}
