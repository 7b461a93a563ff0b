#pragma once
#include "engine/files/bytes.h"
#include "engine/numbers.h"
#include "engine/ordered_map.h"
#include "engine/reflection/type.h"
#include "engine/scene/ref.h"
#include "engine/time/date_time.h"

/// Any is the one dynamic value: event arguments, codec values, request parameters, panel
/// arguments, script calls. It keeps what the wire and the scripts can tell apart: none and empty
/// text, 32 and 64 bits, float and double, enumerations by type, list and array and map, dates,
/// objects with their class.
///
///     Any value = 5;
///     value.to<int32_t>();              // 5
///     value.to<int64_t>();              // throws BadValue: numbers convert only from their type
///     value.number<int64_t>();          // 5, and saturates where it must
///     Any().to<std::string>();          // none is an empty text, pointer, list or map
///     if (auto* pet = value.as<Pet>())  // held by value, Ref, pointer or shared_ptr; bases too

/// A value of another type than the one asked for.
class BadValue : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// A list of fixed length on the wire, apart from std::vector, the list that grows.
template <class T>
struct Array : std::vector<T> {
    using std::vector<T>::vector;
};

class Any {
public:
    Any() = default;
    Any(std::nullptr_t) {}
    Any(const char* text) : Any(std::string(text)) {}
    Any(std::string_view text) : Any(std::string(text)) {}
    template <class T>
    requires(!std::same_as<std::remove_cvref_t<T>, Any>) Any(T&& value)
    {
        using Value = std::decay_t<T>;
        if constexpr (requires { value == nullptr; })
            if (value == nullptr)
                return;
        if constexpr (fitsInside<Value>)
            new (inside_) Value(std::forward<T>(value));
        else
            outside() = new Value(std::forward<T>(value));
        type_ = uintptr_t(&typeOf<Value>());
    }
    Any(const Any& other);
    Any(Any&& other) noexcept;
    Any& operator=(Any other) noexcept;
    ~Any();

    /// A value of a type that is known only at run time, copied or made new.
    static Any copyOf(const Type& type, const void* value);
    static Any make(const Type& type);
    /// The value where it lies, for as long as a call lasts. A copy of it is a value of its own.
    /// `origin` is where the caller has it, if this is an unchanged copy.
    static Any lent(const Type& type, void* value, bool mayChange, const void* origin = nullptr);
    /// The same value; if a script has `fired` it, it becomes other types by the rules of `adapt`.
    Any asFired(bool fired) const;

    bool isNone() const { return !type_; }
    bool isLent() const { return type_ & lentMark; }
    bool isLentToChange() const { return isLent() && loan().mayChange; }
    const void* origin() const { return isLent() ? loan().origin : nullptr; }
    /// Of none: the type of void.
    const Type& type() const;
    Kind kind() const { return type_ ? known()->kind : Kind::None; }
    void* data() { return type_ ? address() : nullptr; }
    const void* data() const { return const_cast<Any*>(this)->data(); }

    /// The value itself if it has exactly this type, else null. All texts are strings.
    template <class T>
    T* get()
    {
        bool fits = known() == &typeOf<T>();
        if constexpr (std::same_as<T, std::string>)
            fits = kind() == Kind::Text;
        return fits ? static_cast<T*>(address()) : nullptr;
    }
    template <class T>
    const T* get() const
    {
        return const_cast<Any*>(this)->get<T>();
    }
    /// The object inside or behind the value, seen as a T; null if it is none.
    template <class T>
    Ptr<T> as() const
    {
        return static_cast<T*>(object(typeOf<std::remove_const_t<T>>()));
    }
    /// The same for a type that is known only at run time.
    void* object(const Type& wanted) const;
    template <class T>
    T to() const;
    /// Any number, flag or enumeration; a text that holds one too. Anything else is 0.
    template <class T>
    T number() const;

    /// Writes the value over a `wanted` that exists, by the rules of `to`. False if it does not
    /// fit.
    bool into(const Type& wanted, void* target) const;

    /// Type and value; texts compare with texts only, an int32 never equals an int64.
    bool operator==(const Any& other) const;
    size_t hash() const;
    /// As it stands in a text: numbers and texts as they are, anything else by its type's name.
    std::string text() const;
    friend std::string toText(const Any& value) { return value.text(); }

    static constexpr size_t room = 32;
    template <class T>
    static constexpr bool fitsInside = sizeof(T) <= room &&
                                       alignof(T) <= 8 && std::is_nothrow_move_constructible_v<T>;

private:
    static constexpr uintptr_t lentMark = 1,
                               firedMark = 2; // in the last bits of the type's address
    struct Loan {
        void* value;
        const void* origin;
        bool mayChange;
    };
    const Loan& loan() const { return *reinterpret_cast<const Loan*>(inside_); }

    const Type* known() const
    {
        return reinterpret_cast<const Type*>(type_ & ~(lentMark | firedMark));
    }
    bool inside() const { return known()->insideAny && !isLent(); }
    void*& outside() { return *reinterpret_cast<void**>(inside_); }
    void* address() { return inside() ? inside_ : outside(); }
    [[noreturn]] void fail(const Type& wanted) const;
    double asDouble() const;
    int64_t asInteger() const;
    bool convertPointer(void* pointer, const Type& wanted) const;
    bool convertFunction(void* function, const Type& wanted) const;

    uintptr_t type_ = 0;
    alignas(8) unsigned char inside_[room];
};

template <>
struct std::hash<Any> {
    size_t operator()(const Any& value) const { return value.hash(); }
};

using AnyList = std::vector<Any>;
using AnyArray = Array<Any>;
using AnyMap = OrderedMap<Any, Any>;

/// Like Any::into, but as scripts and files need it: numbers become the wanted width or saturate,
/// enumerations take names and numbers, lists and maps are converted item by item.
bool adapt(const Type& wanted, void* target, const Any& value);

#include "engine/reflection/type_kinds.h"

#include "engine/reflection/type_call.h"

#include "engine/reflection/type_of.h"

/// Describing a class takes the compiler long, and all that it leads to is described with it. For a
/// class that many files use, the first line ends its header and the second its source file.
#define DESCRIBED_ONCE(...) extern template const Type& typeOf<__VA_ARGS__>()
#define DESCRIBE(...) template const Type& typeOf<__VA_ARGS__>()

DESCRIBED_ONCE(void);
DESCRIBED_ONCE(bool);
DESCRIBED_ONCE(int8_t);
DESCRIBED_ONCE(uint8_t);
DESCRIBED_ONCE(int16_t);
DESCRIBED_ONCE(int32_t);
DESCRIBED_ONCE(int64_t);
DESCRIBED_ONCE(float);
DESCRIBED_ONCE(double);
DESCRIBED_ONCE(std::string);
DESCRIBED_ONCE(std::string_view);
DESCRIBED_ONCE(std::shared_ptr<const std::string>);
DESCRIBED_ONCE(DateTime);
DESCRIBED_ONCE(Bytes);
DESCRIBED_ONCE(Any);
DESCRIBED_ONCE(AnyList);
DESCRIBED_ONCE(AnyMap);
DESCRIBED_ONCE(std::vector<int32_t>);
DESCRIBED_ONCE(std::vector<int64_t>);
DESCRIBED_ONCE(std::vector<float>);
DESCRIBED_ONCE(std::vector<std::string>);
DESCRIBED_ONCE(OrderedMap<std::string, Any>);
DESCRIBED_ONCE(OrderedMap<int32_t, int32_t>);
DESCRIBED_ONCE(std::function<void()>);
