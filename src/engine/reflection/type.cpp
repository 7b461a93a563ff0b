/*
 * Makes and looks up run-time descriptions of C++ types and handles values through them. newType
 * enters a class under its type_info, and a Builder then adds the fields and methods, each with a
 * pointer back to the description. describedClass reads that table, and through it Type::dynamic
 * gets from an object to its real class. A second table, filled by registerTypes, answers findType
 * by name. castObject first climbs the described bases, then falls back on eachClass, which walks
 * the base classes that the compiler's own type_info records.
 */
#include "engine/reflection/type.h"

#include "engine/reflection/any.h"
#include "engine/text/text.h"

#include <cxxabi.h>

#ifdef _LIBCPP_VERSION // whose header leaves out what every compiler's class descriptions are
namespace __cxxabiv1 {
class __class_type_info : public std::type_info {
public:
    // Declared but not defined: as the first virtual function that is not inline, it leaves the
    // vtable and type_info to the runtime library, and dynamic_cast in eachClass needs those very
    // ones. The members below must keep the layout of the Itanium C++ ABI.
    ~__class_type_info() override;
};
class __si_class_type_info : public __class_type_info {
public:
    ~__si_class_type_info() override;
    const __class_type_info* __base_type;
};
struct __base_class_type_info {
    const __class_type_info* __base_type;
    long __offset_flags;
    bool __is_virtual_p() const { return __offset_flags & 1; }
    bool __is_public_p() const { return __offset_flags & 2; }
    // The low 8 bits are flags, the rest is the signed offset: a public base 8 bytes in has 8 *
    // 256 + 2 = 2050, and 2050 >> 8 gives 8.
    ptrdiff_t __offset() const { return __offset_flags >> 8; }
};
class __vmi_class_type_info : public __class_type_info {
public:
    ~__vmi_class_type_info() override;
    unsigned __flags, __base_count;
    // The first of __base_count entries that lie one after another, so indexes above 0 are meant
    // to be used.
    __base_class_type_info __base_info[1];
};
} // namespace __cxxabiv1
#endif

namespace {

/// The described classes.
struct Classes {
    // Guards `types`, which newType writes and describedClass reads.
    std::mutex mutex;
    std::unordered_map<std::type_index, const Type*> types;
};

Classes& classes()
{
    static Classes all;
    return all;
}

struct Registry {
    std::vector<const Type*> ordered;
    std::unordered_map<std::string_view, const Type*> byName;
};

Registry& registry()
{
    static Registry all;
    return all;
}

} // namespace

namespace reflection {

// Too many arguments pass: with 2 wanted, 1 throws and 3 do not.
void checkCount(std::string_view name, size_t given, size_t wanted)
{
    if (given < wanted)
        throw BadValue(filled("{0} takes {1} arguments, not {2}", name, wanted, given));
}

void keepSize(void*, size_t)
{
    throw BadValue("the length of this list can't change");
}

Type& newType(const char* compilerText, Kind kind, const std::type_info* id)
{
    Type& type = *new Type;
    type.name = typenames::kept(compilerText);
    type.kind = kind;
    type.id = id;
    if (id) {
        std::lock_guard lock(classes().mutex);
        classes().types.emplace(*id, &type);
    }
    return type;
}

void Builder::add(std::string_view name, TypeOf type, ptrdiff_t offset, void* fixed,
                  bool isConstant)
{
    type_.fields.push_back({name, type, offset, fixed, &type_, isConstant});
}

// `size` must not exceed the 16 bytes of Method::pointer; what it leaves over stays zero.
void Builder::addMethod(Method method, const void* pointer, size_t size)
{
    std::memcpy(method.pointer.data(), pointer, size);
    method.owner = &type_;
    type_.methods.push_back(method);
}

} // namespace reflection

Any Field::get(const void* object) const
{
    return Any::copyOf(type(), at(object));
}

void* Field::writableAt(void* object) const
{
    if (isConstant)
        throw BadValue(filled("{0}.{1} is a constant", owner->name, name));
    // Without `assign`, only `make` can fill the pointer, so there is no way to point it at
    // another object.
    if (type().kind == Kind::Pointer && !type().pointer->assign)
        throw BadValue(filled("{0}.{1} has its owner", owner->name, name));
    return at(object);
}

void Field::set(void* object, const Any& value) const
{
    if (!value.into(type(), writableAt(object)))
        throw BadValue(
            filled("a value of {0} does not fit {1} {2}", value.type().name, type().name, name));
}

bool Type::is(const Type& other) const
{
    for (const Type* type = this; type; type = type->base())
        if (type == &other)
            return true;
    return false;
}

