#pragma once
#include "engine/time/clock.h"

#include <coroutine>
#include <cstring>
#include <exception>
#include <type_traits>
#include <utility>

/// Routine is a coroutine that is advanced once a frame.
///
///     Routine Panel::show()
///     {
///         co_await nextFrame;
///         co_await seconds(0.5f);              // game time; realSeconds(1) for real time
///         co_await until([&] { return done; }); // asked once a frame
///         co_await load();                     // another routine, as a part of this one
///     }
///
/// Whoever drives it calls step(): the first call runs the first part at once, and an inner
/// routine without a wait costs no frame. What the body throws comes out of step(). A routine
/// takes its arguments by value and is never a lambda with captures: references and captures are
/// gone after its first wait. In a co_await, in turn, a lambda captures by reference only, which
/// tools/coroutines.sh checks. Destroying a routine ends it where it stands, inner ones first.

/// Why a routine stands still.
struct Wait {
    enum Kind : uint8_t { Frame, GameTime, RealTime, Condition, Marker };

    static constexpr size_t room = 64;

    Kind kind = Frame;
    double until = 0;                                 // GameTime, RealTime
    const void* marker = nullptr;                     // Marker: means something to the driver alone
    bool (*condition)(const void* closure) = nullptr; // Condition
    alignas(8) unsigned char closure[room] = {};

    bool over() const;
    bool await_ready() const noexcept { return false; }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> handle)
    {
        handle.promise().chain->wait = this;
    }
    void await_resume() const noexcept {}
};

inline Wait makeMarker(const void* marker)
{
    return {Wait::Marker, 0, marker};
}
inline constexpr struct NextFrame {
} nextFrame;
inline Wait seconds(float time)
{
    return {Wait::GameTime, Clock::time() + time};
}
inline Wait realSeconds(float time)
{
    return {Wait::RealTime, Clock::realTime() + time};
}
template <class F>
Wait until(F condition)
{
    static_assert(std::is_trivially_copyable_v<F> && sizeof(F) <= Wait::room,
                  "capture by reference: g++ 12 destroys twice what stands in a co_await");
    Wait wait{Wait::Condition};
    wait.condition = [](const void* closure) -> bool {
        return (*static_cast<const F*>(closure))();
    };
    std::memcpy(wait.closure, &condition, sizeof(F));
    return wait;
}

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine() = default; // ended from the start
    Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Routine()
    {
        if (handle_)
            handle_.destroy();
    }

    /// Runs to the next wait if the present one is over. False once the routine has ended.
    bool step();
    /// The same, whether the present wait is over or not.
    bool resume();
    bool done() const { return !handle_ || handle_.done(); }
    /// What the routine waits for after a step; null before the first and after the last.
    const Wait* wait() const;

    auto operator co_await() && noexcept;

private:
    explicit Routine(Handle handle) : handle_(handle) {}

    Handle handle_;
};

/// Shared by a routine and the inner ones that run as its parts.
struct RoutineChain {
    Routine::Handle innermost;
    const Wait* wait = nullptr;
};

struct Routine::promise_type {
    RoutineChain own;
    RoutineChain* chain = &own;
    Handle outer;
    std::exception_ptr failure;

    struct Final {
        bool await_ready() const noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) const noexcept
        {
            auto& promise = ended.promise();
            promise.chain->innermost = promise.outer;
            if (promise.outer)
                return promise.outer;
            return std::noop_coroutine();
        }
        void await_resume() const noexcept {}
    };

    Routine get_return_object()
    {
        own.innermost = Handle::from_promise(*this);
        return Routine(Handle::from_promise(*this));
    }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    Final final_suspend() const noexcept { return {}; }
    void unhandled_exception() { failure = std::current_exception(); }
    void return_void() const {}

    Wait await_transform(NextFrame) const { return {}; }
    template <class T>
    T&& await_transform(T&& value) const
    {
        return std::forward<T>(value);
    }
};

inline auto Routine::operator co_await() && noexcept
{
    struct Inner {
        Handle inner;
        bool await_ready() const noexcept { return !inner || inner.done(); }
        /// One that was stepped before goes on where it stands, after what it waits for.
        std::coroutine_handle<> await_suspend(Handle outer) const noexcept
        {
            auto& promise = inner.promise();
            auto chain = outer.promise().chain;
            for (Handle part = promise.own.innermost; part; part = part.promise().outer)
                part.promise().chain = chain;
            promise.outer = outer;
            chain->innermost = promise.own.innermost;
            chain->wait = promise.own.wait;
            if (chain->wait)
                return std::noop_coroutine();
            return chain->innermost;
        }
        void await_resume() const
        {
            if (inner && inner.promise().failure)
                std::rethrow_exception(inner.promise().failure);
        }
    };
    return Inner{handle_};
}
