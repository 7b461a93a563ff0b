/*
 * Describes C++ types at run time, so that values can be handled through void pointers. `typeOf`
 * has `describe` build one Type for each type, which fills it with plain functions for copying,
 * comparing, lists, maps and pointers. Classes with reflection pass their members to a Builder,
 * which stores fields as offsets and methods as `Calls::run`. Such a call takes its arguments out
 * of Any values through `argument` and wraps the answer with `resultOf`. Descriptions refer to
 * other types by the address of their `typeOf` function, so a class that contains lists of itself
 * does not need its own description while it is being built.
 */
#pragma once
// Builds the descriptions behind typeOf<T>(). Included by engine/any.h alone.

namespace reflection {

// True only for the template itself: a class derived from it or a const version does not match.
template <class T, template <class...> class Template>
inline constexpr bool isA = false;
template <class... Args, template <class...> class Template>
inline constexpr bool isA<Template<Args...>, Template> = true;

// Asks for abilities instead of names, so different map classes qualify. Sets have no
// `mapped_type` and fall out.
template <class T>
concept MapLike = requires(T& map, typename T::key_type key)
{
    typename T::mapped_type;
    map.find(key);
};
// Named one by one, because `listOps` counts on elements with addresses and on `resize`.
template <class T>
concept ListLike = isA<T, std::vector> || isA<T, Array>;
// Function pointers are left out, for there is no object behind them.
template <class T>
concept PointerLike = (std::is_pointer_v<T> && !std::is_function_v<std::remove_pointer_t<T>>) ||
                      isA<T, Ref> || isA<T, Ptr> || isA<T, std::shared_ptr> || isA<T, Shared>;

// The first match wins, so the order matters: Bytes has to come before the lists, and a described
// class that also looks like a map is an Object.
template <class T>
constexpr Kind kindOf()
{
    // The row is the sign and the column the size: four bytes have a bit width of 3, which gives
    // column 2, Int32 or UInt32.
    constexpr Kind integers[2][4] = {{Kind::UInt8, Kind::UInt16, Kind::UInt32, Kind::UInt64},
                                     {Kind::Int8, Kind::Int16, Kind::Int32, Kind::Int64}};
    if constexpr (std::is_void_v<T>)
        return Kind::None;
    else if constexpr (std::same_as<T, bool>)
        return Kind::Bool;
    else if constexpr (std::integral<T> && !std::same_as<T, char>)
        return integers[std::signed_integral<T>][std::bit_width(sizeof(T)) - 1];
    else if constexpr (std::floating_point<T>)
        return sizeof(T) == 4 ? Kind::Float : Kind::Double;
    else if constexpr (std::is_enum_v<T>)
        return Kind::Enum;
    else if constexpr (std::same_as<T, std::string>)
        return Kind::Text;
    else if constexpr (std::same_as<T, DateTime>)
        return Kind::Date;
    else if constexpr (std::same_as<T, Bytes>)
        return Kind::Bytes;
    else if constexpr (isA<T, Array>)
        return Kind::Array;
    else if constexpr (isA<T, std::vector>)
        return Kind::List;
    else if constexpr (isA<T, std::optional>)
        return Kind::Optional;
    else if constexpr (PointerLike<T>)
        return Kind::Pointer;
    else if constexpr (std::same_as<T, Any>)
        return Kind::Any;
    else if constexpr (Described<T>)
        return Kind::Object;
    else if constexpr (MapLike<T>)
        return Kind::Map;
    else
        return Kind::Other;
}

// Looks into containers, since a container may offer == whatever its elements can do, and the
// comparison would then fail to compile.
template <class T>
constexpr bool comparable()
{
    if constexpr (ListLike<T> || isA<T, std::optional>)
        return comparable<typename T::value_type>();
    else if constexpr (MapLike<T>)
        return comparable<typename T::key_type>() && comparable<typename T::mapped_type>();
    else
        return std::equality_comparable<T>;
}

// A vector of move-only elements still claims to be copyable, hence the look at the elements.
// Described classes with virtual methods are refused unless final, because copying one through its
// base would cut off the derived part.
template <class T>
constexpr bool copyable()
{
    if constexpr (ListLike<T>)
        return copyable<typename T::value_type>();
    else if constexpr (MapLike<T>)
        return copyable<typename T::mapped_type>();
    else // what has virtual methods is handled by pointer
        return std::copy_constructible<T> && std::is_copy_assignable_v<T> &&
               !(std::is_polymorphic_v<T> && !std::is_final_v<T> && Described<T>);
}

// Works on a list whose class is known only here. The index is not checked, and an element's
// address holds only until the list is resized.
template <class T>
inline constexpr ListOps listOps{
    [](const void* list) { return static_cast<const T*>(list)->size(); },
    [](void* list, size_t i) -> void* { return &(*static_cast<T*>(list))[i]; },
    [](void* list, size_t size) { static_cast<T*>(list)->resize(size); }};

template <class T>
auto& valueOf(T at)
{
    if constexpr (requires { at.value(); }) // the ordered map hands out constant pairs
        return at.value();
    else
        return at->second;
}

template <class T>
inline constexpr MapOps mapOps{[](const void* map) { return static_cast<const T*>(map)->size(); },
                               [](void* map, const void* key, bool& fresh) -> void* {
                                   // Leaves an existing value alone and makes a default one for a
                                   // new key; `fresh` tells the caller which of the two happened.
                                   auto [at, isNew] = static_cast<T*>(map)->try_emplace(
                                       *static_cast<const typename T::key_type*>(key));
                                   fresh = isNew;
                                   return &valueOf(at);
                               },
                               [](void* map, const void* key) -> void* {
                                   auto& all = *static_cast<T*>(map);
                                   auto at =
                                       all.find(*static_cast<const typename T::key_type*>(key));
                                   // A missing key gives null and, unlike the function above, adds
                                   // nothing.
                                   return at == all.end() ? nullptr : &valueOf(at);
                               },
                               [](void* map, const std::function<void(const void*, void*)>& visit) {
                                   // The map is taken as changeable so that the visitor can write
                                   // to values. It must not add or remove keys, since the loop
                                   // keeps its iterator.
                                   auto& all = *static_cast<T*>(map);
                                   for (auto at = all.begin(); at != all.end(); ++at)
                                       visit(&at->first, &valueOf(at));
                               },
                               [](void* map, const void* key) {
                                   static_cast<T*>(map)->erase(
                                       *static_cast<const typename T::key_type*>(key));
                               },
                               [](void* map) { static_cast<T*>(map)->clear(); }};

/// A null function where `T` can't do it.
template <class T>
constexpr PointerOps pointerOps()
{
    using Target = std::remove_const_t<typename std::pointer_traits<T>::element_type>;
    PointerOps ops{};
    // Letting go works alike for plain and owning pointers; the owning ones give up their share.
    ops.reset = [](void* pointer) { *static_cast<T*>(pointer) = nullptr; };
    if constexpr (isA<T, std::shared_ptr>) {
        ops.get = [](const void* p) { return (void*)static_cast<const T*>(p)->get(); };
        // The result shares ownership with the pointer, so the object lives on even if the
        // original is reset.
        ops.share = [](const void* p) -> std::shared_ptr<void> {
            return std::const_pointer_cast<Target>(*static_cast<const T*>(p));
        };
        // Without a default constructor `make` stays null, so it has to be tested before it is
        // called.
        if constexpr (std::is_default_constructible_v<Target>)
            ops.make = [](void* p) -> void* {
                auto made = std::make_shared<Target>();
                *static_cast<T*>(p) = made;
                return made.get();
            };
        // The new pointer shares the owner's count but points to `object`, which may be a part or
        // a base of what is owned. Without an owner the old pointer stays as it was.
        ops.assign = [](void* p, void* object, const std::shared_ptr<void>& owner) {
            if (owner) // what nobody shares can't be kept
                *static_cast<T*>(p) = T(owner, static_cast<Target*>(object));
        };
    } else {
        // A plain pointer is its own address; the other pointer classes are asked through `get`.
        ops.get = [](const void* p) -> void* {
            if constexpr (std::is_pointer_v<T>)
                return (void*)*static_cast<const T*>(p);
            else
                return (void*)static_cast<const T*>(p)->get();
        };
        // The bare address is enough for these, so the owner is ignored. For other targets
        // `assign` stays null.
        if constexpr (std::is_pointer_v<T> || std::is_base_of_v<Referable, Target>)
            ops.assign = [](void* p, void* object, const std::shared_ptr<void>&) {
                *static_cast<T*>(p) = static_cast<Target*>(object);
            };
    }
    return ops;
}

template <class T>
constexpr PointerOps optionalOps()
{
    // Lets an optional be handled like a pointer that may be null. `share` and `assign` are null,
    // as the value lives inside the optional itself; `make` replaces any present value with a
    // default one.
    return {[](const void* p) -> void* {
                auto& value = *static_cast<T*>(const_cast<void*>(p));
                return value ? &*value : nullptr;
            },
            nullptr, [](void* p) -> void* { return &static_cast<T*>(p)->emplace(); },
            [](void* p) { static_cast<T*>(p)->reset(); }, nullptr};
}

template <class T>
inline constexpr PointerOps pointers = pointerOps<T>();
template <class T>
inline constexpr PointerOps optionals = optionalOps<T>();

/// Turns an argument into what the parameter takes; a reference reaches into the Any.
template <class P>
decltype(auto) argument(Any& value)
{
    using T = std::remove_cvref_t<P>;
    // A changeable reference must bind to storage inside the Any, so that the caller finds there
    // what the method wrote.
    if constexpr (std::is_lvalue_reference_v<P> && !std::is_const_v<std::remove_reference_t<P>>) {
        if constexpr (std::same_as<T, Any>) {
            return (value);
        } else {
            T* inside = value.get<T>();
            if (!inside)
                inside = value.as<T>();
            if (!inside) {
                // Nothing of the wanted type is inside, so the old content gives way to a fresh T
                // for the method to fill.
                value = Any::make(typeOf<T>());
                inside = value.get<T>();
            }
            return *inside;
        }
    } else if constexpr (std::is_reference_v<P> && !copyable<T>()) {
        // What can't be copied is lent from inside the Any; it has to be there already, for no
        // conversion can stand in for it.
        const T* inside = value.as<T>();
        if (!inside)
            throw BadValue("none for " + typeName<T>());
        return *inside;
    } else {
        // A converted value of its own, which lives until the call is over, even if the parameter
        // is a const reference.
        return value.to<T>();
    }
}

/// What a method of result R has answered.
template <class R>
Any resultOf(R&& result)
{
    using T = std::remove_cvref_t<R>;
    // A reference to something uncopyable is passed on as a pointer to the original, without
    // const, so the original must outlive its use. A move-only value is moved into a shared
    // pointer, and the rest goes into the Any directly.
    if constexpr (std::is_lvalue_reference_v<R> && !copyable<T>())
        return Any(const_cast<T*>(&result));
    else if constexpr (!std::copy_constructible<T>)
        return Any(std::make_shared<T>(std::move(result)));
    else
        return Any(std::forward<R>(result));
}

/// How the methods of one signature are called; T is void for the static ones.
template <class T, class Pointer, class R, class... A>
struct Calls {
    // Holds functions, not descriptions, so registering a method describes none of its parameter
    // types yet.
    static constexpr std::array<TypeOf, sizeof...(A)> parameters{&typeOf<std::remove_cvref_t<A>>...};

