/*
 * Sorts a C++ type at compile time into one Kind and tells whether its values can be compared or
 * copied. In kindOf the first test that fits decides, so the order of its branches is part of the
 * result. The concepts above it also choose which tables a type's description gets. comparable and
 * copyable look inside containers, as a container's own operators don't tell what its items can
 * do.
 */
#pragma once
// What kind of value a type holds. Included by engine/reflection/any.h alone.

namespace reflection {

template <class T, template <class...> class Template>
inline constexpr bool isA = false;
template <class... Args, template <class...> class Template>
inline constexpr bool isA<Template<Args...>, Template> = true;

// Asks for members and not for a template, so maps from outside the standard library fit too;
// std::set fails for want of a mapped_type.
template <class T>
concept MapLike = requires(T& map, typename T::key_type key)
{
    typename T::mapped_type;
    map.find(key);
};
template <class T>
concept ListLike = isA<T, std::vector> || isA<T, Array>;
template <class T>
concept PointerLike =
    (std::is_pointer_v<T> && !std::is_function_v<std::remove_pointer_t<T>>) || isA<T, Ref> ||
    isA<T, Ptr> || isA<T, std::shared_ptr> || isA<T, Shared> || isA<T, std::unique_ptr>;

template <class T>
inline constexpr bool isTextView = isA<T, std::basic_string_view>;
template <class T>
using TextOf = std::basic_string<typename T::value_type>;

template <class T>
constexpr Kind kindOf()
{
    // The row is the signedness, the column the power of two of the size: for a 4-byte int
    // bit_width(4) - 1 is 2, so row 1 gives Int32.
    constexpr Kind integers[2][4] = {{Kind::UInt8, Kind::UInt16, Kind::UInt32, Kind::UInt64},
                                     {Kind::Int8, Kind::Int16, Kind::Int32, Kind::Int64}};
    // bool comes before the integers, which would take it as UInt8, and text before Object, so a
    // described class derived from std::string stays Text. Plain char is no integer here and ends
    // as Other.
    if constexpr (std::is_void_v<T>)
        return Kind::None;
    else if constexpr (std::same_as<T, bool>)
        return Kind::Bool;
    else if constexpr (std::integral<T> && !std::same_as<T, char>)
        return integers[std::signed_integral<T>][std::bit_width(sizeof(T)) - 1];
    else if constexpr (std::floating_point<T>)
        return sizeof(T) == 4 ? Kind::Float : Kind::Double;
    else if constexpr (std::is_enum_v<T>)
        return Kind::Enum;
    else if constexpr (std::derived_from<T, std::string>)
        return Kind::Text;
    else if constexpr (std::same_as<T, DateTime>)
        return Kind::Date;
    else if constexpr (std::same_as<T, Bytes>)
        return Kind::Bytes;
    else if constexpr (isA<T, Array>)
        return Kind::Array;
    else if constexpr (isA<T, std::vector>)
        return Kind::List;
    else if constexpr (isA<T, std::optional>)
        return Kind::Optional;
    else if constexpr (PointerLike<T>)
        return Kind::Pointer;
    else if constexpr (std::same_as<T, Any>)
        return Kind::Any;
    else if constexpr (Described<T>)
        return Kind::Object;
    else if constexpr (MapLike<T>)
        return Kind::Map;
    else
        return Kind::Other;
}

template <class T>
constexpr bool comparable()
{
    // std::vector declares == for any item, so std::equality_comparable would say yes and the
    // comparison then fail to compile.
    if constexpr (ListLike<T> || isA<T, std::optional>)
        return comparable<typename T::value_type>();
    else if constexpr (MapLike<T>)
        return comparable<typename T::key_type>() && comparable<typename T::mapped_type>();
    else
        return std::equality_comparable<T>;
}

template <class T>
constexpr bool copyable()
{
    // A std::vector<std::unique_ptr<X>> claims to be copy constructible, so the item is asked.
    // std::optional needs no branch: its copy constructor is deleted when its value has none.
    if constexpr (ListLike<T>)
        return copyable<typename T::value_type>();
    else if constexpr (MapLike<T>)
        return copyable<typename T::mapped_type>();
    else if constexpr (std::same_as<T, Type>) // whose address says which it is
        return false;
    else // what has virtual methods is handled by pointer
        return std::copy_constructible<T> && std::is_copy_assignable_v<T> &&
               !(std::is_polymorphic_v<T> && !std::is_final_v<T> && Described<T>);
}

} // namespace reflection
