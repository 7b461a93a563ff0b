#pragma once
#include "engine/scene/ptr.h"

#include <atomic>
#include <cstdint>
#include <type_traits>

/// Ref<T> points at what may be gone: scene objects, components, assets, modules.
///
/// The thing has one owner. Everybody else holds a Ref, which tests as none from the moment of
/// destruction on. Using such a one throws Gone: that ends the callback that is running, and the
/// guard around it (engine/guard.h) logs a warning. So capture a Ref, never a bare `this`, in
/// anything that runs later, and write no guard of your own.

namespace life {

/// Outlives every Ref to it: slots are reused, never freed.
struct Slot {
    std::atomic<uint32_t> generation{0};
    Slot* next = nullptr;
};

Slot* takeSlot();
void giveSlot(Slot* slot);
[[noreturn]] void throwGone(const std::string& type, const void* place);

} // namespace life

/// The base of whatever a Ref can point at.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) {}
    Referable& operator=(const Referable&) { return *this; }

protected:
    ~Referable() { endLife(); }

    /// From here on every Ref tests as none, though the memory may live on for a while.
    void endLife();

private:
    template <class>
    friend class Ref;
    friend class Run;
    life::Slot* slot() const
    {
        auto* present = slot_.load(std::memory_order_acquire);
        return present ? present : makeSlot();
    }
    life::Slot* makeSlot() const;

    mutable std::atomic<life::Slot*> slot_{nullptr};
    bool ended_ = false;
};

template <class T>
class Ref {
public:
    using element_type = T;

    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object)
    {
        if (!object)
            return;
        object_ = object;
        slot_ = static_cast<const Referable*>(object)->slot();
        generation_ = slot_ ? slot_->generation.load(std::memory_order_relaxed) : 0;
    }
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ptr<U>& object) : Ref(object.get()) {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other)
        : object_(other.get()), slot_(object_ ? other.slot_ : nullptr),
          generation_(other.generation_)
    {
    }

    Ptr<T> get() const { return alive() ? object_ : nullptr; }
    explicit operator bool() const { return alive(); }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!alive()) [[unlikely]]
            fail();
        return *object_;
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.alive(); }
    friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
    friend bool operator==(const Ref& a, const Ptr<T>& b) { return a.get() == b; }

private:
    template <class>
    friend class Ref;

    bool alive() const
    {
        return slot_ && slot_->generation.load(std::memory_order_acquire) == generation_;
    }
    [[noreturn, gnu::noinline]] static void fail()
    {
        life::throwGone(typeName<T>(), __builtin_return_address(0));
    }

    T* object_ = nullptr;
    const life::Slot* slot_ = nullptr;
    uint32_t generation_ = 0;
};

template <class T>
Ref(T*) -> Ref<T>;
template <class T>
Ref(Ptr<T>) -> Ref<T>;

/// One use of an object that is used again: a showing, an attempt. Refs to it end with the use,
/// while the object lives on.
///
///     load(name, [this, run = Ref(&showing_)] { if (run) draw(); });
class Run : public Referable {
public:
    /// Ends the use that was, and begins another.
    void renew()
    {
        endLife();
        ended_ = false;
    }
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return std::hash<T*>()(ref.get()); }
};

/// For objects, components, materials, textures and fonts alike; never given twice.
int32_t nextInstanceId();
