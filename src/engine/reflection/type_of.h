/*
 * Fills a Type with function pointers made for one T, so that code holding only a Type and a void*
 * can make, copy, compare and walk values. typeOf runs describe at the first use of a type; that
 * takes a Type from newType and passes it through describeValue, describeParts and, for described
 * classes, describeClass, where a Builder adds the members. Other types are linked by the address
 * of their typeOf function and not by its result, so a class that points to itself can be
 * described without calling itself. Any::to and Any::number read values back by these
 * descriptions.
 */
#pragma once
// Builds the descriptions behind typeOf<T>(). Included by engine/reflection/any.h alone.

namespace reflection {

// The casts check nothing: a table may be used only with a value of exactly its T. Items are
// handed out by address, which a resize can make stale.
template <class T>
inline constexpr ListOps listOps{
    [](const void* list) { return static_cast<const T*>(list)->size(); },
    [](void* list, size_t i) -> void* { return &(*static_cast<T*>(list))[i]; },
    [](void* list, size_t size) { static_cast<T*>(list)->resize(size); }};

template <class T>
inline constexpr bool isSpan = false;
// Only spans whose items a std::vector can hold, since a span is filled by pointing it at such a
// vector. bool is left out because std::vector<bool> has no bools in memory to point at.
template <class Item>
inline constexpr bool isSpan<std::span<Item>> =
    std::copyable<std::remove_const_t<Item>>&&
        std::default_initializable<std::remove_const_t<Item>> &&
    !std::is_same_v<const Item, const bool>;

// Takes the place of resize in the table, as a span can't change the number of items behind it.
void keepSize(void* span, size_t size);
template <class T>
inline constexpr ListOps spanOps{
    [](const void* span) { return static_cast<const T*>(span)->size(); },
    [](void* span, size_t i) { return (void*)&(*static_cast<T*>(span))[i]; }, &keepSize};

template <class T>
auto& valueOf(T at)
{
    if constexpr (requires { at.value(); }) // the ordered map hands out constant pairs
        return at.value();
    else
        return at->second;
}

template <class T>
inline constexpr MapOps mapOps{
    [](const void* map) { return static_cast<const T*>(map)->size(); },
    [](void* map, const void* key, bool& fresh) -> void* {
        // try_emplace makes a default value only if the key is new and leaves a present one alone;
        // `fresh` tells the caller which it was.
        auto [at, isNew] =
            static_cast<T*>(map)->try_emplace(*static_cast<const typename T::key_type*>(key));
        fresh = isNew;
        return &valueOf(at);
    },
    [](void* map, const void* key) -> void* {
        auto& all = *static_cast<T*>(map);
        auto at = all.find(*static_cast<const typename T::key_type*>(key));
        // A missing key gives null and, unlike the function above, adds nothing.
        return at == all.end() ? nullptr : &valueOf(at);
    },
    [](void* map, const std::function<void(const void*, void*)>& visit) {
        auto& all = *static_cast<T*>(map);
        // The iterator moves on after the visit, so `visit` must not erase the pair that it is
        // shown.
        for (auto at = all.begin(); at != all.end(); ++at)
            visit(&at->first, &valueOf(at));
    },
    [](void* map, const void* key) {
        static_cast<T*>(map)->erase(*static_cast<const typename T::key_type*>(key));
    },
    [](void* map) { static_cast<T*>(map)->clear(); }};

/// A null function where `T` can't do it.
template <class T>
constexpr PointerOps pointerOps()
{
    using Target = std::remove_const_t<typename std::pointer_traits<T>::element_type>;
    // All entries start as null and each branch sets what its pointer can do. A std::unique_ptr
    // ends with reset and get alone: taking an object by its bare address could give it two
    // owners.
    PointerOps ops{};
    ops.reset = [](void* pointer) { *static_cast<T*>(pointer) = nullptr; };
    if constexpr (isA<T, std::shared_ptr>) {
        ops.get = [](const void* p) { return (void*)static_cast<const T*>(p)->get(); };
        ops.share = [](const void* p) -> std::shared_ptr<void> {
            // Shares the ownership and not just the address. The cast is for a
            // std::shared_ptr<const X>, which doesn't convert to std::shared_ptr<void>.
            return std::const_pointer_cast<Target>(*static_cast<const T*>(p));
        };
        if constexpr (std::is_default_constructible_v<Target>)
            ops.make = [](void* p) -> void* {
                auto made = std::make_shared<Target>();
                // Taken before the move, which leaves `made` empty.
                void* object = made.get();
                *static_cast<T*>(p) = std::move(made);
                return object;
            };
        // The new pointer shares the count of `owner` but points at `object`. So it can point at a
        // part of a larger object and keep the whole alive.
        ops.assign = [](void* p, void* object, const std::shared_ptr<void>& owner) {
            if (owner) // what nobody shares can't be kept
                *static_cast<T*>(p) = T(owner, static_cast<Target*>(object));
        };
    } else {
        ops.get = [](const void* p) -> void* {
            if constexpr (std::is_pointer_v<T>)
                return (void*)*static_cast<const T*>(p);
            else
                return (void*)static_cast<const T*>(p)->get();
        };
        // These can take a bare address, so the owner is ignored and may be null.
        if constexpr (std::is_pointer_v<T> || isA<T, Ref>)
            ops.assign = [](void* p, void* object, const std::shared_ptr<void>&) {
                *static_cast<T*>(p) = static_cast<Target*>(object);
            };
    }
    return ops;
}

template <class T>
constexpr PointerOps optionalOps()
{
    // An optional is treated as a pointer that is null while it is empty. Making puts a default
    // value in place and destroys the one that was there.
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

void checkCount(std::string_view name, size_t given, size_t wanted);

// Takes the pointers that a class names in its reflect function and adds each to the Type. The
// kind of pointer picks the way: a pointer to member is a field or method of an object, a plain
// one a static variable or function.
class Builder {
public:
    explicit Builder(Type& type) : type_(type) {}

    template <class T, class C, class M>
    void member(std::string_view name, M C::*pointer)
    {
        if constexpr (std::is_member_function_pointer_v<M C::*>) {
            method<T>(name, pointer);
        } else {
            // A field inherited from a base is turned into a member of T first, so that the offset
            // counts from the start of T: 4 bytes into a base that begins at byte 8 gives 12. The
            // bit_cast relies on the platform's ABI storing such a pointer as that offset.
            M T::*own = pointer;
            add(name, &typeOf<std::remove_const_t<M>>, std::bit_cast<ptrdiff_t>(own), nullptr);
        }
    }

    template <class T, class M>
    void member(std::string_view name, M* pointer)
    {
        if constexpr (std::is_function_v<M>) {
            function(name, pointer);
        } else {
            // A static variable is found by its own address, where a field passes null. The type
            // loses its const, so a flag carries it.
            add(name, &typeOf<std::remove_const_t<M>>, 0, (void*)pointer, std::is_const_v<M>);
        }
    }

private:
    void add(std::string_view name, TypeOf type, ptrdiff_t offset, void* fixed,
             bool isConstant = false);

    template <class R, class... A>
    void function(std::string_view name, R (*pointer)(A...))
    {
        add<void, R, A...>(name, pointer);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...))
    {
        add<T, R, A...>(name, pointer);
    }
    // const belongs to the pointer's type and is lost once R and A are taken from it, so the const
    // overloads pass it on as `true`.
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) const)
    {
        add<T, R, A...>(name, pointer, true);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) const noexcept)
    {
        add<T, R, A...>(name, pointer, true);
    }
    template <class T, class C, class R, class... A>
    void method(std::string_view name, R (C::*pointer)(A...) noexcept)
    {
        add<T, R, A...>(name, pointer);
    }

    // T is the class that is being described, even if a base declares the method, and void for a
    // static function.
    template <class T, class R, class... A, class Pointer>
    void add(std::string_view name, Pointer pointer, bool isConst = false)
    {
        using Calls = reflection::Calls<T, Pointer, R, A...>;
        // `int size() const` counts as a getter; `void draw() const` and `int at(int) const`
        // don't.
        bool isGetter = isConst && sizeof...(A) == 0 && !std::is_void_v<R>;
        // Pointers to functions and to methods differ in size, so address and size are passed. The
        // address is that of a parameter and holds only during this call.
        addMethod({name, parametersOf<A...>(), &Calls::run, std::is_void_v<T>, isGetter}, &pointer,
                  sizeof pointer);
    }
    void addMethod(Method method, const void* pointer, size_t size);

    Type& type_;
};

