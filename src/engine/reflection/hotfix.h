#pragma once
#include "engine/reflection/any.h"

/// HOTFIX lets a script, or a test, replace a method. It is the first line of every hand-written
/// method of the game's classes, but not of engine code, free functions or plain data:
///
///     void SignModule::SendSign(int32_t day)
///     {
///         HOTFIX(SendSign, day);
///         ...
///     }
///
/// Static methods begin with HOTFIX_STATIC(Name, arguments...), constructors end with
/// HOTFIX_CTOR(arguments...): a replacement there adds to the construction. A coroutine is hooked
/// in the plain method that hands it out. A hooked method names its result type and takes neither
/// && nor arguments that can only be moved.
///
/// Each line makes one slot, which exists before `main`:
///
///     hotfix::Slot* slot = hotfix::find("TQ.SignModule", "__Hotfix_SendSign");
///     slot->fill([slot](std::span<Any> args) { return slot->callOriginal(args); });
///     slot->clear();

#define HOTFIX(method, ...)                                                                        \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Method HOTFIX_TYPES(__VA_ARGS__)>(             \
            [](bool isVirtual, auto* self, auto&... args) -> decltype(auto) {                      \
                using Own [[maybe_unused]] = std::remove_pointer_t<decltype(self)>;                \
                return isVirtual ? self->method(args...) : self->Own::method(args...);             \
            },                                                                                     \
            this);                                                                                 \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(this))                                                                    \
    return slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_STATIC(method, ...)                                                                 \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Static HOTFIX_TYPES(__VA_ARGS__)>(             \
            [](bool, auto*, auto&... args) -> decltype(auto) { return method(args...); },          \
            hotfix::noObject);                                                                     \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(nullptr))                                                                 \
    return slot_.run(hotfix::noObject __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_CTOR(...)                                                                           \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Constructor HOTFIX_TYPES(__VA_ARGS__)>(        \
            [](bool, auto*, auto&...) {}, this);                                                   \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(this))                                                                    \
    slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

/// The arguments' types as they are declared, at most sixteen.
#define HOTFIX_TYPES(...) __VA_OPT__(HOTFIX_EXPAND(HOTFIX_TYPE(__VA_ARGS__)))
#define HOTFIX_TYPE(arg, ...) , decltype(arg) __VA_OPT__(HOTFIX_AGAIN HOTFIX_PARENS(__VA_ARGS__))
#define HOTFIX_AGAIN() HOTFIX_TYPE
#define HOTFIX_PARENS ()
#define HOTFIX_EXPAND(...) HOTFIX_EXPAND3(HOTFIX_EXPAND3(__VA_ARGS__))
#define HOTFIX_EXPAND3(...) HOTFIX_EXPAND2(HOTFIX_EXPAND2(__VA_ARGS__))
#define HOTFIX_EXPAND2(...) HOTFIX_EXPAND1(HOTFIX_EXPAND1(__VA_ARGS__))
#define HOTFIX_EXPAND1(...) __VA_ARGS__

namespace hotfix {

enum class Form : uint8_t { Method, Static, Constructor };

/// Gets the object, unless the method is static, and then the arguments; answers the result.
/// What it leaves in a reference argument's place reaches the caller.
using Replacement = std::function<Any(std::span<Any> args)>;

/// A call on its way to the method.
struct Call {
    bool isVirtual; // runs the override of the object's class, as a call in C++ would
    void* self;
    void** args;  // the address of each argument
    void* result; // memory for it; of a reference, for its address
};

/// What the compiler knows of a method.
struct Shape {
    Form form;
    bool isConst;
    const std::type_info* place; // of a lambda in the method
    Any (*boxSelf)(void* self);
    TypeOf owner; // of static methods NoObject
    Passings parameters;
    void (*method)(Call& call); // null for a constructor that scripts can't call
    const Passing* result;      // null without one
    Any (*answer)(void (*method)(Call& call), Call& call);
};

/// The place in a method where a replacement can stand.
class Slot {
public:
    explicit Slot(const Shape& shape); // made before `main` and kept for the whole run
    Slot(const Slot&) = delete;

    const std::string& owner() const; // the class: "TQ.SignModule"
    const std::string& name() const;  // "__Hotfix_SendSign", of overloads "__Hotfix_Play_1"
    bool isStatic() const { return shape_.form == Form::Static; }
    /// The method answers through a parameter, as `bool find(int key, Text& found)` does.
    bool hasOutParameter() const;

    void fill(Replacement replacement);
    void clear();
    /// Runs the method's own body, as do the calls that it makes of itself meanwhile.
    Any callOriginal(std::span<Any> args);
    /// The method as scripts call it: overrides and replacements count, as in a call in C++. Of a
    /// constructor: it makes a new object.
    const Method& method() const;
    /// What it answers; null for nothing.
    const Passing* result() const { return shape_.result; }

    bool isFilled() const { return filled_.load(std::memory_order_relaxed); }
    /// Whether a replacement is for this object. They belong to the main thread; elsewhere the
    /// method runs its own body.
    bool mayRun(const void* self);

    /// Leaves the method to its own body for a while.
    struct Emptied {
        explicit Emptied(Slot& slot) : slot(slot) { slot.emptied(1); }
        Emptied(const Emptied&) = delete;
        ~Emptied() { slot.emptied(-1); }
        Slot& slot;
    };

protected:
    Any runReplacement(const void* self, const void* const* args);

private:
    friend struct Names;
    struct Details;
    Slot(Slot& shared, const Type& only);
    Slot* slotFor(const void* self);
    Details& details() const;
    void emptied(int change);
    void update();
    bool isActive() const;
    Any call(void* self, void** args, bool isVirtual) const;

    const Shape& shape_;
    Slot* next_ = nullptr;
    mutable Details* details_ = nullptr;
    std::atomic<bool> filled_ = false;
    bool warned_ = false;
    int originals_ = 0; // running now
};

/// Null if the class has no such method. One that it shares with others through a base is replaced
/// for objects of this class alone. "get_x" and "set_x" name the accessors of the property x.
Slot* find(std::string_view owner, std::string_view name);
std::span<Slot* const> slots();
/// What a method that replaces or calls the setter of a property is named: "setCurrentHp" of
/// "current_hp".
std::string setterOf(std::string_view property);

struct NoObject {};
inline constexpr NoObject* noObject = nullptr;

} // namespace hotfix

#include "engine/reflection/hotfix_slot.h"