    // `args` must hold one Any for each parameter, and `object` must point to a T; neither is
    // checked here. Static functions ignore `object`.
    [[gnu::cold]] static Any run(const Method& method, void* object, Any* args)
    {
        Pointer pointer;
        // Method keeps the pointer as raw bytes because its type differs with each signature.
        // `add` stores this `run` together with the same Pointer type, so the bytes fit.
        std::memcpy(&pointer, method.pointer.data(), sizeof pointer);
        return run(pointer, object, args, std::index_sequence_for<A...>());
    }

private:
    template <size_t... i>
    static Any run(Pointer pointer, [[maybe_unused]] void* object, [[maybe_unused]] Any* args,
                   std::index_sequence<i...>)
    {
        // The explicit R keeps a returned reference a reference; a deduced type would make a copy,
        // which uncopyable results do not allow.
        auto call = [&]() -> R {
            if constexpr (std::is_void_v<T>)
                return pointer(argument<A>(args[i])...);
            else
                return (static_cast<T*>(object)->*pointer)(argument<A>(args[i])...);
        };
        // A void call can't be passed on as a value, so it is made first and an empty Any stands
        // for its result.
        if constexpr (std::is_void_v<R>)
            return call(), Any();
        else
            return resultOf<R>(call());
    }
};

void checkCount(std::string_view name, size_t given, size_t wanted);

// Sorts the members of one class by their pointer type: fields, methods, static variables and
// static functions. The `add` overloads then bring them into the common form.
class Builder {
public:
    explicit Builder(Type& type) : type_(type) {}

