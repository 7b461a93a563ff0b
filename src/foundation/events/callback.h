#pragma once
#include "foundation/events/delegate_info.h"
#include "foundation/log/log.h"

#include <functional>

namespace CommonBase {

/// A callback with its arguments, kept to be run later, any number of times. What it throws is
/// logged and goes no further; an empty callback does nothing.
///
///     Handler later(&Panel::Hide, Ref(panel), true);
class Handler {
public:
    Handler() = default;
    template <class F, class... Args>
    requires(std::invocable<std::decay_t<F>&, std::decay_t<Args>&...>)
        Handler(F&& callback, Args&&... args)
        : written_(typeid(std::decay_t<F>).name())
    {
        if (XTools::Utility::isEmptyCallback(callback))
            call_ = [] {};
        else if constexpr (sizeof...(Args) == 0)
            call_ = std::forward<F>(callback);
        else
            call_ = [callback = std::decay_t<F>(std::forward<F>(callback)),
                     ... args = std::decay_t<Args>(std::forward<Args>(args))]() mutable {
                std::invoke(callback, args...);
            };
    }

    explicit operator bool() const { return bool(call_); }
    void OnCall() const
    {
        if (!call_)
            return;
        try {
            call_();
        } catch (...) {
            Log::Caught(written_);
        }
    }

private:
    std::function<void()> call_;
    const char* written_ = nullptr; // for the log
};

} // namespace CommonBase
