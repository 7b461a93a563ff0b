#pragma once
// The typed half of a hook slot. Included by engine/hotfix.h alone.

namespace hotfix {

/// What can be copied travels as its value, an object as a Ref if it can, else as a pointer.
template <class T>
Any box(T& value)
{
    using Value = std::remove_const_t<T>;
    if constexpr (std::is_pointer_v<Value>) {
        using Target = std::remove_cv_t<std::remove_pointer_t<Value>>;
        if constexpr (std::is_base_of_v<Referable, Target>)
            return Any(Ref<Target>(const_cast<Target*>(value)));
        else
            return Any(const_cast<Target*>(value));
    } else if constexpr (reflection::copyable<Value>()) {
        return Any(value);
    } else {
        auto* pointer = const_cast<Value*>(&value);
        return box(pointer);
    }
}

template <class T>
inline constexpr bool travelsAsValue = reflection::copyable<std::remove_const_t<T>>() &&
                                       std::is_default_constructible_v<std::remove_const_t<T>>;

/// Scripts know one kind of number and one of list, so what they hand over becomes the wanted one.
template <class T>
T fitted(const Any& value)
{
    if constexpr (std::same_as<T, std::string_view> || !std::is_default_constructible_v<T>) {
        return value.to<T>();
    } else {
        if (auto* same = value.get<T>())
            return *same;
        T made{};
        if (!fit(typeOf<T>(), &made, value))
            throw BadValue("a value of " + std::string(value.type().name) + " is no " +
                           typeName<T>());
        return made;
    }
}

/// The way back: a value of its own, or the object itself.
template <class T>
struct Unboxed {
    using Value = std::remove_const_t<T>;
    static constexpr bool byValue = travelsAsValue<T>;

    explicit Unboxed(Any& from) : from(from)
    {
        if constexpr (std::is_pointer_v<Value>)
            value = from.as<std::remove_pointer_t<Value>>();
        else if constexpr (byValue)
            value = fitted<Value>(from);
        else if (!(value = from.as<Value>()))
            throw BadValue("none for " + typeName<Value>());
    }
    /// A method may have changed what it takes by reference.
    ~Unboxed()
    {
        if constexpr (byValue && !std::is_const_v<T> && !std::is_pointer_v<Value>)
            from = Any(std::move(value));
    }
    T& get()
    {
        if constexpr (byValue)
            return value;
        else
            return *value;
    }

    Any& from;
    std::conditional_t<byValue, Value, Value*> value{};
};

template <Form form, class Original, class Self, class... Args>
class TypedSlot final : public Slot {
public:
    using Result = std::invoke_result_t<Original, Self*, Args&...>;

    TypedSlot()
        : Slot({form, &typenames::compilerText<Original>, &typenames::compilerText<Result>,
                valueBits()})
    {
    }

    [[gnu::noinline, gnu::cold]] Result run(Self* self, Args&... args)
    {
        constexpr size_t first = form == Form::Static ? 0 : 1;
        std::array<Any, sizeof...(Args) + first> boxed;
        if constexpr (first)
            boxed[0] = box(self);
        size_t i = first;
        ((boxed[i++] = box(args)), ...);
        Any result = runReplacement(boxed);
        i = first;
        (takeBack(boxed[i++], args), ...);
        return convert(result);
    }

    Any callOriginal(std::span<Any> args) override
    {
        constexpr size_t first = form == Form::Static ? 0 : 1;
        reflection::checkCount(name(), args.size(), sizeof...(Args) + first);
        Self* self = nullptr;
        if constexpr (first) {
            self = args[0].as<std::remove_const_t<Self>>();
            if (!self)
                throw BadValue("no object for " + name());
        }
        Emptied emptied(*this);
        return [&]<size_t... i>(std::index_sequence<i...>)
        {
            std::tuple<Unboxed<Args>...> own{args[i + first]...};
            return reflection::resultOf<Result>(
                [&]() -> Result { return Original()(self, std::get<i>(own).get()...); });
        }
        (std::index_sequence_for<Args...>());
    }

private:
    static constexpr uint32_t valueBits()
    {
        uint32_t bits = 0, bit = 1;
        ((bits |= travelsAsValue<Args> ? bit : 0, bit <<= 1), ...);
        return bits;
    }

    template <class T>
    static void takeBack(Any& from, T& value)
    {
        if constexpr (!std::is_const_v<T> && reflection::copyable<T>())
            fit(typeOf<T>(), &value, from);
    }

    Result convert(Any& result)
    {
        using Value = std::remove_cvref_t<Result>;
        if constexpr (std::is_void_v<Result>) {
            return;
        } else if constexpr (std::is_reference_v<Result>) {
            if (Value* object = result.as<Value>(); object && result.type().pointer)
                return *object;
            held_ = std::move(result); // lives until the next call
            if (!held_.get<Value>())
                throw BadValue(name() + " must answer a " + typeName<Value>());
            return *held_.get<Value>();
        } else if constexpr (!std::copy_constructible<Value>) {
            auto shared = result.to<std::shared_ptr<Value>>();
            return shared ? std::move(*shared) : Value();
        } else {
            return fitted<Value>(result);
        }
    }

    Any held_;
};

template <Form form, class Original, class Self, class... Args>
inline TypedSlot<form, Original, Self, Args...> slot;

template <Form form, class Original, class Self, class... Args>
auto& slotFor(Original, Self*, Args&...)
{
    return slot<form, Original, Self, Args...>;
}

} // namespace hotfix