    // T is the class being described, C the one that declares the member, which may be a base of
    // T.
    template <class T, class C, class M>
    void member(std::string_view name, M C::*pointer)
    {
        if constexpr (std::is_member_function_pointer_v<M C::*>) {
            method<T>(name, pointer);
        } else {
            // The conversion adds the place of C within T: a field 8 bytes into a base that lies
            // 16 bytes into T gets the offset 24.
            M T::*own = pointer;
            // Relies on a pointer to a data member being stored as a plain byte offset, as the
            // Itanium ABI has it.
            add(name, &typeOf<std::remove_const_t<M>>, std::bit_cast<ptrdiff_t>(own), nullptr);
        }
    }

    // Static members have ordinary pointers. A variable is recorded by its fixed address, with
    // offset 0.
    template <class T, class M>
    void member(std::string_view name, M* pointer)
    {
        if constexpr (std::is_function_v<M>) {
            function(name, pointer);
        } else {
            add(name, &typeOf<std::remove_const_t<M>>, 0, (void*)pointer);
        }
    }

private:
    void add(std::string_view name, TypeOf type, ptrdiff_t offset, void* fixed);

    template <class R, class... A>
    void function(std::string_view name, R (*pointer)(A...))
    {
        // void in place of the class marks a static function, for `Calls` as well as for the
        // Method.
        add<void, R, A...>(name, pointer);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...))
    {
        add<T, R, A...>(name, pointer);
    }
    // const and noexcept are part of a method's type, so each combination needs an overload of its
    // own; all end in the same `add`.
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) const)
    {
        add<T, R, A...>(name, pointer);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) const noexcept)
    {
        add<T, R, A...>(name, pointer);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) noexcept)
    {
        add<T, R, A...>(name, pointer);
    }

    template <class T, class R, class... A, class Pointer>
    void add(std::string_view name, Pointer pointer)
    {
        using Calls = reflection::Calls<T, Pointer, R, A...>;
        // The pointer goes along as bytes with its size. It is a local, so its address holds only
        // during this call.
        addMethod({name, Calls::parameters, &typeOf<std::remove_cvref_t<R>>, &Calls::run,
                   std::is_void_v<T>},
                  &pointer, sizeof pointer);
    }
    void addMethod(Method method, const void* pointer, size_t size);

    Type& type_;
};

