#pragma once
#include <functional>
#include <memory>
#include <source_location>
#include <string_view>
#include <type_traits>

/// A function that a lower floor calls and a higher one fills in: a tie that runs upwards.
///
///     inline Need<void(std::string_view text)> toast;                          // net/needs.h
///     needs::toast = [](auto text) { App::my->uiSystem->NotifyList->AddText(text); }; // wiring
///
/// It may bring a default. Without one an unfilled need answers an empty value and logs that once.

/// Something lent: it is given back when the last copy has gone. A callback that captures one gives
/// it back even if it never runs.
using Lease = std::shared_ptr<void>;

template <class F>
Lease lease(F giveBack)
{
    return Lease(nullptr, [giveBack](void*) { giveBack(); });
}

class NeedBase {
public:
    /// Tests begin with every need as it was declared.
    static void resetAll();

protected:
    explicit NeedBase(std::source_location place);
    NeedBase(const NeedBase&) = delete;
    ~NeedBase() = default;

    virtual void reset() = 0;
    void warn();

private:
    std::source_location place_;
    bool warned_ = false;
    NeedBase* next_;
};

template <class Signature>
class Need;

template <class Result, class... Args>
class Need<Result(Args...)> final : public NeedBase {
public:
    using Function = std::function<Result(Args...)>;

    explicit Need(std::source_location place = std::source_location::current()) : NeedBase(place) {}
    explicit Need(Function byDefault, std::source_location place = std::source_location::current())
        : NeedBase(place), default_(std::move(byDefault)), function_(default_)
    {
    }

    Need& operator=(Function function)
    {
        function_ = std::move(function);
        return *this;
    }
    explicit operator bool() const { return bool(function_); }

    Result operator()(Args... args)
    {
        if (function_) {
            auto held = function_; // a callee may fill it anew
            return held(std::forward<Args>(args)...);
        }
        warn();
        if constexpr (!std::is_void_v<Result>)
            return Result();
    }

private:
    void reset() override { function_ = default_; }

    Function default_, function_;
};
