/*
 * Lets a method's body be replaced at run time by a callable that takes boxed arguments. Each Slot
 * links itself into a list when constructed; the first question about names builds Names, which
 * parses the type text of every slot into owner, name and overload number. Slots must be linked in
 * before that, as later ones get no name. fill and clear set the replacement, runReplacement boxes
 * the arguments and writes changes back, and callOriginal goes the other way, from boxed values to
 * the method's own body.
 */
#include "engine/hotfix.h"

#include "engine/console.h"
#include "engine/script/script_domain.h"

namespace hotfix {
namespace {

// Has to be null before any constructor runs, since slots in other source files may link
// themselves in first.
constinit Slot* newest = nullptr; // the list is complete before main
// Taken while statics are initialised; mayRun lets replacements run on this thread alone.
const std::thread::id mainThread = std::this_thread::get_id();

/// The names of plain types as replacements write them.
std::string systemName(std::string_view name)
{
    static const std::unordered_map<std::string_view, const char*> names = {
        {"void", "System.Void"},
        {"bool", "System.Boolean"},
        {"signed char", "System.SByte"},
        {"int8_t", "System.SByte"},
        {"unsigned char", "System.Byte"},
        {"uint8_t", "System.Byte"},
        {"short", "System.Int16"},
        {"int16_t", "System.Int16"},
        {"unsigned short", "System.UInt16"},
        {"uint16_t", "System.UInt16"},
        {"int", "System.Int32"},
        {"int32_t", "System.Int32"},
        {"unsigned int", "System.UInt32"},
        {"uint32_t", "System.UInt32"},
        {"long", "System.Int64"},
        {"int64_t", "System.Int64"},
        {"long unsigned int", "System.UInt64"},
        {"uint64_t", "System.UInt64"},
        {"float", "System.Single"},
        {"double", "System.Double"},
        {"Any", "System.Object"},
        {"DateTime", "System.DateTime"},
        {"std.string", "System.String"},
        {"std.basic_string<char>", "System.String"},
        {"std.string_view", "System.String"},
        {"std.basic_string_view<char>", "System.String"},
    };
    // Each mark comes off once, in this order: "const std.string&" loses "const ", then "&", and
    // is found as "std.string". Names that are not in the table are returned without their marks.
    for (std::string_view extra : {"const ", "&", "*"}) {
        if (name.starts_with(extra))
            name.remove_prefix(extra.size());
        if (name.ends_with(extra))
            name.remove_suffix(extra.size());
    }
    auto at = names.find(name);
    return at == names.end() ? std::string(name) : at->second;
}

struct Signature {
    std::string owner, method;
    size_t parameters = 0;
    std::string key; // orders the overloads
    bool hasOut = false;
};

/// Splits "int, std::map<int, int>" at the commas that stand outside of brackets.
std::vector<std::string_view> splitParameters(std::string_view text)
{
    std::vector<std::string_view> all;
    int depth = 0;
    size_t begin = 0;
    for (size_t i = 0; i <= text.size(); ++i) {
        // A comma imagined behind the end closes the last parameter; empty text gives none.
        char c = i < text.size() ? text[i] : ',';
        depth += (c == '<' || c == '(') - (c == '>' || c == ')');
        if (c != ',' || depth > 0)
            continue;
        if (auto one = text.substr(begin, i - begin); !one.empty())
            all.push_back(one.starts_with(' ') ? one.substr(1) : one);
        begin = i + 1;
    }
    return all;
}

bool isWritten(std::string_view parameter)
{
    return parameter.ends_with('&') && !parameter.starts_with("const ");
}

/// Takes "TQ::Sounds::Play(int) const::<lambda(bool, auto:1*, auto:2& ...)>" apart.
Signature parse(const Shape& shape)
{
    auto text = typenames::cut(shape.text);
    text = text.substr(0, text.rfind("::<lambda"));
    size_t close = text.rfind(')'), open = close;
    // Walks back from the last ")" to its own "(", past brackets inside the parameters.
    // "TQ::Sounds::Play(int) const" leaves "TQ::Sounds::Play", whose last part is the method and
    // the rest the owner.
    for (int depth = 1; depth > 0 && open > 0;) {
        --open;
        depth += (text[open] == ')') - (text[open] == '(');
    }
    auto name = text.substr(0, open);
    auto colons = name.rfind("::");
    Signature signature{typenames::dotted(name.substr(0, colons)),
                        std::string(name.substr(colons + 2))};
    signature.key = systemName(typenames::dotted(typenames::cut(shape.result))) + "(";
    for (auto parameter : splitParameters(text.substr(open + 1, close - open - 1))) {
        signature.key += signature.parameters ? "," : "";
        signature.key += systemName(typenames::dotted(parameter));
        size_t i = signature.parameters++;
        bool byValue = i < shape.passings.size() && shape.passings[i]->byValue;
        signature.hasOut |= byValue && isWritten(parameter);
    }
    signature.key += ")";
    return signature;
}

/// An argument's place in memory, as the type that the method takes. A value stays in `arg`, where
/// the caller sees what the method makes of it; `own` holds what only the call needs.
void* placed(Any& arg, const Passing& passing, Any& own)
{
    const Type& type = passing.type();
    if (type.kind == Kind::Any)
        return &arg;
    if (&arg.type() == &type)
        return arg.data();
    // Only an existing object will do here; nothing is converted.
    if (!passing.byValue) {
        void* object = arg.object(type);
        if (!object)
            throw BadValue(filled("none for {0}", type.name));
        return object;
    }
    own = Any::make(type);
    if (&type == &typeOf<std::string_view>()) {
        *own.get<std::string_view>() = arg.to<std::string_view>();
        return own.data();
    }
    // A null pointer needs no conversion, whatever it points to; own then stays as it was made.
    bool isNull = type.pointer && arg.type().pointer && !arg.type().pointer->get(arg.data());
    bool fits = isNull || fit(type, own.data(), arg);
    // Where a pointer is wanted but arg holds the value itself, own is pointed at that value.
    // Whether assign took it shows only in what get answers.
    if (void* object = fits || type.kind != Kind::Pointer ? nullptr : arg.object(type.element())) {
        type.pointer->assign(own.data(), object, nullptr); // to a value that `arg` holds itself
        fits = type.pointer->get(own.data());
    }
    if (!fits)
        throw BadValue(filled("a value of {0} is no {1}", arg.type().name, type.name));
    // The pointer may lead into arg, so moving own there would destroy what it points to.
    if (type.kind == Kind::Pointer)
        return own.data();
    arg = std::move(own);
    return arg.data();
}

} // namespace

struct Slot::Details {
    std::string owner, name;
    bool hasOut = false;
    std::shared_ptr<const Replacement> replacement;
    Any referred;
};

/// Gives every slot its name. Overloads are numbered by parameter count, then by their keys:
/// "System.Void(System.Int32,System.String)".
struct Names {
    Names()
    {
        std::map<std::pair<std::string, std::string>, std::vector<std::pair<Signature, Slot*>>> all;
        for (Slot* slot = newest; slot; slot = slot->next_) {
            auto signature = parse(slot->shape_);
            std::string name = slot->shape_.form == Form::Constructor
                                   ? "_c__Hotfix_ctor"
                                   : "__Hotfix_" + signature.method;
            slot->details_ = new Slot::Details{signature.owner, name, signature.hasOut};
            all[{signature.owner, name}].push_back({std::move(signature), slot});
        }
        // Play(int) and Play(int, bool) become "__Hotfix_Play_0" and "__Hotfix_Play_1", while a
        // method without overloads keeps its bare name.
        for (auto& [name, overloads] : all) {
            if (overloads.size() == 1)
                continue;
            // The list's order follows the construction of statics across source files, so sorting
            // is what makes the numbers independent of it.
            std::ranges::sort(overloads, {}, [](auto& one) {
                return std::tie(one.first.parameters, one.first.key);
            });
            for (size_t i = 0; i < overloads.size(); ++i)
                overloads[i].second->details_->name += "_" + std::to_string(i);
        }
        // Must come last, for only now do the names have their numbers.
        for (Slot* slot = newest; slot; slot = slot->next_)
            byName[slot->details_->owner + "." + slot->details_->name] = slot;
    }

