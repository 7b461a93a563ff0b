/*
 * Ties a hook slot to a script's replacement and lets that replacement reach the body it replaced.
 * Replace looks up both sides and fills the slot through DelegateBridge; Invoke calls the original
 * body by way of Run, which empties the slot meanwhile.
 */
#include "app/hot/hotfix.h"

#include "app/hot/delegate_bridge.h"
#include "app/hot/l.h"
#include "app/hot/script_fence.h"
#include "app/hot/type_table.h"

namespace qel {

Hotfix Hotfix::Replace(const std::string& srcType, const std::string& funName,
                       const std::string& hotType, const std::string& hotName)
{
    Hotfix made(hotfix::find(srcType, "__Hotfix_" + funName));
    // Goes on after this, so that a missing script method is logged in the same run.
    if (!made.field)
        L::LogErrorFormat("type field:{0}.{1} not find!", srcType, "__Hotfix_" + funName);
    auto type = IL::Help::GetTypeByFullName(hotType);
    auto& name = hotName.empty() ? funName : hotName;
    auto method = type && type->hot ? type->hot->method(name) : nullptr;
    if (!method)
        L::LogErrorFormat("{0}.{1} Replace {2}.{3}", srcType, funName, hotType, name);
    else if (!method->isStatic)
        L::LogErrorFormat("Hotfix type:{0} funName:{1} methodInfo is not static!", hotType, name);
    else if (made.field)
        ::IL::DelegateBridge(type->domain, *method).Fill(*made.field);
    return made;
}

Any Hotfix::Invoke(MoreArguments& args) const
{
    AnyList* all = args.size() == 1 ? args[0].as<AnyList>() : nullptr;
    return Run([&] {
        if (isClosedToScripts(*field))
            GivenPaths::check(*field, all ? *all : args);
        // Only a slot with an out parameter has its list spread out; elsewhere a single list is an
        // ordinary argument.
        return all && field->hasOutParameter() ? ::IL::DelegateBridge::CallOriginal(*field, *all)
                                               : field->callOriginal(args);
    });
}

Any Hotfix::Run(const std::function<Any()>& action) const
{
    Any result;
    L::Guard([&] {
        // Lies inside the guard, so it ends before a failure of `action` is caught.
        hotfix::Slot::Emptied emptied(*field);
        result = action();
    });
    return result;
}

void Hotfix::Release() const
{
    if (field)
        field->clear();
}

} // namespace qel
