#pragma once
#include "app/hot/type_table.h"

namespace IL {

/// A box in which a script finds and leaves a value.
template <class T>
struct RefOutParam {
    T value{};
    REFLECT(RefOutParam, value)
};

} // namespace IL

namespace qel {

/// Calls and reads an object, or the static members of a type, by name.
///
///     RefType panel("hot.MailPanel", &parent);
///     panel.InvokeMethod("Show", 5);         // logs a method that is not there
///     panel.TryInvokeMethod("Hide");         // passes over it
///
/// Failures are logged and answer none.
class RefType {
public:
    RefType() = default;
    /// Makes an object; without such a type this one has neither type nor instance.
    explicit RefType(std::string_view fullType, const Any* parent = nullptr);
    /// For static members alone.
    explicit RefType(const NamedType& type) : type(type) {}
    /// For an object that is there already.
    static RefType Of(const Any& instance);

    template <class... Args>
    Any InvokeMethod(std::string_view name, Args&&... args) const
    {
        std::array<Any, sizeof...(Args)> own{Any(std::forward<Args>(args))...};
        return invoke(name, own, true);
    }
    template <class... Args>
    Any TryInvokeMethod(std::string_view name, Args&&... args) const
    {
        std::array<Any, sizeof...(Args)> own{Any(std::forward<Args>(args))...};
        return invoke(name, own, false);
    }

    /// A failure reaches the caller, as does a method that is not there.
    template <class... Args>
    Any Call(std::string_view name, Args&&... args) const
    {
        std::array<Any, sizeof...(Args)> own{Any(std::forward<Args>(args))...};
        return call(name, own);
    }

    Any GetField(std::string_view name) const { return getField(name, true); }
    Any TryGetField(std::string_view name) const { return getField(name, false); }
    void SetField(std::string_view name, const Any& value) const { setField(name, value, true); }
    void TrySetField(std::string_view name, const Any& value) const
    {
        setField(name, value, false);
    }
    /// A field, or a method without arguments that computes it.
    Any GetProperty(std::string_view name) const { return getProperty(name, true); }
    Any TryGetProperty(std::string_view name) const { return getProperty(name, false); }
    /// By its setter if it has one.
    void SetProperty(std::string_view name, const Any& value) const
    {
        setProperty(name, value, true);
    }
    void TrySetProperty(std::string_view name, const Any& value) const
    {
        setProperty(name, value, false);
    }

    Any instance;
    NamedType type;

private:
    Any call(std::string_view name, std::span<Any> args) const;
    Any invoke(std::string_view name, std::span<Any> args, bool required) const;
    Any getField(std::string_view name, bool required) const;
    void setField(std::string_view name, const Any& value, bool required) const;
    Any getProperty(std::string_view name, bool required) const;
    void setProperty(std::string_view name, const Any& value, bool required) const;
    bool hasField(std::string_view name) const;
    bool hasMethod(std::string_view name) const;

    REFLECT(RefType, instance, GetField, TryGetField, SetField, TrySetField, GetProperty,
            TryGetProperty, SetProperty, TrySetProperty)
};

} // namespace qel
