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
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Method>(                                       \
            [](bool isVirtual, auto* self, auto&... args) -> decltype(auto) {                      \
                using Own = std::remove_pointer_t<decltype(self)>;                                 \
                return isVirtual ? self->method(args...) : self->Own::method(args...);             \
            },                                                                                     \
            this __VA_OPT__(, ) __VA_ARGS__);                                                      \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(this))                                                                    \
    return slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_STATIC(method, ...)                                                                 \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Static>(                                       \
            [](bool, auto*, auto&... args) -> decltype(auto) { return method(args...); },          \
            hotfix::noObject __VA_OPT__(, ) __VA_ARGS__);                                          \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(nullptr))                                                                 \
    return slot_.run(hotfix::noObject __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_CTOR(...)                                                                           \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Constructor>([](bool, auto*, auto&...) {},     \
                                                                 this __VA_OPT__(, ) __VA_ARGS__); \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun(this))                                                                    \
    slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

namespace hotfix {

enum class Form : uint8_t { Method, Static, Constructor };

/// Gets the object, unless the method is static, and then the arguments; answers the result.
/// What it leaves in a reference argument's place reaches the caller.
using Replacement = std::function<Any(std::span<Any> args)>;

/// How an argument travels to a script and back; one for each type of argument.
struct Passing {
    TypeOf type;
    Any (*box)(void* value);
    bool byValue; // else as the object itself
    bool isConst;
};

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
    const char* text;
    Any (*boxSelf)(void* self);
    TypeOf owner; // of static methods NoObject
    std::span<const Passing* const> passings;
    void (*method)(Call& call); // null for a constructor that scripts can't call
    const char* result;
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
    /// The object that a method answers by reference; a value lives until the next call.
    void* referred(Any&& result, const Type& type);

private:
    friend struct Names;
    struct Details;
    Slot(Slot& shared, const Type& only);
    Slot* slotFor(const void* self);
    Details& details() const;
    void emptied(int change);
    void update();
    bool isActive() const;
    Any call(void* self, std::span<Any> args, bool isVirtual) const;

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