/// The parsed value itself, or an optional or pointer that may be none.
template <class T, class Parsed>
bool takeParsed(T& value, Parsed parsed)
{
    if constexpr (std::same_as<T, Parsed>) {
        value = std::move(parsed);
        return true;
    } else {
        // If parsing brought nothing, `value` keeps what it had and the caller gets false.
        if (parsed)
            value = std::move(*parsed);
        return bool(parsed);
    }
}

// Copying and assigning share this one copy. Since assigning makes the full copy before it touches
// the target, the source may lie inside the target.
template <class T>
[[gnu::noinline]] T copied(const void* value)
{
    return *static_cast<const T*>(value);
}

/// Serves all types whose values are no more than so many bytes.
template <size_t size>
struct Plain {
    static void copy(void* to, const void* from) { std::memcpy(to, from, size); }
    static void move(void* to, void* from) { std::memcpy(to, from, size); }
    static void destroy(void*) {}
};

/// What every value needs: to be made, copied, moved, compared.
template <class T>
void describeValue(Type& type)
{
    type.size = sizeof(T);
    type.insideAny = Any::fitsInside<T>;
    // Memory from ordinary new is aligned to this much and no further, so a stricter type is
    // refused at compile time.
    static_assert(alignof(T) <= __STDCPP_DEFAULT_NEW_ALIGNMENT__);
    // The parentheses zero plain values: an int starts as 0.
    if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
        type.construct = [](void* memory) { new (memory) T(); };
    constexpr bool isPlain = std::is_trivially_copyable_v<T>;
    // For a trivially copyable type, filling raw memory and overwriting a value are the same
    // memcpy, so one function serves both. A type that can't be copied keeps both entries unset.
    if constexpr (copyable<T>() && isPlain) {
        type.copy = type.assign = &Plain<sizeof(T)>::copy;
    } else if constexpr (copyable<T>()) {
        type.copy = [](void* to, const void* from) { new (to) T(copied<T>(from)); };
        type.assign = [](void* to, const void* from) { *static_cast<T*>(to) = copied<T>(from); };
    }
    // Set only for values that fit inside an Any. Moving constructs in raw memory at `to` and
    // doesn't destroy `from`.
    if constexpr (Any::fitsInside<T> && isPlain)
        type.move = &Plain<sizeof(T)>::move;
    else if constexpr (Any::fitsInside<T>)
        type.move = [](void* to, void* from) { new (to) T(std::move(*static_cast<T*>(from))); };
    // Does nothing whatever the size, so all such types can share the one for size 1.
    if constexpr (std::is_trivially_destructible_v<T>)
        type.destroy = &Plain<1>::destroy;
    else if constexpr (std::is_destructible_v<T>)
        type.destroy = [](void* value) { static_cast<T*>(value)->~T(); };
    if constexpr (comparable<T>())
        type.equal = [](const void* a, const void* b) -> bool {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        };
    if constexpr (requires(const T& value) { std::hash<T>()(value); })
        type.hash = [](const void* value) { return std::hash<T>()(*static_cast<const T*>(value)); };
    if constexpr (requires(std::string_view text) { T::ReaderBinary(text); })
        type.parse = [](std::string_view text, void* value) {
            return takeParsed(*static_cast<T*>(value), T::ReaderBinary(text));
        };
}