// Finds descriptions by the real class of an object. `describeClass` registers polymorphic classes
// through `rememberDynamic`, and `dynamic` passes the statically known type as the fallback.
const Type& dynamicType(const std::type_info& real, const Type& fallback);
void rememberDynamic(const std::type_info& real, const Type& type);

/// The parsed value itself, or an optional or pointer that may be none.
template <class T, class Parsed>
bool takeParsed(T& value, Parsed parsed)
{
    // A parser that returns T itself always counts as successful. Otherwise an empty result gives
    // false and leaves `value` untouched.
    if constexpr (std::same_as<T, Parsed>) {
        value = std::move(parsed);
        return true;
    } else {
        if (parsed)
            value = std::move(*parsed);
        return bool(parsed);
    }
}

template <class T>
[[gnu::noinline]] T copied(const void* value)
{
    return *static_cast<const T*>(value);
}

/// What every value needs: to be made, copied, moved, compared.
template <class T>
void describeValue(Type& type)
{
    // Entries that T can't support are not set in the steps below, so their users have to test
    // them first.
    type.size = sizeof(T);
    type.insideAny = Any::fitsInside<T>;
    // Memory from plain `new` is aligned no further than this.
    static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    // The parentheses in `T()` matter: numbers and plain structs begin as zero.
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
        type.construct = [](void* memory) { new (memory) T(); };
    if constexpr (copyable<T>()) {
        type.copy = [](void* to, const void* from) { new (to) T(copied<T>(from)); };
        // The copy is complete before the old value goes, so the source may even lie inside the
        // target.
        type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = copied<T>(from); };
    }
    // Set only for types that fit inside an Any. It leaves the source to be destroyed by the
    // caller.
    if constexpr (Any::fitsInside<T>)
        type.move = [](void* to, void* from) { new (to) T(std::move(*static_cast<T*>(from))); };
    if constexpr (std::is_destructible_v<T>)
        type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    if constexpr (comparable<T>())
        type.equal = [](const void* a, const void* b) -> bool {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        };
    if constexpr (requires(const T& value) { std::hash<T>()(value); })
        type.hash = [](const void* value) { return std::hash<T>()(*static_cast<const T*>(value)); };
    // A class with a `ReaderBinary` that takes text can be parsed; `takeParsed` evens out whether
    // that returns a value, an optional or a pointer.
    if constexpr (requires(std::string_view text) { T::ReaderBinary(text); })
        type.parse = [](std::string_view text, void* value) {
            return takeParsed(*static_cast<T*>(value), T::ReaderBinary(text));
        };
}

