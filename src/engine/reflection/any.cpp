/*
 * Holds one value of a run-time type and converts it for C++ and scripts. The word `type_` is the
 * address of the type's description with two marks in its low bits, and 0 is none. The buffer
 * holds the value itself, a pointer to it on the heap, or a Loan, and copying, moving and ending
 * depend on which it is. Writing to an existing target goes through `into`, which tries exact fits
 * first and turns to `adapt` only for values with the fired mark.
 */
#include "engine/reflection/any.h"

#include "engine/reflection/adapt.h"
#include "engine/reflection/passing.h"
#include "engine/text/text.h"

#include <charconv>

// A copy owns its value even if the other is lent, as copyOf sets no marks. The fired mark is put
// back by hand, but only on a value: an empty pointer copies to none, whose type_ has to stay 0.
Any::Any(const Any& other)
{
    if (!other.type_)
        return;
    *this = copyOf(*other.known(), other.data());
    if (type_)
        type_ |= other.type_ & firedMark;
}

Any::Any(Any&& other) noexcept : type_(other.type_)
{
    if (!type_)
        return;
    // Tested first because inside() is false for a loan, too: the last branch would carry over its
    // address alone and lose origin and mayChange.
    if (isLent()) {
        new (inside_) Loan(other.loan());
    } else if (inside()) {
        known()->move(inside_, other.inside_);
        known()->destroy(other.inside_);
    } else {
        outside() = other.outside();
    }
    other.type_ = 0;
}

Any& Any::operator=(Any other) noexcept
{
    Any old(std::move(*this)); // its end may reach back to this value
    // The move has left type_ at 0, so this object can be built over without ending it. `other`
    // came by value, so assigning a value to itself works on a copy.
    return *new (this) Any(std::move(other));
}

Any::~Any()
{
    if (type_ && !isLent())
        inside() ? known()->destroy(inside_) : known()->remove(outside());
}

Any Any::copyOf(const Type& type, const void* value)
{
    if (type.kind == Kind::Any)
        return *static_cast<const Any*>(value);
    Any copy;
    if (type.kind == Kind::None || (type.pointer && !type.pointer->get(value)))
        return copy; // an empty pointer is none
    if (!type.copy)
        throw BadValue(filled("{0} can't be copied", type.name));
    if (type.insideAny)
        type.copy(copy.inside_, value);
    else
        copy.outside() = type.clone(value);
    // Set last: if the copy throws, type_ is still 0 and the destructor leaves the buffer alone.
    copy.type_ = uintptr_t(&type);
    return copy;
}

Any Any::make(const Type& type)
{
    Any made;
    if (type.kind == Kind::None || type.kind == Kind::Any)
        return made;
    if (!type.construct)
        throw BadValue(filled("{0} can't be made empty", type.name));
    if (type.insideAny)
        type.construct(made.inside_);
    else
        made.outside() = type.create();
    made.type_ = uintptr_t(&type);
    return made;
}

Any Any::lent(const Type& type, void* value, bool mayChange, const void* origin)
{
    Any lent;
    // The address is the first field of Loan, which lets outside() read a loan like a pointer to
    // the heap.
    new (lent.inside_) Loan{value, origin ? origin : value, mayChange};
    lent.type_ = uintptr_t(&type) | lentMark;
    return lent;
}

const Type& Any::type() const
{
    return type_ ? *known() : typeOf<void>();
}

void* Any::object(const Type& wanted) const
{
    void* value = const_cast<void*>(data());
    const Type* type = known();
    if (type && type->pointer) {
        value = type->pointer->get(value);
        type = &type->element();
    }
    return value ? castObject(value, *type, wanted) : nullptr;
}

bool Any::convertPointer(void* target, const Type& wanted) const
{
    if (!wanted.pointer->assign || !known()->pointer)
        return false;
    void* seen = object(wanted.element());
    if (!seen)
        return false;
    auto owner = known()->pointer->share ? known()->pointer->share(data()) : nullptr;
    wanted.pointer->assign(target, seen, owner);
    return wanted.pointer->get(target) != nullptr;
}

