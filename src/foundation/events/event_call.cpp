/*
 * Words the failures of event handlers for the log. A misfit value becomes a BadArgument with
 * short type names, a missing one an invalid_argument, and logFailure reports either from the
 * catch block of the call.
 */
#include "foundation/events/event_call.h"

namespace CommonBase::calls {
namespace {

/// "Monster" for a Monster and for whatever points at one.
std::string_view label(const Type& type)
{
    return shortName(type.pointer ? type.element().name : type.name);
}

/// The same for the object's own class.
std::string_view label(const Any& value)
{
    auto& type = value.type();
    // A null pointer has no object to ask, so its declared type gives the label.
    void* object = type.pointer ? type.pointer->get(value.data()) : nullptr;
    bool isKnown = object && type.element().real;
    return isKnown ? shortName(className(type.element().real(object))) : label(type);
}

} // namespace

BadArgument::BadArgument(const Any& given, const Type& wanted)
    : BadValue(filled("a value of {0} is no {1}", given.type().name, wanted.name)),
      given(given.isNone() ? "" : label(given)), wanted(label(wanted))
{
}

void logFailure(bool isOnlyArgument, const char* handler)
{
    try {
        // Rethrows to find out the type; without an exception in flight this would terminate the
        // program.
        throw;
    } catch (const BadArgument& bad) {
        if (isOnlyArgument && !bad.given.empty())
            Log::Error("type {0} not to {1} {2} error!", bad.given, bad.wanted,
                       XTools::Utility::describeCallback(handler));
    } catch (...) { // which tells enough by itself
    }
    // The inner handler has ended, so the current exception is the caller's again.
    Log::Caught(handler);
}

void tooFewArguments(bool mayStop, size_t given, std::initializer_list<const Type*> wanted,
                     const char* handler)
{
    std::string text = "Subscriber<";
    std::string_view separator;
    for (auto type : wanted) {
        text.append(separator).append(label(*type));
        separator = mayStop ? "," : ", ";
    }
    text += ">";
    // A plain handler of X and Y that got one argument reads "Subscriber<X, Y>.Subscriber(object
    // p)".
    if (wanted.size() == 2)
        text += given ? ".Subscriber(object p)" : ".Subscriber";
    else if (mayStop)
        text += "()";
    throw std::invalid_argument(text + " Method:" + XTools::Utility::describeCallback(handler));
}

} // namespace CommonBase::calls
