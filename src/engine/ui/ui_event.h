#pragma once
#include "engine/guard.h"
#include "engine/scene/component.h"

/// A listener that content names: a method of a component, with one constant if it wants it.
struct AuthoredListener {
    Ref<Component> target;
    std::string method;
    Any argument; // none: the event's own
    REFLECT(AuthoredListener, target, method, argument)
};

/// The part of an event of the UI that content fills.
class AuthoredListeners {
public:
    std::vector<AuthoredListener> authored;
    bool authoredOn = true; // switches them as a group
    REFLECT(AuthoredListeners, authored, authoredOn)

protected:
    void callAuthored(const Any& argument) const;
};

/// Held by whoever wants to end a listener; it may be dropped, too.
class UiListener {
public:
    void end() { ended_ = true; }
    bool isEnded() const { return ended_; }

private:
    bool ended_ = false;
};

/// What a control tells its listeners, with one argument or none: first those of the content, then
/// those of the code in the order in which they came. One that fails is logged. A listener may end
/// itself, add others and destroy the control.
///
///     auto listener = button.onClick.add([panel = Ref(this)] { panel->hide(); });
///     listener->end();
template <class... Arg>
requires(sizeof...(Arg) <= 1) class UiEvent : public AuthoredListeners {
public:
    using Function = std::function<void(Arg...)>;

    UiEvent() = default;
    /// A copy has the listeners of the content only.
    UiEvent(const UiEvent& other) : AuthoredListeners(other) {}
    UiEvent(UiEvent&&) = default;
    UiEvent& operator=(const UiEvent& other)
    {
        AuthoredListeners::operator=(other);
        return *this;
    }
    UiEvent& operator=(UiEvent&&) = default;

    std::shared_ptr<UiListener> add(Function call)
    {
        std::erase_if(listeners_, [](auto& listener) { return listener->isEnded(); });
        listeners_.push_back(std::make_shared<Listener>());
        listeners_.back()->call = std::move(call);
        return listeners_.back();
    }
    /// Those of the content stay.
    void removeAll()
    {
        for (auto& listener : listeners_)
            listener->end();
        listeners_.clear();
    }

    void fire(const Arg&... arg)
    {
        auto present = listeners_; // the event may be gone after the first call
        callAuthored(Any(arg...));
        for (auto& listener : present)
            if (!listener->isEnded())
                guarded([&] { listener->call(arg...); });
    }

private:
    struct Listener : UiListener {
        Function call;
    };
    std::vector<std::shared_ptr<Listener>> listeners_;
};
