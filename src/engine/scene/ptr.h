#pragma once
#include "engine/reflection/type_name.h"

#include <concepts>
#include <exception>
#include <functional>
#include <memory>
#include <string>

/// Nothing empty ends the client: whoever uses an empty pointer of these kinds gets the exception
/// Gone. It ends the callback that is running, and the guard around it (engine/guard.h) logs what
/// was missing and where.
///
///     Ptr<T>     a plain pointer: the answer of a search, a row of a table, a parameter
///     Shared<T>  a std::shared_ptr: a record of the server
///     Ref<T>     points at what others destroy (engine/scene/ref.h)
///
/// A bare T* stands only where it cannot be empty.

class SceneObject;

/// Thrown by the use of a pointer that is empty, or of a Ref whose object is gone.
class Gone : public std::exception {
public:
    Gone(std::string text, const void* place) : place(place), text_(std::move(text)) {}
    const char* what() const noexcept override { return text_.c_str(); }

    const void* const place; // the code address that used the pointer

private:
    std::string text_;
};

/// What searches of the scene missed last, for the message of whoever uses their empty answer.
namespace missing {

[[noreturn]] void fail(const std::string& type, int32_t lastAt, const void* place);
void path(std::string_view path); // of a child

/// The instance id of the object that had no T.
template <class T>
inline thread_local constinit int32_t lastAt = 0;

} // namespace missing

template <class T>
class Ptr {
public:
    using element_type = T;
    using Plain = T*; // what it is to files, messages and scripts

    constexpr Ptr() = default;
    constexpr Ptr(std::nullptr_t) {}
    template <class U>
    requires std::convertible_to<U*, T*>
    constexpr Ptr(U* object) : object_(object) {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) constexpr Ptr(const Ptr<U>& other)
        : object_(other.get())
    {
    }

    constexpr T* get() const { return object_; }
    constexpr operator T*() const { return object_; }
    template <class U> // for a static_cast to a derived class
    requires(!std::convertible_to<T*, U*> &&
             requires(T * object) { static_cast<U*>(object); }) constexpr explicit
    operator U*() const
    {
        return static_cast<U*>(object_);
    }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!object_) [[unlikely]]
            fail();
        return *object_;
    }

private:
    [[noreturn, gnu::noinline, gnu::cold]] static void fail()
    {
        missing::fail(typeName<T>(), missing::lastAt<std::remove_const_t<T>>,
                      __builtin_return_address(0));
    }

    T* object_ = nullptr;
};

template <class T>
Ptr(T*) -> Ptr<T>;

template <class T>
struct std::hash<Ptr<T>> {
    size_t operator()(const Ptr<T>& pointer) const { return std::hash<T*>()(pointer.get()); }
};

template <class T>
class Shared : public std::shared_ptr<T> {
public:
    using Plain = std::shared_ptr<T>;

    using Plain::Plain;
    constexpr Shared() = default;
    Shared(const Plain& other) : Plain(other) {}
    Shared(Plain&& other) : Plain(std::move(other)) {}

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!*this) [[unlikely]]
            fail();
        return *this->get();
    }

private:
    [[noreturn, gnu::noinline, gnu::cold]] static void fail()
    {
        missing::fail(typeName<T>(), 0, __builtin_return_address(0));
    }
};

template <class T>
Shared(std::shared_ptr<T>) -> Shared<T>;

template <class T>
struct std::hash<Shared<T>> : std::hash<std::shared_ptr<T>> {
};

/// The object as a `To`, empty if it is none.
template <class To, class From>
Ptr<To> cast(From* object)
{
    return dynamic_cast<To*>(object);
}
template <class To, class From>
Ptr<To> cast(const Ptr<From>& object)
{
    return dynamic_cast<To*>(object.get());
}
template <class To, class From>
Shared<To> cast(const std::shared_ptr<From>& object)
{
    return std::dynamic_pointer_cast<To>(object);
}
