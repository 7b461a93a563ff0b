#include "app/hot/delegate_bridge.h"

#include "app/hot/argument_arrays.h"
#include "app/hot/script_fence.h"
#include "engine/reflection/adapt.h"
#include "engine/reflection/slot_result.h"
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
    return argument >= first && (slot.method().outs >> (argument - first) & 1);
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
            qel::GivenPaths given(slot, args);
            return bridge.Run(slot, args);
        });
    else
        slot.fill([bridge = *this, &slot](std::span<Any> args) { return bridge.Run(slot, args); });
}

Any DelegateBridge::Run(const hotfix::Slot& slot, std::span<Any> args) const
{
    Any result = slot.hasOutParameter() ? InvokeSession(slot, args) : Invoke(args);
    if (auto wanted = hotfix::plainResultOf(slot); wanted && !adapted(*wanted, result))
        throw BadValue(filled("{0} must answer {1} as {2}.{3} does, not {4}", name,
                              plainName(*wanted), slot.owner(), slot.method().name,
                              plainName(result)));
    return result;
}

Any DelegateBridge::Invoke(std::span<Any> args) const
{
    Objects own(args);
    Any result = methodInfo(own.objs);
    std::copy_n(own.objs.begin(), args.size(), args.begin());
    return result;
}

Any DelegateBridge::InvokeSession(const hotfix::Slot& slot, std::span<Any> args) const
{
    auto paramList = std::make_shared<AnyList>(); // the script may keep it
    for (size_t i = 0; i < args.size(); ++i)
        if (!isOut(slot, i))
            paramList->push_back(args[i]);
    Any list = paramList;
    Any result = methodInfo({&list, 1});
    size_t place = outPlace;
    for (size_t i = 0; i < args.size(); ++i)
        if (isOut(slot, i) && place < paramList->size())
            args[i] = (*paramList)[place++];
    return result;
}

Any DelegateBridge::CallOriginal(hotfix::Slot& slot, AnyList& paramList)
{
    auto parameters = slot.method().parameters;
    size_t first = objectsOf(slot), given = 0, place = outPlace;
    AnyArray args(first + parameters.size());
    for (size_t i = 0; i < args.size(); ++i)
        args[i] = isOut(slot, i) ? Any::make(parameters[i - first]()) : paramList.at(given++);
    Any result = slot.callOriginal(args);
    for (size_t i = 0; i < args.size(); ++i)
        if (isOut(slot, i)) {
            paramList.resize(std::max(paramList.size(), place + 1));
            paramList[place++] = args[i];
        }
    return result;
}

} // namespace IL
