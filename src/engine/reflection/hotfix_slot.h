#pragma once
// The typed half of a hook slot. Included by engine/reflection/hotfix.h alone.

namespace hotfix {

/// Calls a method and answers its result; once for each type of result.
template <class Result>
Any answer(void (*method)(Call& call), Call& call)
{
    if constexpr (std::is_void_v<Result>) {
        method(call);
        return {};
    } else if constexpr (std::is_reference_v<Result>) {
        std::remove_reference_t<Result>* result;
        call.result = &result;
        method(call);
        return reflection::answered<Result>(*result);
    } else {
        alignas(Result) std::byte memory[sizeof(Result)];
        call.result = memory;
        method(call);
        std::unique_ptr<Result, void (*)(Result*)> result(reinterpret_cast<Result*>(memory),
                                                          std::destroy_at<Result>);
        return reflection::answered<Result>(std::move(*result));
    }
}

/// A slot whose method answers a Result and takes Args; once for each signature.
template <class Result, class... Args>
class TypedSlot final : public Slot {
public:
    using Slot::Slot;

    [[gnu::noinline, gnu::cold]] Result run(const void* self,
                                            std::remove_reference_t<Args>&... args)
    {
        const void* places[] = {std::addressof(args)..., nullptr};
        return reflection::taken<Result>(runReplacement(self, places));
    }
};

/// Calls one method with the arguments where they lie.
template <class Result, class Original, class Self, class... Args, size_t... i>
[[gnu::cold]] void callMethod(Call& call, std::index_sequence<i...>)
{
    auto run = [&]() -> Result {
        return Original()(call.isVirtual, static_cast<Self*>(call.self),
                          *static_cast<std::remove_reference_t<Args>*>(call.args[i])...);
    };
    if constexpr (std::is_void_v<Result>)
        run();
    else if constexpr (std::is_reference_v<Result>)
        *static_cast<std::remove_reference_t<Result>**>(call.result) = &run();
    else
        new (call.result) Result(run());
}

/// As actors do.
template <class Self>
concept OwningItself = requires
{
    typename Self::OwnsItself;
};

/// Makes an object for a script.
template <class Self>
using Made = std::conditional_t<OwningItself<Self>, Self*, std::shared_ptr<Self>>;
template <class Self, class... Args, size_t... i>
void construct(Call& call, std::index_sequence<i...>)
{
    new (call.result)
        Made<Self>(new Self(*static_cast<std::remove_reference_t<Args>*>(call.args[i])...));
}

template <Form form, class Result, class Original, class Self, class... Args>
constexpr void (*methodOf())(Call& call)
{
    using Indices = std::index_sequence_for<Args...>;
    if constexpr (form != Form::Constructor)
        return [](Call& call) { callMethod<Result, Original, Self, Args...>(call, Indices()); };
    else if constexpr (!std::is_abstract_v<Self> &&
                       std::is_constructible_v<Self, std::remove_reference_t<Args>&...>)
        return [](Call& call) { construct<Self, Args...>(call, Indices()); };
    else
        return nullptr;
}

template <Form form, class Result, class Original, class Self, class... Args>
constexpr Shape makeShape()
{
    using Object = std::remove_const_t<Self>;
    Shape shape{form,
                std::is_const_v<Self>,
                &typeid(Original),
                &reflection::boxObject<Object>,
                &typeOf<Object>,
                reflection::parametersOf<Args...>(),
                methodOf<form, Result, Original, Self, Args...>(),
                reflection::resultOf<Result>(),
                &answer<Result>};
    if constexpr (form == Form::Constructor)
        shape.answer = &answer<Made<Object>>;
    return shape;
}

template <Form form, class Result, class Original, class Self, class... Args>
inline constexpr Shape shape = makeShape<form, Result, Original, Self, Args...>();
template <Form form, class Result, class Original, class Self, class... Args>
inline TypedSlot<Result, Args...> slot{shape<form, Result, Original, Self, Args...>};

template <Form form, class... Args, class Original, class Self>
[[gnu::always_inline]] inline auto& slotFor(Original, Self*)
{
    using Result = std::invoke_result_t<Original, bool, Self*, std::remove_reference_t<Args>&...>;
    return slot<form, Result, Original, Self, Args...>;
}

} // namespace hotfix
