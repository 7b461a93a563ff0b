#include "engine/reflection/passing.h"

#include "engine/reflection/adapt.h"
#include "engine/script/members.h"
#include "engine/script/script_domain.h"
#include "engine/text/text.h"

bool Passing::isAnswer() const
{
    return role == Place && type().copy && type().construct && &type() != &typeOf<MoreArguments>();
}

Any Method::call(void* object, std::span<Any> args) const
{
    Any result = reflection::callInPlace(*this, object, args);
    return result.isLent() ? Any::copyOf(result.type(), result.data()) : std::move(result);
}

namespace reflection {
namespace {

Frame* innermost = nullptr;
auto& kept = *new std::deque<Any>; // other statics end later

bool isNil(const Any& value)
{
    auto& type = value.type();
    return value.isNone() || (type.pointer && !type.pointer->get(value.data())) ||
           (type.function && type.function->isEmpty(value.data()));
}

/// Numbers that scripts can't tell apart are the same.
bool isSameNumber(const Any& a, const Any& b)
{
    auto bits = [](const Any& one) {
        auto large = one.get<uint64_t>();
        return large ? int64_t(*large) : one.number<int64_t>();
    };
    auto isReal = [](const Any& one) {
        return one.kind() == Kind::Float || one.kind() == Kind::Double;
    };
    return isReal(a) || isReal(b) ? a.number<double>() == b.number<double>() : bits(a) == bits(b);
}

/// Whether a script, which knows fewer types, hands on what it was given.
bool isHandedOn(const Any& value, const Any& given)
{
    if (isNil(given) || isNil(value))
        return isNil(given) && isNil(value);
    if (auto bytes = value.kind() == Kind::Text ? bytesIn(given) : std::nullopt)
        return textOf(*bytes) == *value.get<std::string>();
    if (given.kind() == Kind::Optional) {
        void* inside = given.type().pointer->get(given.data());
        return isHandedOn(value, Any::lent(given.type().element(), inside, false));
    }
    auto isNumber = [](const Any& one) {
        return one.type().isNumber() || one.kind() == Kind::Enum;
    };
    if (isNumber(given))
        return isNumber(value) && isSameNumber(value, given);
    if (given.type().pointer && value.type().pointer)
        return given.type().pointer->get(given.data()) == value.type().pointer->get(value.data());
    if (value.isLent() && given.isLent() && value.origin() == given.origin())
        return true;
    return value == given;
}

} // namespace

std::optional<ByteView> bytesIn(const Any& value)
{
    if (auto list = value.get<Bytes>())
        return *list;
    auto view = value.get<ByteView>();
    return view ? std::optional(*view) : std::nullopt;
}

Any seen(const Passing& passing, const void* place)
{
    void* value = const_cast<void*>(place);
    const Type& type = passing.type();
    bool mayChange = passing.role == Passing::Place;
    if (passing.box && !(mayChange && type.copy))
        return passing.box(value);
    if (type.kind != Kind::Any)
        return Any::lent(type, value, mayChange);
    auto& inner = *static_cast<Any*>(value);
    return inner.isNone() ? Any() : Any::lent(inner.type(), inner.data(), mayChange);
}

Any ask(const std::function<Any(std::span<Any> args)>& script, Passings parameters,
        const void* const* places)
{
    Frame frame(nullptr, nullptr, parameters, places);
    AnyList args = frame.args();
    Any result = script(args);
    frame.giveBack(args);
    return result;
}

/// A new record for who answers a pointer to one: it stays until the frame ends. Rows of tables are
/// pointed at for longer.
static std::optional<Any> pointedAt(const Type& wanted, const Any& answer)
{
    bool isPlain = wanted.kind == Kind::Pointer && wanted.pointer->assign && !wanted.pointer->share;
    bool isRecord = isPlain && wanted.element().kind == Kind::Object && wanted.element().copy &&
                    !members::isLasting(wanted.element());
    auto made = isRecord ? adapted(wanted.element(), answer) : std::nullopt;
    if (!made)
        return {};
    Any pointer = Any::make(wanted);
    wanted.pointer->assign(pointer.data(), keep(std::move(*made), wanted.element()), nullptr);
    return pointer;
}

void fill(const Type& wanted, void* target, const Any& value)
{
    if (adapt(wanted, target, value))
        return;
    auto pointer = pointedAt(wanted, value);
    if (!pointer)
        throw BadValue(filled("{0} is no {1}", plainName(value), plainName(wanted)));
    wanted.assign(target, pointer->data());
}

std::optional<Any> fitted(const Passing& result, Any&& answer)
{
    const Type& type = result.type();
    bool isMade = type.copy && type.construct, isValue = result.role == Passing::Value;
    bool isHere = &answer.type() == &type || (!(isMade && isValue) && answer.object(type));
    if (isHere || (!isMade && isValue && answer.isNone()))
        return std::move(answer);
    auto fits = isMade ? adapted(type, answer) : std::nullopt;
    return fits ? std::move(fits) : pointedAt(type, answer);
}

void* keep(Any&& value, const Type& wanted)
{
    if (value.isLent() && &value.type() == &wanted)
        return value.data();
    bool isElsewhere = value.isLent() || value.type().pointer;
    if (void* object = isElsewhere ? value.object(wanted) : nullptr)
        return object;
    if (wanted.kind == Kind::Any)
        return &kept.emplace_back(std::move(value));
    if (&value.type() == &wanted)
        return kept.emplace_back(std::move(value)).data();
    auto fits = adapted(wanted, value);
    if (!fits || &fits->type() != &wanted)
        throw BadValue(filled("{0} is no {1}", plainName(value), plainName(wanted)));
    return kept.emplace_back(std::move(*fits)).data();
}

void keepFor(const Any& result, AnyList args)
{
    auto mayHold = [](const Any& one) { return !one.isNone() && !one.isLent(); };
    if (result.isLent() && std::ranges::any_of(args, mayHold))
        kept.push_back(std::move(args));
}

void endKept()
{
    std::exchange(kept, {}); // whose ends may answer others
}

// The client calls a script

Frame::Frame(const void* owner, const void* self, Passings parameters, const void* const* places)
    : owner_(owner), self_(self), parameters_(parameters), places_(places),
      outer_(std::exchange(innermost, this))
{
}

Frame::~Frame()
{
    innermost = outer_;
}

Frame* Frame::of(const void* owner)
{
    Frame* frame = innermost;
    while (frame && frame->owner_ != owner)
        frame = frame->outer_;
    return frame;
}

Frame* Frame::of(const void* owner, const void* self)
{
    Frame* frame = innermost;
    while (frame && (frame->owner_ != owner || frame->self_ != self))
        frame = frame->outer_;
    return frame;
}

AnyList Frame::args() const
{
    AnyList args;
    for (size_t i = 0; i < parameters_.size(); ++i)
        args.push_back(given(i));
    return args;
}

void Frame::giveBack(std::span<const Any> args) const
{
    for (size_t i = 0; i < std::min(args.size(), parameters_.size()); ++i)
        if (parameters_[i]->isAnswer() && !args[i].isLent())
            fill(parameters_[i]->type(), place(i), args[i]);
}

void Frame::note(const Any& result)
{
    answered_ =
        result.isLent() ? Any::lent(result.type(), const_cast<void*>(result.data()), true) : result;
}

Any Frame::answer(Any result)
{
    return !answered_.isNone() && isHandedOn(result, answered_) ? std::move(answered_)
                                                                : std::move(result);
}

// A script calls the client

Places::Places(std::string_view method, Passings parameters, std::span<Any> args,
               const Frame* frame)
    : method_(method), args_(args), frame_(frame), own_(parameters.size())
{
    for (size_t i = 0; i < parameters.size(); ++i) {
        bool isGiven = i < args.size();
        if (&parameters[i]->type() == &typeOf<MoreArguments>()) {
            auto rest = args.subspan(std::min(i, args.size()));
            own_[i] =
                MoreArguments(std::move_iterator(rest.begin()), std::move_iterator(rest.end()));
            places_.push_back(own_[i].data());
        } else if (isGiven || parameters[i]->isAnswer()) {
            places_.push_back(placed(i, *parameters[i], isGiven ? args[i] : own_[i]));
        } else {
            checkCount(method, args.size(), parameters.size());
        }
    }
}

Places::~Places()
{
    giveBackMore();
}

void Places::giveBackMore()
{
    for (size_t i = 0; i < own_.size(); ++i)
        if (auto more = own_[i].get<MoreArguments>())
            std::ranges::move(*more, args_.begin() + ptrdiff_t(i));
}

void Places::stayFor(const Any& result)
{
    giveBackMore();
    keepFor(result, std::exchange(own_, {}));
}

void Places::fail(size_t i, const Type& wanted, const Any& arg) const
{
    failToFit(filled("argument {0} of {1}", i + 1, method_), wanted, arg);
}

/// Scripts may name a class by a text.
static void nameClass(const Type& wanted, Any& arg)
{
    const Type& type = wanted.pointer ? wanted.element() : wanted;
    auto name = &type == &typeOf<Type>() ? arg.get<std::string>() : nullptr;
    if (auto known = name ? members::type(*name) : nullptr)
        arg = const_cast<Type*>(known);
}

void* Places::placed(size_t i, const Passing& passing, Any& arg)
{
    const Type& type = passing.type();
    if (frame_) {
        Any given = frame_->given(i);
        bool isOwn = (arg.isNone() && passing.isAnswer()) || isHandedOn(arg, given);
        if (passing.isAnswer()) {
            if (!isOwn)
                fill(type, frame_->place(i), arg);
            arg = std::move(given);
        }
        if (isOwn || passing.isAnswer())
            return frame_->place(i);
    }
    if (type.kind == Kind::Any)
        return &arg;
    if (&arg.type() == &type)
        return arg.data();
    nameClass(type, arg);
    if (void* object = type.pointer ? nullptr : arg.object(type))
        return object;
    bool isNew = type.copy && type.construct;
    if (!isNew)
        fail(i, type, arg);

    Any made = Any::make(type);
    if (type.lookInto) {
        auto seen = adapted(type.key(), arg);
        if (!seen)
            fail(i, type, arg);
        arg = std::move(*seen);
        type.lookInto(made.data(), arg.data());
        return (own_[i] = std::move(made)).data();
    }
    bool isEmpty = isNil(arg) && (type.pointer || passing.isAnswer());
    bool fits = isEmpty || adapt(type, made.data(), arg);
    if (void* object = fits || type.kind != Kind::Pointer ? nullptr : arg.object(type.element())) {
        type.pointer->assign(made.data(), object, nullptr); // to a value that `arg` holds itself
        fits = type.pointer->get(made.data());
    }
    if (!fits)
        fail(i, type, arg);
    Any& place = passing.isAnswer() ? arg : own_[i];
    place = std::move(made);
    return place.data();
}

Any callInPlace(const Method& method, void* object, std::span<Any> args)
{
    Places places(method.name, method.parameters, args);
    Any result = method.run(method, object, places.data());
    places.stayFor(result);
    return result;
}

} // namespace reflection
