/*
 * Lets scripts replace the bodies of C++ functions while the program runs. Slots chain themselves
 * into a list as they are constructed, and the first need for a name builds Names, which gives
 * each of them its owner, name and callable method. `find` leads from a name to a slot and `fill`
 * stores the replacement there. For a call, mayRun decides whether a replacement may take over,
 * and runReplacement boxes the arguments, runs it and hands back what it changed. While a body of
 * its own runs, originals_ is above 0 and keeps the slot's replacements out, so that callOriginal
 * does not lead back into them.
 */
#include "engine/reflection/hotfix.h"

#include "engine/guard.h"
#include "engine/reflection/passing.h"
#include "engine/script/members.h"
#include "engine/text/text.h"

namespace hotfix {
namespace {

// constinit makes it null before any Slot is constructed; set at run time, it could drop the slots
// that other source files had chained in already.
constinit Slot* newest = nullptr; // the list is complete before main
const std::thread::id mainThread = std::this_thread::get_id();

/// The names of plain types as replacements write them.
std::string systemName(std::string_view name)
{
    static const std::unordered_map<std::string_view, const char*> names = {
        {"void", "System.Void"},
        {"bool", "System.Boolean"},
        {"signed char", "System.SByte"},
        {"unsigned char", "System.Byte"},
        {"short", "System.Int16"},
        {"unsigned short", "System.UInt16"},
        {"int", "System.Int32"},
        {"unsigned int", "System.UInt32"},
        {"long", "System.Int64"},
        {"unsigned long", "System.UInt64"},
        {"float", "System.Single"},
        {"double", "System.Double"},
        {"Any", "System.Object"},
        {"DateTime", "System.DateTime"},
        {"std.string", "System.String"},
        {"std.basic_string<char>", "System.String"},
        {"std.string_view", "System.String"},
        {"std.basic_string_view<char>", "System.String"},
        // Lists with a name of their own, which overloads are numbered by.
        {"std.vector<Ref<Material>>", "List.Materials"},
        {"std.vector<TQ.NetProto.RewardResult>", "TQ.CommonModule.RewardResults"},
    };
    // Each is taken off once at either end, in this order: "const std.string&" becomes
    // "std.string" and so "System.String".
    for (std::string_view extra : {"const ", "&", "*"}) {
        if (name.starts_with(extra))
            name.remove_prefix(extra.size());
        if (name.ends_with(extra))
            name.remove_suffix(extra.size());
    }
    // The prefix has 15 characters, and the 16th that is taken off is the closing bracket.
    if (name.starts_with("std.shared_ptr<"))
        return systemName(name.substr(15, name.size() - 16));
    for (auto [own, shown] :
         {std::pair("tsl.ordered_map<", "System.Collections.Generic.Dictionary<"),
          {"std.function<", "System.Action<"}})
        if (name.starts_with(own))
            return shown + std::string(name);
    auto at = names.find(name);
    return at == names.end() ? std::string(name) : at->second;
}

struct Signature {
    std::string owner, method; // of a constructor: "_c__Hotfix_ctor"
    size_t parameters = 0;
    std::string key; // orders the overloads
};

/// Takes "TQ::Sounds::Play(int) const::<lambda(bool, auto:1*, auto:2& ...)>" apart.
Signature parse(const Shape& shape)
{
    std::string named = typenames::aroundLambda(shape.place->name());
    std::string_view text = named;
    size_t close = text.rfind(')'), open = close;
    // Walks left from the last bracket to the one that opens it, as parameter types may hold
    // brackets themselves. For "TQ::Sounds::Play(int) const" it stops before "int", and the last
    // "::" of what is left splits "TQ::Sounds" from "Play".
    for (int depth = 1; depth > 0 && open > 0;) {
        --open;
        depth += (text[open] == ')') - (text[open] == '(');
    }
    auto name = text.substr(0, open);
    name = name.substr(0, name.find("[abi:"));
    auto colons = name.rfind("::");
    Signature signature{typenames::dotted(name.substr(0, colons)),
                        std::string(name.substr(colons + 2))};
    signature.key = systemName(shape.result ? shape.result->type().name : "void") + "(";
    for (auto parameter : shape.parameters) {
        signature.key += signature.parameters ? "," : "";
        signature.key += systemName(parameter->type().name);
        ++signature.parameters;
    }
    signature.key += ")";
    return signature;
}

} // namespace

// Made apart from the slot, since names can be worked out only when all the slots are known; until
// then details_ is null.
struct Slot::Details {
    std::string owner, name, methodName;
    Method method{};
    std::shared_ptr<const Replacement> replacement;
    // Of a method that a base shares: the classes that have replacements of their own.
    std::vector<Slot*> narrowed;
    Slot* shared = nullptr;
    const Type* only = nullptr;
};

/// Gives every slot its name. Overloads are numbered by parameter count, then by their keys:
/// "System.Void(System.Int32,System.String)".
struct Names {
    Names()
    {
        std::map<std::pair<std::string, std::string>, std::vector<std::pair<Signature, Slot*>>> all;
        for (Slot* slot = newest; slot; slot = slot->next_) {
            auto signature = parse(slot->shape_);
            bool isTemplate = signature.owner.ends_with('>'); // whose text names no class
            if (isTemplate && &slot->shape_.owner() != &typeOf<NoObject>())
                signature.owner = slot->shape_.owner().name;
            if (slot->shape_.form == Form::Constructor)
                signature.method = "_c";
            describe(*slot, signature);
            // describe has to read the signature before this line moves it away. The map's key is
            // still copied in time, as the object of a call is evaluated before its arguments.
            all[{signature.owner, signature.method}].push_back({std::move(signature), slot});
            ordered.push_back(slot);
        }
        for (auto& [name, overloads] : all) {
            std::ranges::sort(overloads, {}, [](auto& one) {
                return std::tie(one.first.parameters, one.first.key);
            });
            // A single method keeps its plain name. Play(int) and Play(int, int) become
            // "__Hotfix_Play_0" and "__Hotfix_Play_1", so one more overload can change the numbers
            // of the others.
            for (size_t i = 0; i < overloads.size(); ++i) {
                Slot* slot = overloads[i].second;
                if (overloads.size() > 1)
                    slot->details_->name += "_" + std::to_string(i);
                byName[slot->details_->owner + "." + slot->details_->name] = slot;
            }
        }
    }

