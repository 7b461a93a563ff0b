#include "app/hot/delegate_bridge.h"

#include "app/hot/argument_arrays.h"

namespace IL {

DelegateBridge::DelegateBridge(Shared<IScriptDomain> domain, const ScriptMethod& method)
    : methodInfo([domain = std::move(domain), &method](std::span<Any> args) {
          return domain->invoke(method, {}, args);
      })
{
}

void DelegateBridge::Fill(hotfix::Slot& slot) const
{
    if (slot.hasOutParameter())
        slot.fill([bridge = *this](std::span<Any> args) { return bridge.InvokeSession(args); });
    else
        slot.fill([bridge = *this](std::span<Any> args) { return bridge.Invoke(args); });
}

Any DelegateBridge::Invoke(std::span<Any> args) const
{
    Objects own(args);
    return methodInfo(own.objs);
}

Any DelegateBridge::InvokeSession(std::span<Any> args) const
{
    auto paramList = std::make_shared<AnyList>(args.begin(), args.end()); // the script may keep it
    Any list = paramList;
    Any result = methodInfo({&list, 1});
    std::copy_n(paramList->begin(), std::min(args.size(), paramList->size()), args.begin());
    return result;
}

} // namespace IL