template <class T>
void describeParts(Type& type)
{
    // Bytes is kept out, so it is handled as one value and not element by element.
    if constexpr (ListLike<T> && !std::same_as<T, Bytes>) {
        static_assert(!std::same_as<typename T::value_type, bool>,
                      "std::vector<bool> has no addressable elements");
        type.element = &typeOf<typename T::value_type>;
        type.list = &listOps<T>;
    } else if constexpr (std::is_enum_v<T>) {
        // The element of an enum is the integer type beneath it.
        type.element = &typeOf<std::underlying_type_t<T>>;
        type.enumeration = &enumEntries<T>;
    } else if constexpr (isA<T, std::optional>) {
        // Optionals use the same slot as pointers, so code that follows `type.pointer` serves
        // both.
        type.element = &typeOf<typename T::value_type>;
        type.pointer = &optionals<T>;
    } else if constexpr (PointerLike<T>) {
        using Target = std::remove_const_t<typename std::pointer_traits<T>::element_type>;
        // Without const, so pointers to const and to changeable objects name the same target type.
        type.element = &typeOf<Target>;
        type.pointer = &pointers<T>;
    } else if constexpr (kindOf<T>() == Kind::Map) {
        // Chosen by kind and not by MapLike, so a described class with a map's interface is not
        // treated as one.
        type.key = &typeOf<typename T::key_type>;
        type.element = &typeOf<typename T::mapped_type>;
        type.map = &mapOps<T>;
    }
}

