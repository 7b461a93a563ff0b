#pragma once
#include "engine/any.h"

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
            [](auto* self, auto&... args) -> decltype(auto) {                                      \
                using Own = std::remove_pointer_t<decltype(self)>;                                 \
                return self->Own::method(args...);                                                 \
            },                                                                                     \
            this __VA_OPT__(, ) __VA_ARGS__);                                                      \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun())                                                                        \
    return slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_STATIC(method, ...)                                                                 \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Static>(                                       \
            [](auto*, auto&... args) -> decltype(auto) { return method(args...); },                \
            hotfix::noObject __VA_OPT__(, ) __VA_ARGS__);                                          \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun())                                                                        \
    return slot_.run(hotfix::noObject __VA_OPT__(, ) __VA_ARGS__)

#define HOTFIX_CTOR(...)                                                                           \
    if (auto& slot_ = hotfix::slotFor<hotfix::Form::Constructor>([](auto*, auto&...) {},           \
                                                                 this __VA_OPT__(, ) __VA_ARGS__); \
        slot_.isFilled()) [[unlikely]]                                                             \
        if (slot_.mayRun())                                                                        \
    slot_.run(this __VA_OPT__(, ) __VA_ARGS__)

namespace hotfix {

enum class Form : uint8_t { Method, Static, Constructor };

/// Gets the object, unless the method is static, and then the arguments; answers the result.
/// What it leaves in a reference argument's place reaches the caller.
using Replacement = std::function<Any(std::span<Any> args)>;

/// The place in a method where a replacement can stand.
class Slot {
public:
    /// What the compiler knows of the method.
    struct Shape {
        Form form;
        std::string_view (*text)();
        std::string_view (*result)();
        uint32_t values; // a bit for each argument that travels as a value
    };
    explicit Slot(const Shape& shape) : shape_(shape) { join(); }
    Slot(const Slot&) = delete;

    const std::string& owner() const; // the class: "TQ.SignModule"
    const std::string& name() const;  // "__Hotfix_SendSign", of overloads "__Hotfix_Play_1"
    bool isStatic() const { return shape_.form == Form::Static; }
    /// The method answers through a parameter, as `bool find(int key, Text& found)` does.
    bool hasOutParameter() const;

    void fill(Replacement replacement);
    void clear();
    /// Runs the method's own body, as do the calls that it makes of itself meanwhile.
    virtual Any callOriginal(std::span<Any> args) = 0;

    bool isFilled() const { return filled_.load(std::memory_order_relaxed); }
    /// Replacements belong to the main thread; elsewhere the method runs its own body.
    bool mayRun();

    /// Leaves the method to its own body for a while.
    struct Emptied {
        explicit Emptied(Slot& slot) : slot(slot) { slot.update(++slot.originals_); }
        Emptied(const Emptied&) = delete;
        ~Emptied() { slot.update(--slot.originals_); }
        Slot& slot;
    };

protected:
    ~Slot() = default;
    Any runReplacement(std::span<Any> args);

private:
    friend struct Names;
    void join();
    void update(int originals) { filled_ = replacement_ && originals == 0; }

    std::atomic<bool> filled_ = false;
    bool warned_ = false;
    int originals_ = 0; // running now
    Shape shape_;
    std::shared_ptr<const Replacement> replacement_;
    std::string owner_, name_;
    bool hasOut_ = false;
    Slot* next_;
};

/// Null if the class has no such method.
Slot* find(std::string_view owner, std::string_view name);
std::vector<Slot*> slots();

/// As `adapt`, and functions of scripts become those that the client's methods take.
bool fit(const Type& wanted, void* target, const Any& value);

struct NoObject {};
inline constexpr NoObject* noObject = nullptr;

} // namespace hotfix

#include "engine/hotfix_slot.h"