    static void describe(Slot& slot, const Signature& signature)
    {
        auto& shape = slot.shape_;
        auto details = slot.details_ = new Slot::Details;
        details->owner = signature.owner;
        details->methodName = signature.method;
        details->name = signature.method + "__Hotfix_ctor";
        if (shape.form != Form::Constructor)
            details->name = "__Hotfix_" + signature.method;
        bool isObjects = shape.form == Form::Method;
        details->method = {details->methodName,
                           shape.parameters,
                           [](const Method& method, void* object, void** args) {
                               // True asks for a virtual call, unlike runOwnBody and callOriginal,
                               // which want the body of this very slot.
                               return method.pointerAs<Slot*>()->call(object, args, true);
                           },
                           !isObjects,
                           isObjects && shape.isConst && shape.parameters.empty() && shape.result,
                           isObjects ? &shape.owner() : nullptr};
        details->method.setPointer(&slot);
    }

    static Names& known()
    {
        // Built once, from the slots chained in by then, so the first call has to wait until
        // static construction is over.
        static Names names;
        return names;
    }

    /// The slot of a base's method, for objects of the class alone.
    Slot* inBases(const Type& type, std::string_view name)
    {
        Slot* found = nullptr;
        // The walk ends at the first base with a slot of that name. If Boss inherits Hit from
        // Monster, asking for Boss makes a slot narrowed to Boss and enters it in byName, so the
        // next search finds it at once. It does nothing until it is filled.
        eachClass(*type.id, nullptr, [&](const std::type_info& base, void*) {
            auto at = byName.find(filled("{0}.{1}", className(base), name));
            found = at == byName.end() ? nullptr : at->second;
            return found;
        });
        // A static method has no object whose class could be told apart, so the base's own slot
        // serves.
        if (!found || found->isStatic())
            return found;
        return byName[filled("{0}.{1}", type.name, name)] = new Slot(*found, type);
    }

