#pragma once
// How values travel between the client and its scripts, in all directions: into methods and
// callbacks, and out of them. Each parameter has one record, `passing<P>`; what is done with it is
// in passing.cpp. Included by engine/reflection/any.h alone.

namespace reflection {

/// An object as a Ref or shared if it can, else as a pointer.
template <class T>
Any boxObject(void* place)
{
    auto* object = static_cast<T*>(place);
    if constexpr (std::is_base_of_v<Referable, T>) {
        return Any(Ref<T>(object));
    } else {
        if constexpr (requires { object->weak_from_this(); })
            if (auto shared = object ? object->weak_from_this().lock() : nullptr)
                return Any(std::shared_ptr<T>(shared, object));
        return Any(object);
    }
}

template <class T>
inline constexpr bool isPlainPointer = std::is_pointer_v<T> || isA<T, Ptr>;

/// As Passing::box.
template <class T>
Any box(void* place)
{
    if constexpr (isPlainPointer<T>) {
        using Target = std::remove_const_t<typename std::pointer_traits<T>::element_type>;
        typename std::pointer_traits<T>::element_type* object = *static_cast<T*>(place);
        return boxObject<Target>(const_cast<Target*>(object));
    } else if constexpr (isTextView<T>) {
        return Any(TextOf<T>(*static_cast<T*>(place)));
    } else {
        return boxObject<T>(place);
    }
}

template <class T>
inline constexpr bool isBoxed = isPlainPointer<T> || isTextView<T> || !copyable<T>();

template <class P>
constexpr Passing makePassing()
{
    using T = std::remove_cvref_t<P>;
    Passing passing{&typeOf<T>, Passing::Value, nullptr};
    if constexpr (std::is_lvalue_reference_v<P>)
        passing.role =
            std::is_const_v<std::remove_reference_t<P>> ? Passing::Constant : Passing::Place;
    if constexpr (isBoxed<T>)
        passing.box = &box<T>;
    return passing;
}
template <class P>
inline constexpr Passing passing = makePassing<P>();
/// Null for none.
template <class R>
constexpr const Passing* resultOf()
{
    if constexpr (std::is_void_v<R>)
        return nullptr;
    else
        return &passing<R>;
}
template <class... P>
inline constexpr const Passing* passings[] = {&passing<P>..., nullptr};
template <class... P>
constexpr Passings parametersOf()
{
    return {passings<P...>, sizeof...(P)};
}

/// What lies at a place, as scripts get it.
Any seen(const Passing& passing, const void* place);
/// Lets a script answer in the place of a native function, whose arguments lie there.
Any ask(const std::function<Any(std::span<Any> args)>& script, Passings parameters,
        const void* const* places);
/// Writes the value over a `wanted`; throws BadValue if it does not fit.
void fill(const Type& wanted, void* target, const Any& value);
/// Where a value lies that is answered by reference. A new one stays there until the frame is over.
void* keep(Any&& value, const Type& wanted);

/// The argument at the place, as the parameter takes it.
template <class P>
decltype(auto) argument(void* place)
{
    using T = std::remove_cvref_t<P>;
    if constexpr (std::is_lvalue_reference_v<P>)
        return static_cast<P>(*static_cast<T*>(place));
    else if constexpr (std::copy_constructible<T>)
        return T(*static_cast<T*>(place));
    else
        return std::move(*static_cast<T*>(place));
}

/// What a native function of result R has answered, as scripts get it.
template <class R>
Any answered(R&& result)
{
    using T = std::remove_cvref_t<R>;
    if constexpr (std::is_lvalue_reference_v<R>)
        return seen(passing<R>, std::addressof(result));
    else if constexpr (isPlainPointer<T>)
        return box<T>(&result);
    else if constexpr (!std::copy_constructible<T>)
        return Any(std::make_shared<T>(std::move(result)));
    else
        return Any(std::move(result));
}

/// What a script has answered, as the result of a native function.
template <class R>
R taken(Any&& result)
{
    using T = std::remove_cvref_t<R>;
    if constexpr (std::is_void_v<R>) {
        return;
    } else if constexpr (std::is_reference_v<R>) {
        return *static_cast<T*>(keep(std::move(result), typeOf<T>()));
    } else if constexpr (isTextView<T>) {
        return *static_cast<TextOf<T>*>(keep(std::move(result), typeOf<TextOf<T>>()));
    } else if constexpr (!std::copy_constructible<T>) {
        auto shared = result.to<std::shared_ptr<T>>();
        return shared ? std::move(*shared) : T();
    } else if constexpr (!std::is_default_constructible_v<T>) {
        return result.to<T>();
    } else {
        if (auto* same = result.get<T>())
            return *same;
        T made{};
        fill(typeOf<T>(), &made, result);
        return made;
    }
}

/// How the methods of one signature are called. T is void for the static ones, Pointer for objects
/// that are called themselves.
template <class T, class Pointer, class R, class... A>
struct Calls {
    [[gnu::cold]] static Any run(const Method& method, void* object, void** args)
    {
        return run(method, object, args, std::index_sequence_for<A...>());
    }

private:
    template <size_t... i>
    static Any run(const Method& method, void* object, [[maybe_unused]] void** args,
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
            return answered<R>(call());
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
            const void* places[] = {std::addressof(args)..., nullptr};
            return taken<R>(ask(body, parametersOf<A...>(), places));
        };
    }

    static constexpr FunctionOps ops{
        [](const void* function) { return !*static_cast<const Function*>(function); },
        &make,
        {"a function", parametersOf<A...>(), &Calls<Function, void, R, A...>::run}};
};

} // namespace reflection
