/*
 * Turns a method's C++ signature into the untyped data that a hook slot works with, and back
 * again. slotFor deduces the types at the hook and picks the slot for them, which is built from a
 * shape of plain function pointers. TypedSlot::run passes on the addresses of the caller's
 * arguments and makes the method's result out of the Any that comes back. The other way round,
 * answer provides room for a result, callMethod runs the method's body with the arguments where
 * they lie, and the result is boxed.
 */
#pragma once
// The typed half of a hook slot. Included by engine/hotfix.h alone.

namespace hotfix {

/// What can be copied travels as its value, an object as a Ref if it can, else as a pointer.
template <class T>
Any box(T& value)
{
    using Value = std::remove_const_t<T>;
    if constexpr (reflection::isA<Value, Ptr>) {
        // The raw pointer needs a name because box takes its argument by non-const reference.
        auto* object = value.get();
        return box(object);
    } else if constexpr (std::is_pointer_v<Value>) {
        using Target = std::remove_cv_t<std::remove_pointer_t<Value>>;
        if constexpr (std::is_base_of_v<Referable, Target>)
            return Any(Ref<Target>(const_cast<Target*>(value)));
        else
            return Any(const_cast<Target*>(value));
    } else if constexpr (reflection::copyable<Value>()) {
        return Any(value);
    } else {
        // The Any gets the address, not the value, so it is good only while the value stays where
        // it is.
        auto* pointer = const_cast<Value*>(&value);
        return box(pointer);
    }
}

template <class T>
inline constexpr bool travelsAsValue = reflection::copyable<std::remove_const_t<T>>() &&
                                       std::is_default_constructible_v<std::remove_const_t<T>>;

/// Scripts know one kind of number and one of list, so what they hand over becomes the wanted one.
template <class T>
T fitted(const Any& value)
{
    // These two skip the conversion below: without a default constructor there is no empty T for
    // fit to fill, and a string_view owns no text, so it can only point at characters kept
    // elsewhere.
    if constexpr (std::same_as<T, std::string_view> || !std::is_default_constructible_v<T>) {
        return value.to<T>();
    } else {
        if (auto* same = value.get<T>())
            return *same;
        T made{};
        if (!fit(typeOf<T>(), &made, value))
            throw BadValue("a value of " + std::string(value.type().name) + " is no " +
                           typeName<T>());
        return made;
    }
}

template <class T>
inline constexpr Passing passing{&typeOf<std::remove_const_t<T>>,
                                 [](void* value) { return box(*static_cast<T*>(value)); },
                                 travelsAsValue<T>, std::is_const_v<T>};

/// Calls a method and answers its result; once for each type of result.
template <class Result>
Any answer(void (*method)(Call& call), Call& call)
{
    if constexpr (std::is_void_v<Result>) {
        method(call);
        return {};
    } else if constexpr (std::is_reference_v<Result>) {
        // For a reference, call.result points to this pointer, and callMethod stores the address
        // of the referred object in it.
        std::remove_reference_t<Result>* result;
        call.result = &result;
        method(call);
        return reflection::resultOf<Result>(*result);
    } else {
        // Raw memory, as Result may lack a default constructor; callMethod builds the object in
        // it.
        alignas(Result) std::byte memory[sizeof(Result)];
        call.result = memory;
        method(call);
        // Takes charge only after the call, so a method that throws leaves nothing to destroy.
        std::unique_ptr<Result, void (*)(Result*)> result(reinterpret_cast<Result*>(memory),
                                                          std::destroy_at<Result>);
        return reflection::resultOf<Result>(std::move(*result));
    }
}

/// A slot whose method answers a Result and takes Args; once for each signature.
template <class Result, class... Args>
class TypedSlot final : public Slot {
public:
    using Slot::Slot;

    [[gnu::noinline, gnu::cold]] Result run(const void* self, Args&... args)
    {
        // The null at the end also keeps the array from being empty when the method has no
        // arguments.
        const void* addresses[] = {std::addressof(args)..., nullptr};
        Any result = runReplacement(self, addresses);
        using Value = std::remove_cvref_t<Result>;
        if constexpr (std::is_void_v<Result>) {
            return;
        } else if constexpr (std::is_reference_v<Result>) {
            return *static_cast<Value*>(referred(std::move(result), typeOf<Value>()));
        } else if constexpr (!std::copy_constructible<Value>) {
            // A result that can't be copied arrives in a shared_ptr and is moved out, so other
            // holders of that pointer are left with the moved-from object. Null becomes a default
            // Value.
            auto shared = result.to<std::shared_ptr<Value>>();
            return shared ? std::move(*shared) : Value();
        } else {
            return fitted<Value>(result);
        }
    }

    static constexpr const Passing* passings[] = {&passing<Args>..., nullptr};
};

/// Calls one method with the arguments where they lie.
template <class Result, class Original, class Self, class... Args, size_t... i>
[[gnu::cold]] void callMethod(Call& call, std::index_sequence<i...>)
{
    // The spelled-out Result keeps a reference from decaying to a copy, and lets a value be built
    // directly in call.result without a move.
    auto run = [&]() -> Result {
        return Original()(call.isVirtual, static_cast<Self*>(call.self),
                          *static_cast<Args*>(call.args[i])...);
    };
    if constexpr (std::is_void_v<Result>)
        run();
    else if constexpr (std::is_reference_v<Result>)
        *static_cast<std::remove_reference_t<Result>**>(call.result) = &run();
    else
        new (call.result) Result(run());
}

template <Form form, class Result, class Original, class Self, class... Args>
inline constexpr Shape shape{
    form,
    typenames::compilerText<Original>(),
    [](void* self) {
        auto* object = static_cast<Self*>(self);
        return box(object);
    },
    &typeOf<std::remove_const_t<Self>>,
    {TypedSlot<Result, Args...>::passings, sizeof...(Args)},
    [](Call& call) {
        callMethod<Result, Original, Self, Args...>(call, std::index_sequence_for<Args...>());
    },
    typenames::compilerText<Result>(),
    &answer<Result>};

// Each lambda has a type of its own, so two hooks with equal signatures still get separate slots
// through Original.
template <Form form, class Result, class Original, class Self, class... Args>
inline TypedSlot<Result, Args...> slot{shape<form, Result, Original, Self, Args...>};

template <Form form, class Original, class Self, class... Args>
[[gnu::always_inline]] inline auto& slotFor(Original, Self*, Args&...)
{
    using Result = std::invoke_result_t<Original, bool, Self*, Args&...>;
    return slot<form, Result, Original, Self, Args...>;
}

} // namespace hotfix
