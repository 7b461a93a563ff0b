#pragma once
#include <string>
#include <string_view>
#include <typeinfo>

namespace typenames {

/// "TQ::Panel<std::vector<int> >" becomes "TQ.Panel<std.vector<int>>".
std::string dotted(std::string_view compilerText);
std::string demangled(const std::type_info& type);

/// The place where a lambda was written: "TQ::SignModule::Start(int)". Of others their type.
std::string aroundLambda(const char* mangled);

/// What the compiler prints of a function that knows T; `cut` finds T in it. A plain pointer, since
/// this is compiled for thousands of types.
template <class T>
constexpr const char* compilerText()
{
    return __PRETTY_FUNCTION__;
}
std::string_view cut(const char* compilerText);
/// T with points, kept for the whole run.
const std::string& kept(const char* compilerText);

} // namespace typenames

/// The class's full name with points: "TQ.SignModule".
template <class T>
const std::string& typeName()
{
    static const std::string& name = typenames::kept(typenames::compilerText<T>());
    return name;
}

/// The name of the class that the object really has.
template <class T>
std::string dynamicTypeName(const T& object)
{
    return typenames::dotted(typenames::demangled(typeid(object)));
}

/// "SignModule" of "TQ.SignModule".
std::string_view shortName(std::string_view fullName);