template <class T>
void describeClass(Type& type)
{
    using Base = typename BaseOf<T>::type;
    if constexpr (!std::is_void_v<Base>) {
        type.baseType = &typeOf<Base>;
        // The address may change on the way, when Base does not lie at the start of T; a void
        // pointer must not be reused as it is.
        type.toBase = [](void* object) -> void* {
            return static_cast<Base*>(static_cast<T*>(object));
        };
    }
    if constexpr (std::is_polymorphic_v<T>) {
        // Moves `object` to the start of the complete object and returns the description that
        // belongs to it, so the two must be used together. The object has to exist: null has no
        // real class.
        type.dynamic = [](void*& object) -> const Type& {
            T* known = static_cast<T*>(object);
            object = dynamic_cast<void*>(known);
            return dynamicType(typeid(*known), typeOf<T>());
        };
        // Passes `type` itself, because `typeOf<T>()` is still being initialised at this point and
        // must not be entered again.
        rememberDynamic(typeid(T), type);
    }
    if constexpr (std::convertible_to<const T&, const std::string&>)
        type.text = [](const void* value) -> const std::string& {
            return *static_cast<const T*>(value);
        };
    // A class that merely inherits the declaration finds its base's name here. It then adds
    // nothing, or the base's members would be recorded a second time.
    if constexpr (std::is_same_v<typename T::ReflectedClass, T>) {
        Builder builder(type);
        // `reflect` calls back with a name and a pointer for each member, and the pointer's type
        // selects the overload of `member`.
        T::reflect([&](std::string_view name, auto pointer) {
            builder.template member<T>(name, pointer);
        });
    }
}

/// Kept for the whole run: other statics hold values until its end.
Type& newType(const char* compilerText, Kind kind);

template <class T>
[[gnu::noinline, gnu::cold]] const Type& describe()
{
    constexpr Kind kind = kindOf<T>();
    Type& type = newType(typenames::compilerText<T>(), kind);
    // void and function types have no size and no values; their description has just a name and a
    // kind.
    if constexpr (!std::is_void_v<T> && !std::is_function_v<T>) {
        describeValue<T>(type);
        describeParts<T>(type);
        if constexpr (Described<T>)
            describeClass<T>(type);
    }
    return type;
}

} // namespace reflection

template <class T>
const Type& typeOf()
{
    // Both share the description of their plain form, so values of either are of one type to an
    // Any.
    if constexpr (reflection::isA<T, Ptr> || reflection::isA<T, Shared>) {
        return typeOf<typename T::Plain>(); // which is all that they hold
    } else {
        // Built once, even if several threads ask first. The address then stands for the type and
        // can be compared instead of names.
        static const Type& type = reflection::describe<T>();
        return type;
    }
}

template <class T>
T Any::to() const
{
    if constexpr (std::same_as<T, Any>) {
        return *this;
    } else if constexpr (std::same_as<T, std::string_view>) {
        // The view points into this Any and holds only as long as its text is there unchanged. An
        // empty Any gives an empty view, any other type fails.
        auto* text = get<std::string>();
        if (!text && type_)
            fail(typeOf<std::string>());
        return text ? std::string_view(*text) : std::string_view();
    } else {
        const Type& wanted = typeOf<T>();
        // The same description means the same type, so a copy is enough and no conversion is
        // tried.
        if (type_ == &wanted)
            return *get<T>();
        if constexpr (std::is_default_constructible_v<T>) {
            T result{};
            // `into` writes the converted value into a default one, which is why this way needs a
            // default constructor.
            if (!into(wanted, &result))
                fail(wanted);
            return result;
        } else {
            // Without a default constructor there is nothing to convert into, so a fitting object
            // must already be inside. `fail` must not return, as the pointer is followed next.
            const T* inside = as<T>();
            if (!inside)
                fail(wanted);
            return *inside;
        }
    }
}

template <class T>
T Any::number() const
{
    // Whole numbers avoid the way through double, which is exact only up to 2^53. UInt64 gets its
    // sign taken off first: 2^64 - 1 comes out of `asInteger` as -1, and the cast restores it
    // before `saturate` sees it.
    if constexpr (std::floating_point<T>)
        return saturate<T>(asDouble());
    else
        return kind() == Kind::Float || kind() == Kind::Double ? saturate<T>(asDouble())
               : kind() == Kind::UInt64                        ? saturate<T>(uint64_t(asInteger()))
                                                               : saturate<T>(asInteger());
}
