#include "engine/reflection/hotfix.h"

#include "engine/guard.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/slot_result.h"
#include "engine/script/members.h"
#include "engine/text/text.h"

namespace hotfix {
namespace {

constinit Slot* newest = nullptr; // the list is complete before main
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
    for (std::string_view extra : {"const ", "&", "*"}) {
        if (name.starts_with(extra))
            name.remove_prefix(extra.size());
        if (name.ends_with(extra))
            name.remove_suffix(extra.size());
    }
    auto at = names.find(name);
    return at == names.end() ? std::string(name) : at->second;
}

const Type* plainType(std::string_view name)
{
    constexpr std::pair<std::string_view, TypeOf> types[] = {
        {"System.Boolean", &typeOf<bool>},  {"System.Int32", &typeOf<int32_t>},
        {"System.Int64", &typeOf<int64_t>}, {"System.Single", &typeOf<float>},
        {"System.Double", &typeOf<double>}, {"System.String", &typeOf<std::string>}};
    auto at = std::ranges::find(types, name, &std::pair<std::string_view, TypeOf>::first);
    return at == std::end(types) ? nullptr : &at->second();
}

struct Signature {
    std::string owner, method; // of a constructor: "_c__Hotfix_ctor"
    size_t parameters = 0;
    std::string key;   // orders the overloads
    uint32_t outs = 0; // as Method::outs
};

/// Splits "int, std::map<int, int>" at the commas that stand outside of brackets.
std::vector<std::string_view> splitParameters(std::string_view text)
{
    std::vector<std::string_view> all;
    int depth = 0;
    size_t begin = 0;
    for (size_t i = 0; i <= text.size(); ++i) {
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
        signature.outs |= uint32_t(byValue && isWritten(parameter)) << i;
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
    if (!passing.byValue) {
        void* object = arg.object(type);
        if (!object)
            throw BadValue(filled("{0} is no {1}", plainName(arg), plainName(type)));
        return object;
    }
    own = Any::make(type);
    if (&type == &typeOf<std::string_view>()) {
        *own.get<std::string_view>() = arg.to<std::string_view>();
        return own.data();
    }
    bool isNull = type.pointer && arg.type().pointer && !arg.type().pointer->get(arg.data());
    bool fits = isNull || adapt(type, own.data(), arg);
    if (void* object = fits || type.kind != Kind::Pointer ? nullptr : arg.object(type.element())) {
        type.pointer->assign(own.data(), object, nullptr); // to a value that `arg` holds itself
        fits = type.pointer->get(own.data());
    }
    if (!fits)
        throw BadValue(filled("{0} is no {1}", plainName(arg), plainName(type)));
    if (type.kind == Kind::Pointer)
        return own.data();
    arg = std::move(own);
    return arg.data();
}

} // namespace

struct Slot::Details {
    /// Constructors and destructors call these, and no exception can leave a destructor.
    bool mustEndWell(Form form) const
    {
        static const std::unordered_set<std::string_view> ends = {
            "Close",     "Destroy", "DestroyCache", "Dispose", "End",      "OnDispose",
            "OnDestroy", "Release", "SubRef",       "release", "freeLayer"};
        return form == Form::Constructor || (!answers && ends.contains(methodName));
    }