    std::unordered_map<std::string, Slot*> byName;
    std::vector<Slot*> ordered;
};

Slot::Slot(const Shape& shape) : shape_(shape), next_(std::exchange(newest, this)) {}

// Does not chain itself into the list of all slots; the shared slot knows it through `narrowed`
// instead.
Slot::Slot(Slot& shared, const Type& only) : shape_(shared.shape_), details_(new Details)
{
    auto& whole = shared.details();
    details_->owner = only.name;
    details_->name = whole.name;
    details_->method = whole.method;
    details_->shared = &shared;
    details_->only = &only;
    whole.narrowed.push_back(this);
}

Slot::Details& Slot::details() const
{
    // The constructor of Names must not come here for a slot that describe has not reached: it
    // would enter known() again while its static is being made.
    if (!details_)
        Names::known();
    return *details_;
}

const std::string& Slot::owner() const
{
    return details().owner;
}

const std::string& Slot::name() const
{
    return details().name;
}

bool Slot::hasOutParameter() const
{
    return std::ranges::any_of(shape_.parameters, &Passing::isAnswer);
}

const Method& Slot::method() const
{
    return details().method;
}

/// Of a method that a base shares, the slot for all classes decides.
bool Slot::isActive() const
{
    auto& whole = details().shared ? *details().shared : *this;
    return details().replacement && whole.originals_ == 0;
}

void Slot::emptied(int change)
{
    // Tells the running frame that the body has been entered, by which runReplacement knows not to
    // run it again after a failure.
    if (auto frame = change > 0 ? reflection::Frame::of(&shape_) : nullptr)
        frame->noteBody();
    auto& whole = details().shared ? *details().shared : *this;
    // A count and not a flag, since bodies can be nested; the replacements return when the last
    // one is done.
    whole.originals_ += change;
    update();
}

void Slot::update()
{
    auto& whole = details().shared ? *details().shared : *this;
    auto isActive = [](auto slot) { return slot->isActive(); };
    // Only the shared slot's filled_ is kept, and it covers the narrowed ones. Whatever changes a
    // replacement or originals_ has to end with this.
    whole.filled_ = whole.isActive() || std::ranges::any_of(whole.details().narrowed, isActive);
}

void Slot::fill(Replacement replacement)
{
    details().replacement = std::make_shared<const Replacement>(std::move(replacement));
    update();
}

void Slot::clear()
{
    details().replacement = nullptr;
    update();
}

/// The one whose replacement is for the object: the nearest class's, else that for all.
Slot* Slot::slotFor(const void* self)
{
    Slot* found = isActive() ? this : nullptr;
    // A candidate wins over none, over the slot for all, and over a class that it derives from.
    // With replacements for Monster and for Boss, which derives from it, a Boss gets its own
    // whichever was added first, and another Monster gets the first.
    for (auto one : details_->narrowed) {
        auto only = one->details_->only;
        bool isNearer = !found || found == this || only->is(*found->details_->only);
        if (isNearer && one->isActive() &&
            castObject(const_cast<void*>(self), shape_.owner(), *only))
            found = one;
    }
    return found;
}

/// The object has ended, so that scripts would get nil: a projectile asks a monster for its enemies
/// that is dead by then.
static bool hasEnded(const Any& object)
{
    auto pointer = object.type().pointer;
    // A pointer that shares ownership keeps its object alive, so only the others are looked at.
    auto life = pointer && !pointer->share ? object.object(typeOf<Referable>()) : nullptr;
    return life && !Ref(static_cast<Referable*>(life));
}

static bool hasEnded(const Shape& shape, const void* self)
{
    Any object = self ? shape.boxSelf(const_cast<void*>(self)) : Any();
    return self && (object.isNone() || hasEnded(object));
}

/// The same for an argument: the monster that fired what hits now.
static bool hasEnded(const Passing& passing, const void* place, const Any& object)
{
    if (!object.isNone())
        return hasEnded(object);
    // The argument was boxed to none. If the pointer at its place is not null, the object has
    // ended; a null pointer is an honest nil and does not stop the replacement.
    auto pointer = passing.box ? passing.type().pointer : nullptr;
    return pointer ? pointer->get(place) != nullptr : passing.box && !passing.type().copy;
}

bool Slot::mayRun(const void* self)
{
    if (std::this_thread::get_id() == mainThread)
        return (details_->narrowed.empty() || slotFor(self)) && !hasEnded(shape_, self);
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    // warned_ is set under the lock, so each slot warns once, however many threads come by.
    if (!std::exchange(warned_, true))
        console::warning("{0}.{1} runs its own body on a worker thread", owner(), name());
    return false;
}

Any Slot::runReplacement(const void* self, const void* const* places)
{
    Slot* slot = slotFor(self);
    if (!slot)
        return {};
    auto runOwnBody = [&]() -> Any {
        if (shape_.form == Form::Constructor) // it has run before its replacement
            return {};
        // Without it the body would find the slot filled and start the replacement again.
        Emptied emptied(*this);
        return call(const_cast<void*>(self), const_cast<void**>(places), false);
    };
    auto held = slot->details_->replacement; // it may clear the slot while it runs
    reflection::Frame frame(&shape_, self, shape_.parameters, places);
    AnyList args = frame.args();
    // Scripts would get nil for such an argument, so the whole call goes to the own body instead.
    for (size_t i = 0; i < args.size(); ++i)
        if (hasEnded(*shape_.parameters[i], places[i], args[i]))
            return runOwnBody();
    // Only now, since the loop above needs args, parameters and places to have the same index. The
    // span is taken after this, as the insertion can move the list.
    if (!isStatic())
        args.insert(args.begin(), shape_.boxSelf(const_cast<void*>(self)));
    std::span own = std::span(args).subspan(isStatic() ? 0 : 1);

    auto run = [&] {
        Any result = (*held)(args);
        frame.giveBack(own);
        return frame.answer(std::move(result));
    };
    // Without a result, a failure can be made good: if the replacement throws before it has called
    // the original, the own body still runs, and if after, it is not run twice. With a result
    // there is no such fallback, and what is thrown goes on to the caller.
    bool isStep = shape_.form == Form::Constructor || !shape_.result;
    if (!isStep)
        return run();
    if (!guarded(run) && !frame.hasRunBody())
        runOwnBody(); // the caller relies on what it does
    return {};
}

/// Whether it is a component, which needs the object that it is a part of.
static bool isPart(const Type& type)
{
    return type.id && eachClass(*type.id, nullptr, [](const std::type_info& base, void*) {
               return base == typeid(Component);
           });
}

// Takes the object apart from `args`, which holds the address of one value per parameter.
Any Slot::call(void* self, void** args, bool isVirtual) const
{
    if (!shape_.method)
        throw BadValue(filled("{0} can't be made by a script", details().owner));
    if (shape_.form == Form::Constructor && isPart(shape_.owner()))
        throw BadValue(
            filled("{0} is made as a part of an object: object:add(\"{0}\")", details().owner));
    Call call{isVirtual, self, args, nullptr};
    return shape_.answer(shape_.method, call);
}

Any Slot::callOriginal(std::span<Any> args)
{
    // Serves as a flag and as a count: an object's method finds the object in args[0] and its
    // parameters from args[1] on.
    size_t first = isStatic() ? 0 : 1;
    void* self = first && !args.empty() ? args[0].object(shape_.owner()) : nullptr;
    if (first && !self)
        throw BadValue("no object for " + name());
    Emptied emptied(*this);
    if (shape_.form == Form::Constructor) // it has run before its replacement
        return {};
    auto frame = reflection::Frame::of(&shape_, self);
    reflection::Places places(name(), shape_.parameters, args.subspan(first), frame);
    Any result = call(self, places.data(), false);
    places.stayFor(result);
    if (frame)
        frame->note(result);
    return result;
}

std::string setterOf(std::string_view property)
{
    std::string name = "set";
    bool isFirst = true; // of a word
    // "max_hp" becomes "setMaxHp": underscores are dropped and the letter after each is raised.
    for (char c : property) {
        if (c != '_')
            name += isFirst ? char(std::toupper(static_cast<unsigned char>(c))) : c;
        isFirst = c == '_';
    }
    return name;
}

Slot* find(std::string_view owner, std::string_view name)
{
    auto& names = Names::known();
    auto look = [&](std::string_view name) -> Slot* {
        if (auto at = names.byName.find(filled("{0}.{1}", owner, name)); at != names.byName.end())
            return at->second;
        // Constructors are not inherited, so for names with "_c" the bases are left out.
        const Type* type = name.starts_with("_c") ? nullptr : members::type(owner);
        return type && type->id ? names.inBases(*type, name) : nullptr;
    };
    if (Slot* found = look(name))
        return found;
    // The accessors of the property x are x() and setX(value), or both of them x.
    constexpr std::string_view getter = "__Hotfix_get_", setter = "__Hotfix_set_";
    bool reads = name.starts_with(getter);
    if (!reads && !name.starts_with(setter))
        return nullptr;
    // Both prefixes have the same length, so the getter's serves for either.
    auto property = name.substr(getter.size());
    if (Slot* found = reads ? nullptr : look("__Hotfix_" + setterOf(property)))
        return found;
    // If both accessors are called hp, hp() is numbered _0 and hp(value) _1. For "__Hotfix_set_hp"
    // the first has a result and is passed over, and the second, without one, is taken.
    for (auto number : {"", "_0", "_1"})
        if (Slot* found = look(filled("__Hotfix_{0}{1}", property, number));
            found && bool(found->result()) == reads)
            return found;
    return nullptr;
}

std::span<Slot* const> slots()
{
    // In the reverse order of construction, without the narrowed slots.
    return Names::known().ordered;
}

} // namespace hotfix
