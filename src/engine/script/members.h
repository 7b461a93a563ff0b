#pragma once
#include "engine/reflection/hotfix.h"

/// What scripts find under a name: classes, and the methods of a class. A class is known when it is
/// registered or has a hook slot, or when a member or an argument of such a one has that type. A
/// method is known when it is described or has a slot.
namespace members {

/// By full name; registered classes by short name too. Null if nobody has it.
const Type* type(std::string_view name);
std::span<const Type* const> types();
/// Registers classes whose objects are there for the whole run, as the rows of tables: scripts
/// may keep what points at them. Any other plain pointer ends with the call that it was handed out
/// in.
void addLasting(std::initializer_list<const Type*> types);
bool isLasting(const Type& type);
/// What a script writes into a field for any value becomes one of this type.
void declare(const Field& field, const Type& type);
const Type* declaredType(const Field& field); // null for all others
/// Scripts know the type by that name, too, which must be a literal.
void addName(std::string_view name, const Type& type);
/// Whether a class or a namespace is named so.
bool isName(std::string_view name);

/// The methods of one name: those of the class itself, then those of its bases.
struct Overloads {
    std::string name;
    std::vector<const Method*> all;

    /// The one that takes the arguments best. Throws BadValue if none does.
    const Method& choose(std::span<const Any> args) const;
    /// All answer a value and take none, so that it can be read like data.
    bool isGetter() const;
};
/// Null if there is none; else it stays for the whole run.
const Overloads* methods(const std::type_info& type, std::string_view name);
/// Those of the object's own class; without an object, those of the type.
const Overloads* methods(const Type& type, void* object, std::string_view name);
/// Writes a property by its setter, which is "setCurrentHp" for "current_hp", and any other member
/// of a class that has a method `SetItem(name, value)` by that. Else it is plain data. False if the
/// class has nothing of that name.
bool write(const Type& type, void* object, std::string_view name, const Any& value);
/// If the object is a component, it hears that its member of that name has changed.
void tellComponent(const Type& type, void* object, std::string_view name);
/// Calls the method that takes the arguments best; what it answers through them is left there.
Any call(const Overloads& methods, const Type& type, void* object, std::span<Any> args);
/// The static ones, of a class that may have no description.
const Overloads* staticMethods(std::string_view className, std::string_view name);
void addMethod(const Method& method);
/// The same under the name of a class that may have no description.
void addMethod(std::string_view className, const Method& method);
/// Scripts may replace the method, but not call it with so many arguments or more. Without a class:
/// that method of every class.
void close(std::string_view className, std::string_view method, size_t parameters = 0);
bool isClosed(std::string_view className, const Method& method);
/// All methods but those that only have a slot, with their classes.
void eachMethod(const std::function<void(std::string_view className, const Method& method)>& visit);
/// What makes objects of the class; null if only slots without a constructor are known.
const Overloads* constructors(std::string_view className);

/// Gives a class a method for scripts alone, where it has only a template or the like. The function
/// takes the object first; one that takes nothing more and answers a value is read like data.
template <class T, class R, class... A>
void add(std::string_view name, R (*function)(T& object, A...))
{
    using Function = R (*)(T&, A...);
    auto run = [](const Method& method, void* object, void** args) -> Any {
        return [&]<size_t... i>(std::index_sequence<i...>)->Any
        {
            auto function = method.pointerAs<Function>();
            auto call = [&]() -> R {
                return function(*static_cast<T*>(object), reflection::argument<A>(args[i])...);
            };
            if constexpr (std::is_void_v<R>)
                return call(), Any();
            else
                return reflection::answered<R>(call());
        }
        (std::index_sequence_for<A...>());
    };
    Method method{name,  reflection::parametersOf<A...>(),        run,
                  false, sizeof...(A) == 0 && !std::is_void_v<R>, &typeOf<T>()};
    method.setPointer(function);
    addMethod(method);
}

/// Gives scripts a function of a namespace as a static method: `XTools.Utility.ToMb(5)`. The class
/// may be none that C++ has; its name must be a literal. Functions of one name are overloads.
template <class R, class... A>
void addStatic(std::string_view className, std::string_view name, R (*function)(A...))
{
    using Calls = reflection::Calls<void, R (*)(A...), R, A...>;
    Method method{name, reflection::parametersOf<A...>(), &Calls::run, true};
    method.setPointer(function);
    addMethod(className, method);
}

/// Of a property whose accessors are overloads of one name: `root.CurrentState = 1`.
template <class T, class V>
void addProperty(std::string_view name, V (T::*get)() const, void (T::*set)(V))
{
    auto add = [&]<class R, class... A>(std::type_identity<R(A...)>, std::string_view name,
                                        auto pointer) {
        using Calls = reflection::Calls<T, decltype(pointer), R, A...>;
        Method method{
            name,        reflection::parametersOf<A...>(), &Calls::run, false, sizeof...(A) == 0,
            &typeOf<T>()};
        method.setPointer(pointer);
        addMethod(method);
    };
    add(std::type_identity<V()>(), name, get);
    add(std::type_identity<void(V)>(), hotfix::setterOf(name), set);
}

} // namespace members
