#pragma once
// How values travel into the calls that are made by name, and out. Included by
// engine/reflection/any.h alone.

namespace reflection {

/// What can be copied travels as its value, an object as a Ref or shared if it can, else as a
/// pointer.
template <class T>
Any box(T& value)
{
    using Value = std::remove_const_t<T>;
    if constexpr (isA<Value, Ptr>) {
        auto object = value.get();
        return box(object);
    } else if constexpr (std::is_pointer_v<Value>) {
        using Target = std::remove_cv_t<std::remove_pointer_t<Value>>;
        if constexpr (std::is_base_of_v<Referable, Target>) {
            return Any(Ref<Target>(const_cast<Target*>(value)));
        } else {
            if constexpr (requires { value->weak_from_this(); })
                if (auto shared = value ? value->weak_from_this().lock() : nullptr)
                    return Any(std::shared_ptr<Target>(shared, const_cast<Target*>(value)));
            return Any(const_cast<Target*>(value));
        }
    } else if constexpr (copyable<Value>()) {
        return Any(value);
    } else {
        auto* pointer = const_cast<Value*>(&value);
        return box(pointer);
    }
}

/// Scripts know one kind of number and one of list, so what they hand over becomes the wanted one.
template <class T>
T fitted(const Any& value)
{
    if constexpr (std::same_as<T, std::string_view> || !std::is_default_constructible_v<T>) {
        return value.to<T>();
    } else {
        if (auto* same = value.get<T>())
            return *same;
        T made{};
        if (!adapt(typeOf<T>(), &made, value))
            throw BadValue("a value of " + std::string(value.type().name) + " is no " +
                           typeName<T>());
        return made;
    }
}

/// Turns an argument into what the parameter takes; a reference reaches into the Any.
template <class P>
decltype(auto) argument(Any& value)
{
    using T = std::remove_cvref_t<P>;
    if constexpr (std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>) {
        if constexpr (std::same_as<T, Any>) {
            return (value);
        } else {
            T* inside = value.get<T>();
            if (!inside)
                inside = value.as<T>();
            if (!inside) {
                value = Any::make(typeOf<T>());
                inside = value.get<T>();
            }
            return *inside;
        }
    } else if constexpr (std::is_reference_v<P> && !copyable<T>()) {
        const T* inside = value.as<T>();
        if (!inside)
            throw BadValue("none for " + typeName<T>());
        return *inside;
    } else {
        return value.to<T>();
    }
}

/// What a method of result R has answered.
template <class R>
Any resultOf(R&& result)
{
    using T = std::remove_cvref_t<R>;
    if constexpr (std::is_pointer_v<T> || isA<T, Ptr> ||
                  (std::is_lvalue_reference_v<R> && !copyable<T>()))
        return box(result);
    else if constexpr (!std::copy_constructible<T>)
        return Any(std::make_shared<T>(std::move(result)));
    else
        return Any(std::forward<R>(result));
}

/// How the methods of one signature are called. T is void for the static ones, Pointer for objects
/// that are called themselves.
template <class T, class Pointer, class R, class... A>
struct Calls {
    static constexpr std::array<TypeOf, sizeof...(A)> parameters{
        &typeOf<std::remove_cvref_t<A>>...};

    [[gnu::cold]] static Any run(const Method& method, void* object, Any* args)
    {
        return run(method, object, args, std::index_sequence_for<A...>());
    }

private:
    template <size_t... i>
    static Any run(const Method& method, void* object, [[maybe_unused]] Any* args,
                   std::index_sequence<i...>)
    {
        auto call = [&]() -> R {
            if constexpr (std::is_void_v<Pointer>) {
                return (*static_cast<T*>(object))(argument<A>(args[i])...);
            } else {
                auto pointer = method.pointerAs<Pointer>();
                if constexpr (std::is_void_v<T>)
                    return pointer(argument<A>(args[i])...);
                else
                    return (static_cast<T*>(object)->*pointer)(argument<A>(args[i])...);
            }
        };
        if constexpr (std::is_void_v<R>)
            return call(), Any();
        else
            return resultOf<R>(call());
    }
};

/// How a std::function is made of a script's function, and called by a script.
template <class Function>
struct FunctionCalls;
template <class R, class... A>
struct FunctionCalls<std::function<R(A...)>> {
    using Function = std::function<R(A...)>;

    static void make(void* function, std::function<Any(std::span<Any>)> body)
    {
        *static_cast<Function*>(function) = [body = std::move(body)](A... args) -> R {
            std::array<Any, sizeof...(A)> values{box(args)...};
            if constexpr (std::is_void_v<R>)
                body(values);
            else
                return fitted<std::remove_cvref_t<R>>(body(values));
        };
    }

    static constexpr FunctionOps ops{&make,
                                     {"a function", Calls<Function, void, R, A...>::parameters,
                                      &Calls<Function, void, R, A...>::run}};
};

} // namespace reflection
