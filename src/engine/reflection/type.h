#pragma once
#include "engine/reflection/enum.h"
#include "engine/reflection/reflect.h"
#include "engine/reflection/type_name.h"

class Any;
struct Type;
using TypeOf = const Type& (*)();

/// What a value is to the wire, to files and to scripts.
enum class Kind : uint8_t {
    None,
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Enum,
    Text,
    Date,
    Bytes,
    List,
    Array,
    Map,
    Optional,
    Pointer, // T*, Ref<T>, std::shared_ptr<T>, std::unique_ptr<T>
    Any,
    Object,
    Other
};

/// A data member as files and scripts see it.
struct Field {
    std::string_view name;
    TypeOf type;
    ptrdiff_t offset;      // in the class that lists the field
    void* fixed = nullptr; // the address of a static member
    const Type* owner = nullptr;
    bool isConstant = false;

    void* at(void* object) const { return fixed ? fixed : static_cast<char*>(object) + offset; }
    const void* at(const void* object) const { return at(const_cast<void*>(object)); }
    /// Throws BadValue for a constant, and for what the object owns.
    void* writableAt(void* object) const;
    /// Copies the value out, and in: the latter converts as Any::to does and throws BadValue.
    Any get(const void* object) const;
    void set(void* object, const Any& value) const;
};

/// A parameter as it is declared: with its `const` and its `&`.
struct Passing {
    enum Role : uint8_t { Value, Constant, Place }; // T, const T&, T&

    TypeOf type;
    Role role;
    /// Of pointers, and of objects that can't be copied: what leads to the object, safely where
    /// that can be. Null for all that is lent as it lies.
    Any (*box)(void* place);

    /// The method answers through it.
    bool isAnswer() const;
};
using Passings = std::span<const Passing* const>;

/// A method that is called by name.
struct Method {
    std::string_view name;
    Passings parameters;
    /// Gets the address of each argument; once for each signature.
    Any (*run)(const Method& method, void* object, void** args);
    bool isStatic = false;
    bool isGetter = false; // answers a value, takes none and changes nothing
    const Type* owner = nullptr;
    std::array<std::byte, 16> pointer{}; // to the C++ method

    /// Each argument becomes what its parameter takes; what the method answers through it is left
    /// there. Missing trailing arguments are an error, but for those that are answers alone.
    Any call(void* object, std::span<Any> args) const;

    /// For `run`: the function, or whatever it needs.
    template <class P>
    void setPointer(P value)
    {
        static_assert(sizeof value <= sizeof pointer);
        std::memcpy(pointer.data(), &value, sizeof value);
    }
    template <class P>
    P pointerAs() const
    {
        P value;
        std::memcpy(&value, pointer.data(), sizeof value);
        return value;
    }
};

struct ListOps {
    size_t (*size)(const void* list);
    void* (*at)(void* list, size_t index);
    void (*resize)(void* list, size_t size);
};

struct MapOps {
    size_t (*size)(const void* map);
    /// The value under the key, made if it is new; `fresh` tells which.
    void* (*insert)(void* map, const void* key, bool& fresh);
    void* (*find)(void* map, const void* key);
    void (*each)(void* map, const std::function<void(const void* key, void* value)>& visit);
    void (*erase)(void* map, const void* key);
    void (*clear)(void* map);
};

/// Of T*, Ref<T>, std::shared_ptr<T> and std::optional<T>: how to reach the T.
struct PointerOps {
    void* (*get)(const void* pointer);                   // none: nullptr
    std::shared_ptr<void> (*share)(const void* pointer); // null where the pointer shares nothing
    void* (*make)(void* pointer); // a new T; null where the pointer owns nothing
    void (*reset)(void* pointer);
    /// Points it at an object of the element type; null where only `make` can fill it.
    void (*assign)(void* pointer, void* object, const std::shared_ptr<void>& owner);
};

