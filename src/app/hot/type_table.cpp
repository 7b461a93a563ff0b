/*
 * Keeps one map from names to types, both those of scripts and those of the client, and creates
 * objects from its entries. Init() fills it anew for a domain. The lookups return pointers into
 * the map, which hold until ReleaseAll() or the next Init() clears it. Objects of a hot type are
 * made by its domain, native ones from their description.
 */
#include "app/hot/type_table.h"

#include "app/hot/l.h"
#include "engine/script/members.h"

namespace qel::IL::Help {
namespace {

// std::less<> lets find() take a string_view without building a string first.
std::map<std::string, NamedType, std::less<>> AllTypesByFullName;

struct BaseType {
    const char* fullName;
    const char* shortName;
    // A function instead of a reference, so that the table can be constexpr and the description is
    // fetched only when Init() asks for it.
    const Type& (*type)();
};
constexpr BaseType BaseTypes[] = {{"System.Int32", "int", &typeOf<int32_t>},
                                  {"System.UInt32", "uint", &typeOf<uint32_t>},
                                  {"System.SByte", "sbyte", &typeOf<int8_t>},
                                  {"System.Byte", "byte", &typeOf<uint8_t>},
                                  {"System.Int16", "short", &typeOf<int16_t>},
                                  {"System.UInt16", "ushort", &typeOf<uint16_t>},
                                  {"System.Int64", "long", &typeOf<int64_t>},
                                  {"System.UInt64", "ulong", &typeOf<uint64_t>},
                                  {"System.String", "string", &typeOf<std::string>},
                                  {"System.Single", "float", &typeOf<float>},
                                  {"System.Double", "double", &typeOf<double>}};

// emplace() leaves an existing entry alone, so the first type under a name keeps it.
void add(const std::string& name, NamedType type)
{
    AllTypesByFullName.emplace(name, std::move(type));
}

void addClientType(std::string_view name, const Type* native)
{
    auto [at, isNew] =
        AllTypesByFullName.emplace(name, NamedType{std::string(name), nullptr, nullptr, native});
    // The same type registered twice passes silently. A different one under a taken name is
    // logged, and the earlier entry stays; that includes a script's type, whose native is null.
    if (!isNew && at->second.native != native)
        L::LogErrorFormat("error:{0}", name);
}

} // namespace

void Init(const Shared<IScriptDomain>& domain)
{
    ReleaseAll();
    // Types of scripts come first and so win their names against all that follow.
    for (ScriptType* type : domain->types())
        add(type->fullName, {type->fullName, type, domain, nullptr});
    // Both "System.Int32" and "int" get an entry, and in both the full name is "System.Int32".
    for (auto& [fullName, shortName, type] : BaseTypes)
        for (auto name : {fullName, shortName})
            add(name, {fullName, nullptr, nullptr, &type()});
    for (const Type* type : registeredTypes())
        addClientType(type->name, type);
    // Unlike the loop above, this one skips names that are taken, so a clash is not logged here.
    for (const Type* type : members::types())
        if (!TryGetTypeByFullName(type->name))
            addClientType(type->name, type);
    // Such an entry has neither a script type nor a native one. The name can be found, but an
    // attempt to create an object of it logs an error and gives none.
    for (auto slot : hotfix::slots()) // classes of static methods alone
        if (!TryGetTypeByFullName(slot->owner()))
            addClientType(slot->owner(), nullptr);
}

void ReleaseAll()
{
    AllTypesByFullName.clear();
}

const NamedType* TryGetTypeByFullName(std::string_view fullName)
{
    auto at = AllTypesByFullName.find(fullName);
    return at == AllTypesByFullName.end() ? nullptr : &at->second;
}

const NamedType* GetTypeByFullName(std::string_view fullName)
{
    auto type = TryGetTypeByFullName(fullName);
    if (!type)
        L::LogErrorFormat("type:{0} not find!", fullName);
    return type;
}

// Goes by entries, not by types: a base type is visited twice, once for each of its names. The
// visitor must not call Init() or ReleaseAll(), which would clear the map under the loop.
void ForEach(const std::function<void(const NamedType&)>& visit)
{
    for (auto& [name, type] : AllTypesByFullName)
        visit(type);
}

// Only a hot type gets to see the parent. A type that can't be constructed is logged and gives an
// empty Any, so callers have to check for that, while an exception is logged and thrown on.
Any CreateInstaince(const NamedType& type, const Any* parent)
{
    try {
        Any made;
        if (type.hot)
            made = type.domain->construct(*type.hot, parent);
        else if (type.native && type.native->construct)
            made = Any::make(*type.native);
        if (made.isNone())
            L::LogErrorFormat("{0}: not find Constructor!", type.fullName);
        return made;
    } catch (...) {
        L::LogErrorFormat("type:{0}", type.fullName);
        // Takes no argument, so it has to be called within the handler, where the exception is
        // still the current one.
        L::LogException();
        throw;
    }
}

// Differs from CreateInstaince() in that it passes no parent and lets exceptions through without
// logging them.
Any Create(const NamedType& type)
{
    Any made;
    if (type.hot)
        made = type.domain->construct(*type.hot);
    else if (type.native && type.native->construct)
        made = Any::make(*type.native);
    if (made.isNone())
        L::LogErrorFormat("type:{0} not GetConstructor", type.fullName);
    return made;
}

} // namespace qel::IL::Help