template <class T>
void describeParts(Type& type)
{
    // The first branch that fits sets the fields, and a type that fits none gets none. Bytes is
    // kept out here, so it gets no item type or list table.
    if constexpr (ListLike<T> && !std::same_as<T, Bytes>) {
        static_assert(!std::same_as<typename T::value_type, bool>,
                      "std::vector<bool> has no addressable elements");
        type.element = &typeOf<typename T::value_type>;
        type.list = &listOps<T>;
    } else if constexpr (std::is_enum_v<T>) {
        type.element = &typeOf<std::underlying_type_t<T>>;
        type.enumeration = &enumEntries<T>;
    } else if constexpr (isA<T, std::optional>) {
        type.element = &typeOf<typename T::value_type>;
        type.pointer = &optionals<T>;
    } else if constexpr (PointerLike<T>) {
        using Target = std::remove_const_t<typename std::pointer_traits<T>::element_type>;
        type.element = &typeOf<Target>;
        type.pointer = &pointers<T>;
    } else if constexpr (isA<T, std::function>) {
        type.function = &FunctionCalls<T>::ops;
    } else if constexpr (isTextView<T>) {
        // A view owns no text. `key` names the type that does, and lookInto points the view at
        // such a text, which has to outlive the view's use.
        type.key = &typeOf<TextOf<T>>;
        type.lookInto = [](void* view, void* text) {
            *static_cast<T*>(view) = *static_cast<TextOf<T>*>(text);
        };
    } else if constexpr (isSpan<T>) {
        using List = std::vector<typename T::value_type>;
        type.element = &typeOf<typename T::value_type>;
        type.key = &typeOf<List>;
        type.list = &spanOps<T>;
        // The same for a span: the vector has to stay alive and must not reallocate while the span
        // is used.
        type.lookInto = [](void* span, void* list) {
            *static_cast<T*>(span) = *static_cast<List*>(list);
        };
    } else if constexpr (kindOf<T>() == Kind::Map) {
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
        // Goes through T, since a base that doesn't lie at the start of T has another address;
        // passing the void* on unchanged would then point at the wrong bytes.
        type.toBase = [](void* object) -> void* {
            return static_cast<Base*>(static_cast<T*>(object));
        };
    }
    if constexpr (std::convertible_to<const T&, const std::string&>)
        type.text = [](const void* value) -> const std::string& {
            return *static_cast<const T*>(value);
        };
    // ReflectedClass is inherited, so a class without its own would pass for its base. The test
    // keeps the base's members from being added to it a second time.
    if constexpr (std::is_same_v<typename T::ReflectedClass, T>) {
        Builder builder(type);
        T::reflect([&](std::string_view name, auto pointer) {
            builder.template member<T>(name, pointer);
        });
    }
}

