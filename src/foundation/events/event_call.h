#pragma once
#include "engine/reflection/any.h"
#include "foundation/events/delegate_info.h"
#include "foundation/log/log.h"

/// Turns handlers of every form into the one that an event calls.

namespace CommonBase {

/// Gets the arguments of a firing; false stops it.
using Call = std::function<bool(std::span<const Any>)>;

namespace calls {

/// A fired value that does not fit the handler.
struct BadArgument : BadValue {
    BadArgument(const Any& given, const Type& wanted);

    std::string given, wanted;
};

/// One argument as a handler takes it: the fired value itself where it can be, else converted.
template <class T>
class Argument {
public:
    explicit Argument(const Any& fired)
    {
        if constexpr (std::same_as<T, Any>)
            seen_ = &fired;
        else if constexpr (reflection::Described<T>)
            seen_ = fired.as<T>();
        else
            seen_ = fired.get<T>();
        if constexpr (std::same_as<T, std::string_view>)
            seen_ = &made_.emplace(fired.to<T>());
        else if constexpr (reflection::copyable<T>() && std::is_default_constructible_v<T>)
            if (!seen_ && fired.into(typeOf<T>(), &made_.emplace()))
                seen_ = &*made_;
        if (!seen_)
            throw BadArgument(fired, typeOf<T>());
    }
    Argument(const Argument&) = delete;

    const T& operator*() const { return *seen_; }

private:
    const T* seen_ = nullptr;
    std::conditional_t<reflection::copyable<T>(), std::optional<T>, int> made_{};
};

[[noreturn]] void tooFewArguments(bool mayStop, size_t given,
                                  std::initializer_list<const Type*> wanted, const char* handler);

/// Logs the exception that is being handled. Of the only argument of a plain handler it tells what
/// was wrong with it, too.
void logFailure(bool isOnlyArgument, const char* handler);

template <bool mayStop, class R, class... A, size_t... i>
bool run(const std::function<R(A...)>& handler, [[maybe_unused]] std::span<const Any> args,
         std::index_sequence<i...>)
{
    std::tuple<Argument<std::remove_cvref_t<A>>...> own(args[i]...);
    if constexpr (mayStop)
        return handler(*std::get<i>(own)...);
    handler(*std::get<i>(own)...);
    return true;
}

/// Compiled once for each signature, not for each handler. `compilerText` tells where the handler
/// was written.
template <bool mayStop, class R, class... A>
Call make(std::function<R(A...)> handler, const char* compilerText)
{
    static_assert(sizeof...(A) <= 2, "an event has at most two arguments");
    if (!handler)
        return {};
    return [handler = std::move(handler), compilerText](std::span<const Any> args) {
        try {
            if (args.size() < sizeof...(A)) [[unlikely]]
                tooFewArguments(mayStop, args.size(), {&typeOf<std::remove_cvref_t<A>>()...},
                                compilerText);
            return run<mayStop>(handler, args, std::index_sequence_for<A...>());
        } catch (...) {
            logFailure(!mayStop && sizeof...(A) == 1 && args.size() == 1, compilerText);
            return true;
        }
    };
}

} // namespace calls

/// A bool handler of up to two arguments that stops the firing by answering false.
template <class F>
Call stoppingCall(F handler)
{
    return calls::make<true>(std::function(std::move(handler)), typeid(F).name());
}

/// A plain handler of up to two arguments.
template <class F>
Call plainCall(F handler)
{
    return calls::make<false>(std::function(std::move(handler)), typeid(F).name());
}

} // namespace CommonBase
