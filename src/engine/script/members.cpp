/*
 * Finds the types, methods and members that scripts name, picks the overload that fits the
 * arguments best, and writes members. An index gathers types from the hotfix slots, the registry
 * and the names and methods added here; it is built at the first lookup, and later ones take up
 * what has come since. Overloads are collected by class and name once and then kept, so
 * `addMethod` and `close` must run before a name is first asked for. Calls go from such a set
 * through `choose` to the method; `write` prefers a setter, then `SetItem`, then the field itself.
 */
#include "engine/script/members.h"

#include "engine/reflection/adapt.h"
#include "engine/scene/component.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"

namespace members {
namespace {

constexpr std::string_view constructor = "_c";

// Additions only wait here and in `addedNames`; the next `Index::current` takes them up.
std::vector<const Type*> addedParameters; // of methods that are described by themselves
// With a null type just the prefixes of the name are noted. The texts aren't copied here: a name
// with a type becomes a key of `byName` and must last as long as the index.
std::vector<std::pair<std::string_view, const Type*>> addedNames;

/// Everything that scripts can name.
class Index {
public:
    Index()
    {
        for (auto slot : hotfix::slots()) {
            auto& method = slot->method();
            std::string_view owner = method.owner ? method.owner->name : slot->owner();
            // A slot's method may have no described class; then the name that the slot gives for
            // its owner counts.
            hooked[filled("{0}.{1}", owner, method.name)].push_back(&method);
            addPrefixes(owner);
            if (method.owner)
                reach(*method.owner);
            for (auto parameter : method.parameters)
                reach(parameter->type());
        }
    }

    /// The index, with all types that were registered meanwhile.
    static Index& current()
    {
        static Index index;
        auto registered = registeredTypes();
        // `registered_` stays where the last call ended, so a lookup pays only for new types. This
        // counts on the registry growing at its end.
        for (; index.registered_ < registered.size(); ++index.registered_)
            index.reach(*registered[index.registered_]);
        for (auto type : std::exchange(addedParameters, {}))
            index.reach(*type);
        // A name that is taken keeps its first type.
        for (auto [name, type] : std::exchange(addedNames, {}))
            if (!type || index.byName.emplace(name, type).second)
                index.addPrefixes(name);
        return index;
    }

    std::unordered_map<std::string, std::vector<const Method*>> hooked; // by class and name
    std::unordered_map<std::string_view, const Type*> byName;
    std::vector<const Type*> types;
    std::unordered_set<std::string> prefixes;
    std::unordered_map<std::string, Overloads> found;

private:
    /// Notes the type and all that its description leads to.
    void reach(const Type& first)
    {
        // An open list and `seen_` instead of recursion, for types may lead back to themselves, as
        // a class with a pointer to its own kind does.
        std::vector<const Type*> open{&first};
        while (!open.empty()) {
            const Type& type = *open.back();
            open.pop_back();
            if (!seen_.insert(&type).second)
                continue;
            // Such types can't be named, but what they consist of is still followed: the class in
            // a list of objects is found through the list.
            if (!type.name.starts_with("std.") && !type.name.starts_with("tsl."))
                note(type);
            for (auto part : {type.element, type.key, type.baseType})
                if (part)
                    open.push_back(&part());
            for (auto& field : type.fields)
                open.push_back(&field.type());
            for (auto& method : type.methods)
                for (auto parameter : method.parameters)
                    open.push_back(&parameter->type());
            if (type.function)
                for (auto parameter : type.function->call.parameters)
                    open.push_back(&parameter->type());
        }
    }

    void note(const Type& type)
    {
        // Of two types with one name the first stays, and the second isn't in `types` either.
        if (!byName.emplace(type.name, &type).second)
            return;
        types.push_back(&type);
        addPrefixes(type.name);
    }

    void addPrefixes(std::string_view name)
    {
        // "a.b.C<x.y>" gives "a", "a.b" and "a.b.C". Type arguments are cut off first, as their
        // points separate nothing here.
        name = name.substr(0, name.find('<'));
        for (size_t point = 0; point != name.npos;) {
            point = name.find('.', point + 1);
            prefixes.emplace(name.substr(0, point));
        }
    }