/// Kept for the whole run: other statics hold values until its end. `id` is null for what is no
/// class.
Type& newType(const char* compilerText, Kind kind, const std::type_info* id);

template <class T>
[[gnu::noinline, gnu::cold]] const Type& describe()
{
    constexpr Kind kind = kindOf<T>();
    constexpr const std::type_info* id = std::is_class_v<T> ? &typeid(T) : nullptr;
    Type& type = newType(typenames::compilerText<T>(), kind, id);
    // Moves `object` to the start of the whole object: if T lies 16 bytes into it, the address
    // goes back by 16. typeid still needs the T*, hence `known`. A null object ends in
    // std::bad_typeid.
    if constexpr (std::is_polymorphic_v<T>)
        type.real = [](void*& object) -> const std::type_info& {
            T* known = static_cast<T*>(object);
            object = dynamic_cast<void*>(known);
            return typeid(*known);
        };
    // void and function types have no values, so their description holds no more than what newType
    // got.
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
    // A Ptr or Shared has no description of its own: its Type is the very one of its Plain, at the
    // same address.
    if constexpr (reflection::isA<T, Ptr> || reflection::isA<T, Shared>) {
        return typeOf<typename T::Plain>(); // which is all that they hold
    } else {
        // The language runs this initialization once even if several threads arrive together. The
        // address then stands for the type, and Any::to compares it.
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
        // The view looks into the text that this Any holds, without a copy, so it is valid only as
        // long as that text stays. An empty Any gives an empty view; another type fails.
        auto* text = get<std::string>();
        if (!text && type_)
            fail(typeOf<std::string>());
        return text ? std::string_view(*text) : std::string_view();
    } else {
        const Type& wanted = typeOf<T>();
        // The exact type is copied straight out, without the conversion below.
        if (known() == &wanted)
            return *get<T>();
        if constexpr (std::is_default_constructible_v<T>) {
            // into needs a finished object to write to, so a default one is made first.
            T result{};
            if (!into(wanted, &result))
                fail(wanted);
            return result;
        } else {
            // Without a default constructor there is nothing to convert into, so only a T that as
            // finds will do. The code relies on fail not returning, since `inside` is read after
            // it.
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
    // Fractions go through double. A UInt64 is turned back to unsigned before it is fitted to T:
    // as a signed number 18446744073709551615 would be -1.
    if constexpr (std::floating_point<T>)
        return saturate<T>(asDouble());
    else
        return kind() == Kind::Float || kind() == Kind::Double ? saturate<T>(asDouble())
               : kind() == Kind::UInt64                        ? saturate<T>(uint64_t(asInteger()))
                                                               : saturate<T>(asInteger());
}