/// Functions that take the same, one as a T* and the other as a Ptr<T>.
bool Any::convertFunction(void* function, const Type& wanted) const
{
    auto& given = known()->function->call;
    auto isSame = [](auto a, auto b) { return &a->type() == &b->type(); };
    if (!std::ranges::equal(given.parameters, wanted.function->call.parameters, isSame))
        return false;
    // The new function holds a copy of this value and can outlive it; `given` belongs to the
    // type's description and is only referred to.
    wanted.function->make(function, [&given, held = *this](std::span<Any> args) {
        return given.call(const_cast<void*>(held.data()), args);
    });
    return true;
}

Any Any::asFired(bool fired) const
{
    Any copy = *this;
    // None stays without the mark, since isNone tests the whole word for 0.
    copy.type_ = fired && copy.type_ ? copy.type_ | firedMark : copy.type_ & ~firedMark;
    return copy;
}

Any fired(const Any& value)
{
    auto& type = value.type();
    bool isSimple = type.isNumber() || type.kind == Kind::Text;
    bool isRecord = type.id && type.copy && !type.pointer && !type.function; // or a table
    return isSimple || isRecord ? value.asFired(true) : value;
}

Any reflection::heard(const Any& fired)
{
    return fired.asFired(false);
}

bool Any::into(const Type& wanted, void* target) const
{
    // The loan carries no fired mark, so an `into` called on it can't come back here.
    auto adapted = [&] {
        return (type_ & firedMark) &&
               adapt(wanted, target, lent(*known(), const_cast<void*>(data()), false));
    };
    if (wanted.kind == Kind::Any) {
        *static_cast<Any*>(target) = *this;
        return true;
    }
    // Numbers need the same kind: an int32 5 wanted as an int64 falls through all the branches to
    // adapted(), which fails unless the value was fired.
    if (known() == &wanted || (type_ && known()->kind == wanted.kind && wanted.isNumber())) {
        wanted.assign(target, data());
        return true;
    }
    if (wanted.kind == Kind::Text && kind() == Kind::Text) {
        auto& text = *get<std::string>();
        if (wanted.parse)
            return wanted.parse(text, target);
        *static_cast<std::string*>(target) = text;
        return true;
    }
    // Comes before the tests for none and for pointers: none empties an optional, and an optional
    // uses wanted.pointer, too.
    if (wanted.kind == Kind::Optional) {
        if (type_)
            return into(wanted.element(), wanted.pointer->make(target));
        wanted.pointer->reset(target);
        return true;
    }
    // None empties a pointer and gives lists, maps, texts and bytes a fresh value; a number gets
    // false and its target stays as it was.
    if (!type_) {
        bool canBeEmpty = wanted.list || wanted.map || wanted.kind == Kind::Text ||
                          wanted.kind == Kind::Bytes || wanted.kind == Kind::Other;
        if (wanted.pointer)
            wanted.pointer->reset(target);
        else if (canBeEmpty && wanted.construct && wanted.assign)
            wanted.assign(target, make(wanted).data()); // callbacks among them
        else
            return false;
        return true;
    }
    if (wanted.pointer)
        return convertPointer(target, wanted) || adapted();
    if (wanted.function && known()->function)
        return convertFunction(target, wanted);
    const void* seen = wanted.kind == Kind::Object && wanted.assign ? object(wanted) : nullptr;
    if (seen)
        wanted.assign(target, seen);
    return seen || adapted();
}

void Any::fail(const Type& wanted) const
{
    throw BadValue(filled("{0} is no {1}", plainName(*this), plainName(wanted)));
}

