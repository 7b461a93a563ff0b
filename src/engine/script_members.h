#pragma once
#include "engine/script/members.h"

#include <deque>
#include <set>

/// REFLECT describes what templates, files, copies and scripts share. What a class has only while
/// it runs, such as the objects that a component has made, scripts know from a list like this:
///
///     members::addMembers<&RTModel::rtCamera, &FileCache::version, &NetMgr::IsAwaitingReply>();
namespace members {

/// "TQ::RTModel::rtCamera" of a pointer to that.
template <auto member>
constexpr std::string_view pathOf()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("member = ") + 9);
    text = text.substr(0, text.find_first_of(";])"));
    return text.substr(text.find_first_not_of("(& "));
}

/// Data as scripts see them: what has an owner by its address, a constant text as a text, and what
/// is not there as nil.
template <class Value>
decltype(auto) shown(Value& value)
{
    using Plain = std::remove_const_t<Value>;
    if constexpr (reflection::isA<Plain, std::unique_ptr>)
        return value.get();
    else if constexpr (reflection::isA<Plain, std::optional>)
        return value ? reflection::answered<decltype(*value)>(*value) : Any();
    else if constexpr (reflection::isA<Plain, std::deque> || reflection::isA<Plain, std::set>)
        return std::vector<typename Plain::value_type>(value.begin(), value.end());
    else if constexpr (std::same_as<Plain, const char*> || std::same_as<Plain, std::string_view>)
        return std::string(value);
    else
        return (value);
}

template <class Value>
constexpr bool isWritable = std::is_copy_assignable_v<Value> &&
                            !std::same_as<decltype(shown(std::declval<Value&>())), std::string>;

template <auto data, class T, class Value>
requires(!std::is_function_v<Value>) void addMember(std::string_view name, Value T::*)
{
    add(
        name, +[](T& object) -> decltype(auto) { return shown(object.*data); });
    if constexpr (isWritable<Value>)
        add(
            hotfix::setterOf(name), +[](T& object, const Value& value) { object.*data = value; });
}

template <class T, class R, class... A>
void addCall(std::string_view name, auto pointer, bool isGetter)
{
    using Calls = reflection::Calls<T, decltype(pointer), R, A...>;
    Method method{name,        reflection::parametersOf<A...>(), &Calls::run, false, isGetter,
                  &typeOf<T>()};
    method.setPointer(pointer);
    addMethod(method);
}

template <auto method, class T, class R, class... A>
void addMember(std::string_view name, R (T::*)(A...))
{
    addCall<T, R, A...>(name, method, false);
}

template <auto method, class T, class R, class... A>
void addMember(std::string_view name, R (T::*)(A...) const)
{
    addCall<T, R, A...>(name, method, sizeof...(A) == 0 && !std::is_void_v<R>);
}

/// Of static members the class stands in the path alone.
template <auto member>
const std::string& ownerOf()
{
    constexpr auto path = pathOf<member>();
    static const std::string name = typenames::dotted(path.substr(0, path.rfind("::")));
    return name;
}

template <auto function, class R, class... A>
void addMember(std::string_view name, R (*)(A...))
{
    addStatic(ownerOf<function>(), name, function);
}

template <auto data, class Value>
requires(!std::is_function_v<Value>) void addMember(std::string_view name, Value*)
{
    auto read = [](const Method&, void*, void**) -> Any {
        return reflection::answered<decltype(shown(*data))>(shown(*data));
    };
    Method method{name, {}, read, true, true};
    method.setPointer(data);
    addMethod(ownerOf<data>(), method);
    if constexpr (isWritable<Value>)
        addStatic(
            ownerOf<data>(), hotfix::setterOf(name), +[](const Value& value) { *data = value; });
}

/// The one object of a class: TQ.LoginServerMgr.Instance.
template <class T>
void addInstance()
{
    auto get = [](const Method&, void*, void**) -> Any {
        return reflection::answered<decltype(T::Instance())>(T::Instance());
    };
    addMethod(typeOf<T>().name, {"Instance", {}, get, true, true});
}

template <auto... member>
void addMembers()
{
    (addMember<member>(pathOf<member>().substr(pathOf<member>().rfind("::") + 2), member), ...);
}

} // namespace members