    static const Names& known()
    {
        static const Names names;
        return names;
    }

    std::unordered_map<std::string, Slot*> byName;
};

// Does no more than become the head of the list; parsing waits until Names is built.
Slot::Slot(const Shape& shape) : shape_(shape), next_(std::exchange(newest, this)) {}

Slot::Details& Slot::details() const
{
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
    return details().hasOut;
}

void Slot::update(int originals)
{
    // A replacement counts only while originals is 0; one filled in while originals_ is above 0
    // waits for a later update.
    filled_ = details().replacement && originals == 0;
}

void Slot::fill(Replacement replacement)
{
    details().replacement = std::make_shared<const Replacement>(std::move(replacement));
    update(originals_);
}

void Slot::clear()
{
    details().replacement = nullptr;
    update(originals_);
}

bool Slot::mayRun()
{
    if (std::this_thread::get_id() == mainThread)
        return true;
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    // Warns once for each slot, but a worker thread gets false every time.
    if (!std::exchange(warned_, true))
        console::warning("{0}.{1} runs its own body on a worker thread", owner(), name());
    return false;
}

Any Slot::runReplacement(const void* self, const void* const* args)
{
    auto held = details_->replacement; // it may clear the slot while it runs
    if (!held)
        return {};
    AnyList boxed;
    boxed.reserve(shape_.passings.size() + 1);
    // The object goes first, so the parameters of a method that is not static start at index 1,
    // which first keeps for the way back.
    if (!isStatic())
        boxed.push_back(shape_.boxSelf(const_cast<void*>(self)));
    size_t first = boxed.size();
    for (auto* passing : shape_.passings)
        boxed.push_back(passing->box(const_cast<void*>(*args++)));
    Any result = (*held)(boxed);
    // The boxing loop moved args past its last element.
    args -= shape_.passings.size();
    // What the replacement left in its arguments goes back to the caller, for parameters that are
    // not const and whose type can be copied.
    for (size_t i = 0; i < shape_.passings.size(); ++i)
        if (auto& passing = *shape_.passings[i]; !passing.isConst && passing.type().copy)
            fit(passing.type(), const_cast<void*>(args[i]), boxed[first + i]);
    return result;
}

void* Slot::referred(Any&& result, const Type& type)
{
    // The object behind a pointer lives outside of result and can be handed out as it is. A plain
    // value would vanish with result, so it moves into details_ and stays there until the next
    // such answer.
    if (void* object = result.object(type); object && result.type().pointer)
        return object;
    if (&result.type() != &type)
        throw BadValue(filled("{0} must answer a {1}", name(), type.name));
    details_->referred = std::move(result);
    return details_->referred.data();
}

Any Slot::callOriginal(std::span<Any> args)
{
    // Unless the method is static, args[0] is the object: two parameters then need three
    // arguments.
    size_t first = isStatic() ? 0 : 1;
    reflection::checkCount(name(), args.size(), shape_.passings.size() + first);
    void* self = first ? args[0].object(shape_.owner()) : nullptr;
    if (first && !self)
        throw BadValue("no object for " + name());
    // Both must outlive the call, which works on addresses that may lead into them.
    AnyList own(shape_.passings.size());
    std::vector<void*> addresses(own.size());
    for (size_t i = 0; i < own.size(); ++i)
        addresses[i] = placed(args[i + first], *shape_.passings[i], own[i]);
    Emptied emptied(*this);
    Call call{false, self, addresses.data(), nullptr};
    return shape_.answer(shape_.method, call);
}

// A delegate is tried only when adapting the value fails.
bool fit(const Type& wanted, void* target, const Any& value)
{
    return adapt(wanted, target, value) || makeDelegate(wanted, target, value);
}

Slot* find(std::string_view owner, std::string_view name)
{
    constexpr std::string_view getter = "__Hotfix_get_"; // a value that a method computes
    auto& all = Names::known().byName;
    auto at = all.find(filled("{0}.{1}", owner, name));
    // A computed value may be asked for as "__Hotfix_get_Count" where the method is plain Count
    // and stands under "__Hotfix_Count".
    if (at == all.end() && name.starts_with(getter))
        at = all.find(filled("{0}.__Hotfix_{1}", owner, name.substr(getter.size())));
    return at == all.end() ? nullptr : at->second;
}

std::vector<Slot*> slots()
{
    std::vector<Slot*> all;
    for (auto& [name, slot] : Names::known().byName)
        all.push_back(slot);
    return all;
}

} // namespace hotfix