// This and asDouble call each other without end only if a kind is passed back; floats, doubles and
// texts, handed over here, have their own cases there.
int64_t Any::asInteger() const
{
    auto read = [this]<class T>(T) { return int64_t(*static_cast<const T*>(data())); };
    switch (kind()) {
    case Kind::Bool:
        return read(bool());
    case Kind::Int8:
        return read(int8_t());
    case Kind::UInt8:
        return read(uint8_t());
    case Kind::Int16:
        return read(int16_t());
    case Kind::UInt16:
        return read(uint16_t());
    case Kind::Int32:
        return read(int32_t());
    case Kind::UInt32:
        return read(uint32_t());
    case Kind::Int64:
    case Kind::UInt64:
        // A uint64 keeps its bits, so 2^64-1 reads as -1; asDouble and text have a case of their
        // own for it.
        return read(int64_t());
    case Kind::Enum:
        return copyOf(known()->element(), data()).asInteger();
    case Kind::Float:
    case Kind::Double:
        return saturate<int64_t>(asDouble());
    case Kind::Text: {
        auto& text = *get<std::string>();
        int64_t value = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // "12" is read to its end and gives 12. "12.5" stops at the point, and a number too large
        // for an int64 reports an error, so both go through asDouble and are saturated.
        return end == text.data() + text.size() && error == std::errc()
                   ? value
                   : saturate<int64_t>(asDouble());
    }
    default:
        return 0;
    }
}

double Any::asDouble() const
{
    switch (kind()) {
    case Kind::Float:
        return *static_cast<const float*>(data());
    case Kind::Double:
        return *static_cast<const double*>(data());
    case Kind::UInt64:
        return double(*static_cast<const uint64_t*>(data()));
    case Kind::Text: {
        auto& text = *get<std::string>();
        double value = 0;
        auto end = std::from_chars(text.data(), text.data() + text.size(), value).ptr;
        // The whole text has to be a number: "1.5x" stops before the x and gives 0, as an empty
        // text does.
        return end == text.data() + text.size() ? value : 0;
    }
    default:
        return double(asInteger());
    }
}

bool Any::operator==(const Any& other) const
{
    // Compares without the marks, so a lent or fired value can equal a plain one. Two nones are
    // equal; values of a type without `equal` never are.
    if (known() != other.known())
        return false;
    return !type_ || (known()->equal && known()->equal(data(), other.data()));
}

size_t Any::hash() const
{
    return type_ && known()->hash ? known()->hash(data()) : 0;
}

std::string Any::text() const
{
    switch (kind()) {
    case Kind::None:
        return {};
    case Kind::Text:
        return *get<std::string>();
    case Kind::Bool:
        return number<bool>() ? "True" : "False";
    case Kind::Float:
        return numberText(number<float>());
    case Kind::Double:
        return numberText(number<double>());
    case Kind::UInt64:
        return std::to_string(number<uint64_t>());
    case Kind::Enum: {
        auto name = enumName(known()->enumeration(), asInteger());
        return std::string(name.empty() ? std::to_string(asInteger()) : name);
    }
    default:
        return std::string(type().isNumber() ? std::to_string(asInteger()) : type().name);
    }
}

// Each line is the definition that a DESCRIBED_ONCE in the header promises; without it, users of
// that type fail to link.
DESCRIBE(void);
DESCRIBE(bool);
DESCRIBE(int8_t);
DESCRIBE(uint8_t);
DESCRIBE(int16_t);
DESCRIBE(int32_t);
DESCRIBE(int64_t);
DESCRIBE(float);
DESCRIBE(double);
DESCRIBE(std::string);
DESCRIBE(std::string_view);
DESCRIBE(std::shared_ptr<const std::string>);
DESCRIBE(DateTime);
DESCRIBE(Bytes);
DESCRIBE(Any);
DESCRIBE(AnyList);
DESCRIBE(AnyMap);
DESCRIBE(std::vector<int32_t>);
DESCRIBE(std::vector<int64_t>);
DESCRIBE(std::vector<float>);
DESCRIBE(std::vector<std::string>);
DESCRIBE(OrderedMap<std::string, Any>);
DESCRIBE(OrderedMap<int32_t, int32_t>);
DESCRIBE(std::function<void()>);
