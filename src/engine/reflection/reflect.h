#pragma once
#include <string_view>
#include <type_traits>

/// REFLECT describes a class once: its data members and the methods that are called by name.
///
///     struct SignLoginInfo {
///         int32_t signType = 0;
///         std::vector<int32_t> signRewardDraw;
///         REFLECT(SignLoginInfo, signType, signRewardDraw)
///     };
///
/// The line closes the class. REFLECT_DERIVED(Class, Base, ...) adds to a described base. Tables,
/// messages, JSON, templates and scripts all read this one line, through typeOf<T>() of
/// engine/reflection/type.h. It takes static members too, but no overloaded method. Of a name that
/// C++ reserves, the member has an underscore more (`template_`), which is not part of the name.

namespace reflection {

constexpr std::string_view memberName(std::string_view written)
{
    return written.ends_with('_') ? written.substr(0, written.size() - 1) : written;
}

/// The class that the description in force for T was written for: T or a base of it.
template <class T>
concept Described = requires
{
    typename T::ReflectedClass;
};

/// The nearest described base, void where there is none.
template <class T, bool = Described<T>>
struct BaseOf {
    using type = void;
};
template <class T>
struct BaseOf<T, true> {
    using type = std::conditional_t<std::is_same_v<typename T::ReflectedClass, T>,
                                    typename T::ReflectedBase, typename T::ReflectedClass>;
};

} // namespace reflection

#define REFLECT(Class, ...) REFLECT_DERIVED(Class, void, __VA_ARGS__)

#define REFLECT_DERIVED(Class, Base, ...)                                                          \
public:                                                                                            \
    using ReflectedClass = Class;                                                                  \
    using ReflectedBase = Base;                                                                    \
    template <class F>                                                                             \
    static constexpr void reflect([[maybe_unused]] F&& f)                                          \
    {                                                                                              \
        __VA_OPT__(REFLECT_EXPAND(REFLECT_MEMBER(Class, __VA_ARGS__)))                             \
    }

#define REFLECT_MEMBER(Class, member, ...)                                                         \
    f(reflection::memberName(#member), &Class::member);                                            \
    __VA_OPT__(REFLECT_AGAIN REFLECT_PARENS(Class, __VA_ARGS__))
#define REFLECT_AGAIN() REFLECT_MEMBER
#define REFLECT_PARENS ()
#define REFLECT_EXPAND(...) REFLECT_EXPAND3(REFLECT_EXPAND3(REFLECT_EXPAND3(__VA_ARGS__)))
#define REFLECT_EXPAND3(...) REFLECT_EXPAND2(REFLECT_EXPAND2(REFLECT_EXPAND2(__VA_ARGS__)))
#define REFLECT_EXPAND2(...) REFLECT_EXPAND1(REFLECT_EXPAND1(REFLECT_EXPAND1(__VA_ARGS__)))
#define REFLECT_EXPAND1(...) REFLECT_EXPAND0(REFLECT_EXPAND0(REFLECT_EXPAND0(__VA_ARGS__)))
#define REFLECT_EXPAND0(...) __VA_ARGS__