    std::string owner, name, methodName;
    std::vector<TypeOf> parameters;
    Method method{};
    bool answers = false;
    const Type* plainResult = nullptr;
    std::shared_ptr<const Replacement> replacement;
    size_t originals = 0; // how often it has called the method's own body
    Any referred;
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
            all[{signature.owner, signature.method}].push_back({std::move(signature), slot});
            ordered.push_back(slot);
        }
        for (auto& [name, overloads] : all) {
            std::ranges::sort(overloads, {}, [](auto& one) {
                return std::tie(one.first.parameters, one.first.key);
            });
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
        for (auto passing : shape.passings)
            details->parameters.push_back(passing->type);
        bool isObjects = shape.form == Form::Method;
        details->answers = typenames::cut(shape.result) != "void";
        details->plainResult =
            plainType(systemName(typenames::dotted(typenames::cut(shape.result))));
        details->method = {details->methodName,
                           details->parameters,
                           [](const Method& method, void* object, Any* args) {
                               Slot* slot;
                               std::memcpy(&slot, method.pointer.data(), sizeof slot);
                               return slot->call(object, {args, method.parameters.size()}, true);
                           },
                           !isObjects,
                           isObjects && shape.isConst && shape.passings.empty() && details->answers,
                           isObjects ? &shape.owner() : nullptr};
        details->method.outs = signature.outs;
        Slot* self = &slot;
        std::memcpy(details->method.pointer.data(), &self, sizeof self);
    }

    static Names& known()
    {
        static Names names;
        return names;
    }

    /// The slot of a base's method, for objects of the class alone.
    Slot* inBases(const Type& type, std::string_view name)
    {
        Slot* found = nullptr;
        eachClass(*type.id, nullptr, [&](const std::type_info& base, void*) {
            auto at = byName.find(filled("{0}.{1}", className(base), name));
            found = at == byName.end() ? nullptr : at->second;
            return found;
        });
        if (!found || found->isStatic())
            return found;
        return byName[filled("{0}.{1}", type.name, name)] = new Slot(*found, type);
    }

    static bool answers(const Slot& slot) { return slot.details().answers; }
    static const Type* plainResult(const Slot& slot) { return slot.details().plainResult; }

    std::unordered_map<std::string, Slot*> byName;
    std::vector<Slot*> ordered;
};

Slot::Slot(const Shape& shape) : shape_(shape), next_(std::exchange(newest, this)) {}

Slot::Slot(Slot& shared, const Type& only) : shape_(shared.shape_), details_(new Details)
{
    auto& whole = shared.details();
    details_->owner = only.name;
    details_->name = whole.name;
    details_->method = whole.method;
    details_->answers = whole.answers;
    details_->plainResult = whole.plainResult;
    details_->shared = &shared;
    details_->only = &only;
    whole.narrowed.push_back(this);
}

Slot::Details& Slot::details() const
{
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
    return details().method.outs;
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
    auto& whole = details().shared ? *details().shared : *this;
    whole.originals_ += change;
    update();
}

void Slot::update()
{
    auto& whole = details().shared ? *details().shared : *this;
    auto isActive = [](auto slot) { return slot->isActive(); };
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
    for (auto one : details_->narrowed) {
        auto only = one->details_->only;
        bool isNearer = !found || found == this || only->is(*found->details_->only);
        if (isNearer && one->isActive() &&
            castObject(const_cast<void*>(self), shape_.owner(), *only))
            found = one;
    }
    return found;
}

/// What the method does where its replacement can't.
static Any runOwnBody(Slot& slot, const Shape& shape, const void* self, const void* const* args)
{
    if (shape.form == Form::Constructor) // it has run before its replacement
        return {};
    Slot::Emptied emptied(slot);
    Call call{false, const_cast<void*>(self), const_cast<void**>(args), nullptr};
    return shape.answer(shape.method, call);
}

/// A projectile asks a monster for its enemies that is dead by then: scripts would get nil.
static bool hasEnded(const Shape& shape, const void* self)
{
    return self && shape.boxSelf(const_cast<void*>(self)).isNone();
}

/// The same for an argument: the monster that fired what hits now.
static bool hasEnded(const Passing& passing, const void* value, const Any& boxed)
{
    if (!boxed.isNone())
        return false;
    auto pointer = passing.type().pointer;
    return pointer ? pointer->get(value) != nullptr : !passing.byValue;
}

bool Slot::mayRun(const void* self)
{
    if (std::this_thread::get_id() == mainThread)
        return (details_->narrowed.empty() || slotFor(self)) && !hasEnded(shape_, self);
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    if (!std::exchange(warned_, true))
        console::warning("{0}.{1} runs its own body on a worker thread", owner(), name());
    return false;
}