const Type* describedClass(const std::type_info& type)
{
    std::lock_guard lock(classes().mutex);
    auto at = classes().types.find(type);
    return at == classes().types.end() ? nullptr : at->second;
}

// `object` moves only together with the answer: if the real class has no description, both the
// address and the type stay as they were, so that they still match.
const Type& Type::dynamic(void*& object) const
{
    if (!real)
        return *this;
    void* whole = object;
    auto own = describedClass(real(whole));
    if (!own)
        return *this;
    object = whole;
    return *own;
}

void* Type::create() const
{
    // Frees the bare memory if the constructor throws; no destructor may run then, as there is no
    // value yet.
    std::unique_ptr<void, void (*)(void*)> memory(::operator new(size),
                                                  [](void* value) { ::operator delete(value); });
    construct(memory.get());
    return memory.release();
}

void* Type::clone(const void* from) const
{
    std::unique_ptr<void, void (*)(void*)> memory(::operator new(size),
                                                  [](void* value) { ::operator delete(value); });
    copy(memory.get(), from);
    return memory.release();
}

// Call it on the type that made the value: both `destroy` and the size given to delete must be
// those of the allocation.
void Type::remove(void* value) const
{
    destroy(value);
    ::operator delete(value, size);
}

// Searches from the class down to its bases, so a field hides one of the same name in a base.
// eachField visits both.
const Field* Type::field(std::string_view wanted) const
{
    for (const Type* type = this; type; type = type->base())
        for (auto& field : type->fields)
            if (field.name == wanted)
                return &field;
    return nullptr;
}

const Method* Type::method(std::string_view wanted) const
{
    for (const Type* type = this; type; type = type->base())
        for (auto& method : type->methods)
            if (method.name == wanted)
                return &method;
    return nullptr;
}

void Type::eachField(const std::function<void(const Field&)>& visit) const
{
    if (auto below = base())
        below->eachField(visit);
    for (auto& field : fields)
        visit(field);
}

void* castObject(void* object, const Type& from, const Type& to)
{
    auto climb = [&to](void* at, const Type* type) -> void* {
        while (type != &to) {
            if (!type->baseType)
                return nullptr;
            at = type->toBase(at);
            type = &type->baseType();
        }
        return at;
    };
    if (void* seen = climb(object, &from))
        return seen;
    if (!from.id || !to.id)
        return nullptr;
    // The object may be a base part of something larger. With `class D : public A, public B`, an A
    // seen as a B fails the climb, but from the whole D the walk passes A and then finds B.
    void* whole = object;
    auto& real = from.real ? from.real(whole) : *from.id;
    void* seen = nullptr;
    eachClass(real, whole, [&](const std::type_info& type, void* part) {
        // A part that is found is not null, which counts as true and ends the walk, so no later
        // class overwrites it.
        seen = type == *to.id ? part : nullptr;
        return seen;
    });
    return seen;
}

bool eachClass(const std::type_info& type, void* object,
               const std::function<bool(const std::type_info& type, void* object)>& visit)
{
    if (visit(type, object))
        return true;
    // This kind of type_info means a single, public, non-virtual base at offset zero, hence the
    // same address.
    if (auto single = dynamic_cast<const abi::__si_class_type_info*>(&type))
        return eachClass(*single->__base_type, object, visit);
    auto several = dynamic_cast<const abi::__vmi_class_type_info*>(&type);
    for (unsigned i = 0; several && i < several->__base_count; ++i) {
        auto& base = several->__base_info[i];
        if (!base.__is_public_p() || base.__is_virtual_p()) // the game has no virtual bases
            continue;
        void* part = object ? static_cast<char*>(object) + base.__offset() : nullptr;
        if (eachClass(*base.__base_type, part, visit))
            return true;
    }
    return false;
}

std::string_view className(const std::type_info& type)
{
    if (auto known = describedClass(type))
        return known->name;
    // Nodes of the map stay where they are when it grows, so the views handed out remain valid.
    static std::unordered_map<std::type_index, std::string> names; // main thread only
    auto& name = names[type];
    if (name.empty())
        name = typenames::dotted(typenames::demangled(type));
    return name;
}

void registerTypes(std::initializer_list<const Type*> types)
{
    auto& all = registry();
    for (auto type : types) {
        // A name already taken keeps its first type, and the newcomer is not listed either. A
        // short name already taken merely leaves the type to be found by its full name.
        if (!all.byName.emplace(type->name, type).second)
            continue;
        all.ordered.push_back(type);
        all.byName.emplace(type->shortName(), type);
    }
}

const Type* findType(std::string_view name)
{
    auto at = registry().byName.find(name);
    return at == registry().byName.end() ? nullptr : at->second;
}

std::span<const Type* const> registeredTypes()
{
    return registry().ordered;
}