    size_t registered_ = 0;
    std::unordered_set<const Type*> seen_;
};

/// By class and name, kept for the whole run.
auto& added = *new std::unordered_map<std::string, std::vector<Method*>>;

// The number is the count of parameters from which on the overloads are closed.
std::unordered_map<std::string, size_t> closed; // by class and name

void collect(Overloads& to, std::string_view className, const Type* type)
{
    if (auto at = added.find(filled("{0}.{1}", className, to.name)); at != added.end()) {
        to.all.insert(to.all.end(), at->second.begin(), at->second.end());
        if (to.isGetter()) // a property, whatever else has its name
            return;
    }
    // If slots have the name, their methods stand in for the described ones, which would otherwise
    // be offered twice.
    auto& hooked = Index::current().hooked;
    auto at = hooked.find(filled("{0}.{1}", className, to.name));
    if (at != hooked.end())
        to.all.insert(to.all.end(), at->second.begin(), at->second.end());
    else if (type)
        for (auto& method : type->methods)
            if (method.name == to.name)
                to.all.push_back(&method);
}

void addMethods(Overloads& to, std::string_view className, const Type* type)
{
    // What earlier classes gave is set aside, so that the test for a getter and the closing by
    // class name concern this class alone. It returns to the front, where `choose` prefers it
    // among equals.
    auto known = std::exchange(to.all, {});
    collect(to, className, type);
    std::erase_if(to.all, [&](auto method) { return isClosed(className, *method); });
    to.all.insert(to.all.begin(), known.begin(), known.end());
}

/// Looks the methods up once.
const Overloads* remembered(std::string_view owner, std::string_view name,
                            const std::function<void(Overloads&)>& collect)
{
    auto& found = Index::current().found;
    std::string key = filled("{0}.{1}", owner, name);
    auto at = found.find(key);
    if (at == found.end()) {
        Overloads overloads{std::string(name), {}};
        // `collect` may come back here for another name, as for static methods, and make the map
        // grow. So the entry goes in afterwards, and `at` is set anew.
        collect(overloads);
        at = found.emplace(std::move(key), std::move(overloads)).first;
    }
    // A name without methods is remembered, too. The pointer stays good, for entries are not
    // removed and the map does not move them when it grows.
    return at->second.all.empty() ? nullptr : &at->second;
}

/// How well a value fits a parameter; 0: not at all.
int fitness(const Type& wanted, const Any& given)
{
    // An int64 given for an int64 is the same (4), for an int32 similar (3), for a double
    // converted (2), and for a text it counts 1.
    constexpr int anything = 1, converted = 2, similar = 3, same = 4;
    auto isWhole = [](const Type& type) {
        // Needs the whole-number kinds to stand side by side in `Kind`.
        return type.kind >= Kind::Int8 && type.kind <= Kind::UInt64;
    };
    const Type& type = given.type();
    if (wanted.kind == Kind::Any)
        return anything;
    // Nil does not fit a number, so an overload with a pointer or text there wins.
    if (given.isNone()) {
        bool canBeEmpty = wanted.pointer || wanted.list || wanted.map || wanted.function ||
                          wanted.kind == Kind::Text || wanted.kind == Kind::Bool;
        return canBeEmpty ? converted : 0;
    }
    if (&wanted == &type)
        return same;
    if (wanted.lookInto)
        return fitness(wanted.key(), given);
    if (wanted.kind == Kind::Bytes && type.kind == Kind::Text)
        return converted;
    if (wanted.isNumber() && type.isNumber())
        return isWhole(wanted) == isWhole(type) ? similar : converted;
    // A text fits only if it names a value of this very enum, which tells overloads with different
    // enums apart.
    if (wanted.kind == Kind::Enum && type.kind == Kind::Text)
        return enumValue(wanted.enumeration(), *given.get<std::string>()) ? similar : 0;
    if (wanted.kind == Kind::Enum && isWhole(type))
        return converted;
    if (wanted.kind == Kind::Text && type.isNumber())
        return anything;
    if (wanted.function)
        return type.function || given.as<ScriptFunction>() ? similar : 0;
    const Type& target = wanted.pointer ? wanted.element() : wanted;
    if ((wanted.pointer || wanted.kind == Kind::Object || !wanted.construct) &&
        given.object(target))
        return similar;
    // Only the first item is judged, and an empty list fits any list. Even the best item counts no
    // more than a conversion.
    if (wanted.list && type.list) {
        void* list = const_cast<void*>(given.data());
        if (type.list->size(list) == 0)
            return converted;
        Any first = Any::copyOf(type.element(), type.list->at(list, 0));
        return std::min(int(converted), fitness(wanted.element(), first));
    }
    // The contents of a map are not looked at here.
    if (wanted.list || wanted.map)
        return type.map ? converted : 0;
    return target.kind == Kind::Object && type.map ? anything : 0;
}

/// The sum for all arguments; 0 if one of them does not fit.
int fitness(const Method& method, std::span<const Any> args)
{
    if (args.size() > method.parameters.size())
        return 0;
    // Starts high so that arguments left out, which cost 1 each, can't bring the sum down to 0.
    // For one int64, f(int64) gets 104 and f(int64, text) 103, so the shorter one wins.
    int sum = 100;
    for (size_t i = 0; i < method.parameters.size(); ++i) {
        auto& parameter = *method.parameters[i];
        bool isLeftOut = i >= args.size();
        // An argument left out is judged like nil: a number can't be missing unless the parameter
        // is an answer.
        int one = fitness(parameter.type(), isLeftOut ? Any() : args[i]);
        if (one == 0 && !(isLeftOut && parameter.isAnswer()))
            return 0;
        sum += isLeftOut ? -1 : one;
    }
    return sum;
}

} // namespace

const Type* type(std::string_view name)
{
    // The registry goes first, so an added name can't hide a registered type.
    if (auto registered = findType(name))
        return registered;
    auto& known = Index::current().byName;
    auto at = known.find(name);
    return at == known.end() ? nullptr : at->second;
}

static std::unordered_set<const Type*> lasting;

void addLasting(std::initializer_list<const Type*> types)
{
    lasting.insert(types);
    registerTypes(types);
}

bool isLasting(const Type& type)
{
    return lasting.contains(&type);
}

static std::unordered_map<const Field*, const Type*> declaredTypes;

void declare(const Field& field, const Type& type)
{
    declaredTypes[&field] = &type;
}

const Type* declaredType(const Field& field)
{
    // A declared type counts only for a field that can hold anything; others go by their own type.
    auto at = field.type().kind == Kind::Any ? declaredTypes.find(&field) : declaredTypes.end();
    return at == declaredTypes.end() ? nullptr : at->second;
}

void addName(std::string_view name, const Type& type)
{
    addedNames.emplace_back(name, &type);
}

std::span<const Type* const> types()
{
    // The span is good only until a later lookup notes another type, since the vector may move
    // then.
    return Index::current().types;
}

bool isName(std::string_view name)
{
    return Index::current().prefixes.contains(std::string(name));
}

const Method& Overloads::choose(std::span<const Any> args) const
{
    // The only one is taken without a look at the arguments; whether they fit shows in the call.
    if (all.size() == 1)
        return *all[0];
    while (!args.empty() && args.back().isNone()) // nil at the end is as good as nothing
        args = args.first(args.size() - 1);
    const Method* best = nullptr;
    int most = 0;
    // Among equals the first stays, so the order in which `addMethods` puts classes decides.
    for (auto method : all)
        if (int fits = fitness(*method, args); fits > most) {
            most = fits;
            best = method;
        }
    if (!best)
        throw BadValue(filled("no {0} takes these {1} arguments", name, args.size()));
    return *best;
}

bool Overloads::isGetter() const
{
    // Also true for an empty set, which `remembered` answers with null instead.
    return std::ranges::all_of(all, &Method::isGetter);
}

const Overloads* methods(const std::type_info& type, std::string_view name)
{
    return remembered(className(type), name, [&](Overloads& to) {
        eachClass(type, nullptr, [&](const std::type_info& base, void*) {
            addMethods(to, className(base), describedClass(base));
            return false;
        });
    });
}

const Overloads* methods(const Type& type, void* object, std::string_view name)
{
    if (!type.id)
        return nullptr;
    // The real class of the object counts, so methods of a derived class are found through a
    // pointer to its base.
    return methods(type.real && object ? type.real(object) : *type.id, name);
}

/// Null if the class has no such method.
static const Overloads* withParameters(const Overloads* methods, size_t count)
{
    // One overload with that count is enough; the whole set goes on to `choose`.
    auto takesThem = [=](auto method) { return method->parameters.size() == count; };
    return methods && std::ranges::any_of(methods->all, takesThem) ? methods : nullptr;
}

bool write(const Type& type, void* object, std::string_view name, const Any& value)
{
    Any args[] = {name, value};
    // A setter is enough by itself: no field of that name is needed, and telling the component is
    // left to it.
    if (auto setter = withParameters(methods(type, object, hotfix::setterOf(name)), 1)) {
        call(*setter, type, object, {args + 1, 1});
        return true;
    }
    auto field = type.field(name);
    if (!field)
        return false;
    // Asked only for names that are fields, so an unknown name still answers false. It gets name
    // and value, the setter above just the value.
    if (auto setItem = withParameters(methods(type, object, "SetItem"), 2)) {
        call(*setItem, type, object, args);
        return true;
    }
    void* place = field->writableAt(castObject(object, type, *field->owner));
    auto declared = declaredType(*field);
    // Nil for a declared list goes to the field as it is, not fitted to the list type.
    if (declared && declared->list && value.isNone())
        declared = nullptr;
    if (!adapt(field->type(), place, declared ? fittedTo(*declared, value, name) : value))
        failToFit(name, field->type(), value);
    tellComponent(type, object, name);
    return true;
}

void tellComponent(const Type& type, void* object, std::string_view name)
{
    if (auto component = static_cast<Component*>(castObject(object, type, typeOf<Component>())))
        if (component->instanceId()) // else it is being made
            component->onFieldChanged(name);
}

Any call(const Overloads& methods, const Type& type, void* object, std::span<Any> args)
{
    auto& method = methods.choose(args);
    // The owner may be a base class that lies elsewhere in the object, hence the cast. Null means
    // that the object is of another class.
    void* self = method.isStatic || !object ? nullptr : castObject(object, type, *method.owner);
    if (!method.isStatic && !self)
        throw BadValue(filled("{0} is called without an object of its class", method.name));
    return method.call(self, args);
}

const Overloads* staticMethods(std::string_view className, std::string_view name)
{
    auto type = members::type(className);
    // The word before the class keeps this set apart from the full one that `methods` remembers
    // under the same class and name.
    return remembered(filled("static {0}", className), name, [&](Overloads& to) {
        // A described class brings the static methods of its bases along; otherwise only what was
        // added or hooked under the name, or described for the type, is found.
        if (auto all = type && type->id ? methods(*type->id, name) : nullptr)
            to.all = all->all;
        else
            addMethods(to, className, type);
        std::erase_if(to.all, [](auto method) { return !method->isStatic; });
    });
}

void addMethod(const Method& method)
{
    addMethod(method.owner->name, method);
}

void addMethod(std::string_view className, const Method& method)
{
    addedNames.emplace_back(className, nullptr);
    auto& [key, all] = *added.try_emplace(filled("{0}.{1}", className, method.name)).first;
    // The same function added again for this class and name is ignored.
    if (std::ranges::any_of(all, [&](auto one) { return one->pointer == method.pointer; }))
        return;
    for (auto parameter : method.parameters)
        addedParameters.push_back(&parameter->type());
    all.push_back(new Method(method));
    // The copy's name points into the key, which stays in place, so the caller's text need not
    // last. In "a.B.Make" the class takes 3 characters, and the name begins at 4.
    all.back()->name = std::string_view(key).substr(className.size() + 1);
}

void close(std::string_view className, std::string_view method, size_t parameters)
{
    // With 2, Make(x) stays open and Make(x, y) is closed; 0 closes all of that name. An empty
    // class name closes it for every class, and a later call for the same name replaces the
    // number.
    closed[filled("{0}.{1}", className, method)] = parameters;
}

bool isClosed(std::string_view className, const Method& method)
{
    return std::ranges::any_of(std::array{className, std::string_view()}, [&](auto owner) {
        auto at = closed.find(filled("{0}.{1}", owner, method.name));
        return at != closed.end() && method.parameters.size() >= at->second;
    });
}

void eachMethod(const std::function<void(std::string_view className, const Method& method)>& visit)
{
    for (auto type : types())
        for (auto& method : type->methods)
            visit(type->name, method);
    // The class is what remains of the key without the point and the name: 8 - 4 - 1 = 3
    // characters of "a.B.Make". Closed methods are visited as well.
    for (auto& [key, all] : added)
        for (auto method : all)
            visit(std::string_view(key).substr(0, key.size() - method->name.size() - 1), *method);
}

const Overloads* constructors(std::string_view className)
{
    auto known = type(className); // which may have another name
    return remembered(className, constructor, [&](Overloads& to) {
        // Without the type, only added and hooked constructors are found, not described methods,
        // and bases are not searched.
        addMethods(to, known ? known->name : className, nullptr);
    });
}

} // namespace members
