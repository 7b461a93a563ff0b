/*
 * Carries a call that reaches a hook slot over to a script function and brings the answer back.
 * Fill puts a copy of the bridge into the slot; Run then chooses between plain arguments and one
 * list, and fits the result to what the slot declares. CallOriginal goes the other way and spreads
 * such a list into the arguments of the replaced body. Both take answers to lie from outPlace on,
 * whatever else the list shows there.
 */
#include "app/hot/delegate_bridge.h"

#include "app/hot/script_fence.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/passing.h"
#include "engine/repeats.h"
#include "engine/text/text.h"

namespace IL {
namespace {

constexpr size_t outPlace = 1; // in the list, of the first answer through a parameter

size_t objectsOf(const hotfix::Slot& slot)
{
    return slot.isStatic() ? 0 : 1;
}

bool isOut(const hotfix::Slot& slot, size_t argument)
{
    size_t first = objectsOf(slot);
    // With an object in place 0, argument 2 is parameters[1].
    return argument >= first && slot.method().parameters[argument - first]->isAnswer();
}

/// The value where it lies.
Any lent(Any& value)
{
    return value.isNone() ? Any() : Any::lent(value.type(), value.data(), true);
}

/// The answers follow the other arguments, but for the only one of a method that has a result.
bool showsAnswers(const hotfix::Slot& slot)
{
    auto answers = std::ranges::count_if(slot.method().parameters, &Passing::isAnswer);
    return !slot.result() || answers > 1;
}

} // namespace

DelegateBridge::DelegateBridge(Shared<IScriptDomain> domain, const ScriptMethod& method)
    : methodInfo([domain = std::move(domain), &method](std::span<Any> args) {
          return domain->invoke(method, {}, args);
      }),
      name(method.owner->fullName + "." + method.name)
{
}

void DelegateBridge::Fill(hotfix::Slot& slot) const
{
    if (qel::isClosedToScripts(slot))
        slot.fill([bridge = *this, &slot](std::span<Any> args) {
            // Named and made before the call, so that it lasts until Run has returned or thrown.
            qel::GivenPaths given(slot, args);
            return bridge.Run(slot, args);
        });
    else
        slot.fill([bridge = *this, &slot](std::span<Any> args) { return bridge.Run(slot, args); });
}

Any DelegateBridge::Run(const hotfix::Slot& slot, std::span<Any> args) const
{
    Any result = slot.hasOutParameter() ? InvokeSession(slot, args) : Invoke(args);
    auto wanted = slot.result();
    // Whatever the script returns for a method without a result is dropped here.
    if (!wanted)
        return {};
    if (auto fits = reflection::fitted(*wanted, std::move(result)))
        return std::move(*fits);
    std::string fault =
        filled("{0} must answer {1} as {2}.{3} does, not {4}", name, plainName(wanted->type()),
               slot.owner(), slot.method().name, plainName(result));
    auto failure = std::make_exception_ptr(BadValue(fault));
    logSeldom(failure, std::move(fault)); // it may be asked in every frame
    std::rethrow_exception(failure);
}

Any DelegateBridge::Invoke(std::span<Any> args) const
{
    return methodInfo(args);
}

Any DelegateBridge::InvokeSession(const hotfix::Slot& slot, std::span<Any> args) const
{
    // What the caller lent as constant is copied, because lent() hands everything out as
    // changeable. The script then writes to the copy.
    for (Any& constant : args)
        if (constant.isLent() && !constant.isLentToChange())
            constant = Any(constant);
    auto paramList = std::make_shared<AnyList>();      // the script may keep it
    auto empty = [](AnyList* list) { list->clear(); }; // for it shows the caller's arguments
    // Clears the list on return and on a throw alike. It is declared after paramList and so ends
    // before it.
    std::unique_ptr<AnyList, decltype(empty)> ending(paramList.get());
    // Two passes put the answers last: for an object and the parameters (a, out b, c, out d) the
    // list is object, a, c, b, d.
    for (bool answers : {false, true})
        for (size_t i = 0; i < args.size(); ++i)
            if (isOut(slot, i) == answers && (!answers || showsAnswers(slot)))
                paramList->push_back(lent(args[i]));
    Any list = paramList;
    Any result = methodInfo({&list, 1});
    size_t place = outPlace;
    for (size_t i = 0; i < args.size(); ++i)
        if (isOut(slot, i) && place < paramList->size())
            if (Any& answer = (*paramList)[place++]; !answer.isNone() && !answer.isLent())
                args[i] = std::move(answer); // the script has written it
    return result;
}

Any DelegateBridge::CallOriginal(hotfix::Slot& slot, AnyList& paramList)
{
    size_t first = objectsOf(slot), count = first + slot.method().parameters.size();
    size_t given = 0, place = outPlace;
    AnyArray args(count);
    for (size_t i = 0; i < count; ++i)
        if (!isOut(slot, i))
            args[i] = lent(paramList.at(given++));
    Any result = slot.callOriginal(args);
    for (size_t i = 0; i < count; ++i)
        if (isOut(slot, i)) {
            // Done only after the call, since `args` lends from the elements of the list and
            // resize may move them. A list that was empty grows to two places, with the answer in
            // the second.
            paramList.resize(std::max(paramList.size(), place + 1));
            paramList[place++] = std::move(args[i]);
        }
    return result;
}

} // namespace IL
