#pragma once
#include "engine/reflection/any.h"

/// Described values as JSON: members by their exact names, in the order of the description.
/// Reading skips unknown members and leaves the missing ones as they are.

class BadJson : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Enumerations are written as numbers and read from numbers or names, dates as ticks.
std::string writeJson(const Type& type, const void* value, int indent = -1);
/// Throws BadJson for what is no JSON, or when a member does not fit its type.
void readJson(std::string_view text, const Type& type, void* value);

template <class T>
std::string toJson(const T& value, int indent = -1)
{
    return writeJson(typeOf<T>(), &value, indent);
}

/// With T = Any: objects become AnyMap, arrays AnyList, numbers int32, int64 or double.
template <class T>
T fromJson(std::string_view text)
{
    T value{};
    readJson(text, typeOf<T>(), &value);
    return value;
}