/// Of std::function: how a script's function becomes one, and how a script calls one.
struct FunctionOps {
    bool (*isEmpty)(const void* function);
    void (*make)(void* function, std::function<Any(std::span<Any> args)> body);
    Method call; // its object is the function
};

/// One C++ type at run time: its kind, its parts and what it takes to handle a value of it.
struct Type {
    std::string_view name; // "TQ.SignModule"
    Kind kind = Kind::Other;
    size_t size = 0;
    bool insideAny = false; // small enough to be held without an allocation

    void (*construct)(void* memory) = nullptr; // null without a default constructor
    void (*copy)(void* memory, const void* from) = nullptr;
    void (*assign)(void* value, const void* from) = nullptr;
    void (*move)(void* memory, void* from) = nullptr;
    void (*destroy)(void* value) = nullptr;
    bool (*equal)(const void* a, const void* b) = nullptr; // null where values don't compare
    size_t (*hash)(const void* value) = nullptr;

    /// Of lists, arrays, maps, optionals and pointers; of an enumeration the number below it.
    TypeOf element = nullptr;
    TypeOf key = nullptr;
    const ListOps* list = nullptr;
    const MapOps* map = nullptr;
    const PointerOps* pointer = nullptr;
    const FunctionOps* function = nullptr;
    /// Of a span or a view, which sees what others hold: lets it look into a value of the type
    /// `key`.
    void (*lookInto)(void* span, void* list) = nullptr;
    std::span<const EnumEntry> (*enumeration)() = nullptr;
    /// Of a class with a static ReaderBinary(text), the form that tables hold: reads over a value.
    /// False for a text that gives none. Texts with a class of their own read messages so, too.
    bool (*parse)(std::string_view text, void* value) = nullptr;
    /// Of a class that stands for a text: what scripts see of it.
    const std::string& (*text)(const void* value) = nullptr;

    TypeOf baseType = nullptr;
    void* (*toBase)(void* object) = nullptr;
    const std::type_info* id = nullptr; // of classes
    /// The object's own class, and its address behind a pointer to this one. Null where the two are
    /// always the same.
    const std::type_info& (*real)(void*& object) = nullptr;
    std::vector<Field> fields; // those of the class itself
    std::vector<Method> methods;

    std::string_view shortName() const { return ::shortName(name); }
    const Type* base() const { return baseType ? &baseType() : nullptr; }
    bool is(const Type& other) const; // the same or derived from it
    /// The object's own description, as far as typeOf was ever asked for that class.
    const Type& dynamic(void*& object) const;
    /// A value on the heap, made where `construct` or `copy` is, and its end.
    void* create() const;
    void* clone(const void* from) const;
    void remove(void* value) const;
    bool isNumber() const { return kind >= Kind::Int8 && kind <= Kind::Double; }

    /// By name, bases included; null if there is none.
    const Field* field(std::string_view name) const;
    const Method* method(std::string_view name) const;
    /// Bases first, in the order of their descriptions.
    void eachField(const std::function<void(const Field&)>& visit) const;
};

/// The description of T, made at first use. It needs engine/reflection/any.h.
template <class T>
const Type& typeOf();

template <class T>
const Type& dynamicTypeOf(const T& object)
{
    void* address = const_cast<T*>(&object);
    return typeOf<T>().dynamic(address);
}

/// The same object seen as a `to`, upwards or downwards; null if it is none.
void* castObject(void* object, const Type& from, const Type& to);

/// Visits the class and then its public bases, described or not, until `visit` answers true.
/// `object` may be null.
bool eachClass(const std::type_info& type, void* object,
               const std::function<bool(const std::type_info& type, void* object)>& visit);
/// Null for a class that typeOf was never asked for.
const Type* describedClass(const std::type_info& type);
/// As its description names it, if there is one.
std::string_view className(const std::type_info& type);

/// The classes that content and scripts may name, in the order of their lists, one a floor.
void registerTypes(std::initializer_list<const Type*> types);
/// By full name, or by short name where that is unique or was registered first.
const Type* findType(std::string_view name);
std::span<const Type* const> registeredTypes();
