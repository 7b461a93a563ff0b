#pragma once
#include <string>
#include <string_view>
#include <typeinfo>

namespace typenames {

/// "TQ::Panel<std::vector<int> >" becomes "TQ.Panel<std.vector<int>>".
std::string dotted(std::string_view compilerText);
std::string demangled(const std::type_info& type);
/// The dotted name, kept for the whole run.
const std::string& kept(std::string_view compilerText);

template <class T>
constexpr std::string_view compilerText()
{
    std::string_view text = __PRETTY_FUNCTION__;
    constexpr std::string_view mark = "T = ";
    size_t begin = text.find(mark) + mark.size();
    size_t end = text.find("; std::string_view", begin); // gcc explains its aliases behind it
    return text.substr(begin, (end == text.npos ? text.size() - 1 : end) - begin);
}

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
