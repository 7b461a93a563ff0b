#pragma once
#include "engine/scene/routine.h"

#include <memory>
#include <optional>

/// What a callback brings, for a routine that waits for it. Its copies are the callback:
///
///     Answer<AssetRef> asset;
///     RALoad::LoadTemplate(name, asset);
///     co_await asset;
///     make(name, *asset);
///
/// `Answer<>` tells only that it was called.
template <class T = std::monostate>
class Answer {
public:
    /// What comes last counts.
    template <class... Args>
    requires(std::constructible_from<T, const Args&...> || std::same_as<T, std::monostate>) void
    operator()(const Args&... given) const
    {
        if constexpr (std::same_as<T, std::monostate>)
            value_->emplace();
        else
            value_->emplace(given...);
    }

    explicit operator bool() const { return value_->has_value(); } // it has come
    T& operator*() const { return value_->value(); }
    T* operator->() const { return &**this; }

    /// An answer that is there already costs no frame.
    auto operator co_await() const
    {
        struct Awaited : Wait {
            bool await_ready() const noexcept { return over(); }
        };
        return Awaited{until([value = value_.get()] { return value->has_value(); })};
    }

private:
    std::shared_ptr<std::optional<T>> value_ = std::make_shared<std::optional<T>>();
};