Any Slot::runReplacement(const void* self, const void* const* args)
{
    Slot* slot = slotFor(self);
    if (!slot)
        return {};
    auto held = slot->details_->replacement; // it may clear the slot while it runs
    AnyList boxed;
    boxed.reserve(shape_.passings.size() + 1);
    if (!isStatic())
        boxed.push_back(shape_.boxSelf(const_cast<void*>(self)));
    size_t first = boxed.size();
    for (size_t i = 0; i < shape_.passings.size(); ++i) {
        boxed.push_back(shape_.passings[i]->box(const_cast<void*>(args[i])));
        if (hasEnded(*shape_.passings[i], args[i], boxed.back()))
            return runOwnBody(*this, shape_, self, args);
    }
    Any result;
    size_t originals = details_->originals;
    if (!details_->mustEndWell(shape_.form))
        result = (*held)(boxed);
    else if (!guarded([&] { (*held)(boxed); }) && originals == details_->originals)
        guarded([&] { runOwnBody(*this, shape_, self, args); }); // it has ended nothing yet
    for (size_t i = 0; i < shape_.passings.size(); ++i)
        if (auto& passing = *shape_.passings[i]; !passing.isConst && passing.type().copy)
            adapt(passing.type(), const_cast<void*>(args[i]), boxed[first + i]);
    return result;
}

void* Slot::referred(Any&& result, const Type& type)
{
    if (void* object = result.object(type); object && result.type().pointer)
        return object;
    if (&result.type() != &type)
        throw BadValue(filled("{0} must answer a {1}", name(), type.name));
    details_->referred = std::move(result);
    return details_->referred.data();
}

/// Whether it is a component, which needs the object that it is a part of.
static bool isPart(const Type& type)
{
    return type.id && eachClass(*type.id, nullptr, [](const std::type_info& base, void*) {
               return base == typeid(Component);
           });
}

Any Slot::call(void* self, std::span<Any> args, bool isVirtual) const
{
    if (!shape_.method)
        throw BadValue(filled("{0} can't be made by a script", details().owner));
    if (shape_.form == Form::Constructor && isPart(shape_.owner()))
        throw BadValue(
            filled("{0} is made as a part of an object: object:add(\"{0}\")", details().owner));
    AnyList own(shape_.passings.size());
    std::vector<void*> addresses(own.size());
    for (size_t i = 0; i < own.size(); ++i)
        addresses[i] = placed(args[i], *shape_.passings[i], own[i]);
    Call call{isVirtual, self, addresses.data(), nullptr};
    return shape_.answer(shape_.method, call);
}

Any Slot::callOriginal(std::span<Any> args)
{
    size_t first = isStatic() ? 0 : 1;
    reflection::checkCount(name(), args.size(), shape_.passings.size() + first);
    void* self = first ? args[0].object(shape_.owner()) : nullptr;
    if (first && !self)
        throw BadValue("no object for " + name());
    Emptied emptied(*this);
    ++details().originals;
    if (shape_.form == Form::Constructor) // it has run before its replacement
        return {};
    return call(self, args.subspan(first), false);
}

const Type* plainResultOf(const Slot& slot)
{
    return Names::plainResult(slot);
}

std::string setterOf(std::string_view property)
{
    std::string name = "set";
    bool isFirst = true; // of a word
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
    auto property = name.substr(getter.size());
    if (Slot* found = reads ? nullptr : look("__Hotfix_" + setterOf(property)))
        return found;
    for (auto number : {"", "_0", "_1"})
        if (Slot* found = look(filled("__Hotfix_{0}{1}", property, number));
            found && names.answers(*found) == reads)
            return found;
    return nullptr;
}

std::span<Slot* const> slots()
{
    return Names::known().ordered;
}

} // namespace hotfix
