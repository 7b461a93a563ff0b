/*
 * Makes static script methods handlers of network messages. RegHotNet walks the type table,
 * registerType picks the marked methods, and handlerOf wraps each in an untyped handler that holds
 * on to the script domain.
 */
#include "app/hot/hot_net.h"

#include "app/hot/l.h"
#include "app/hot/type_table.h"
#include "net/net_mgr.h"

namespace qel {

static TQ::NetHandler handlerOf(const NamedType& type, const ScriptMethod& method)
{
    bool takesBody = method.parameters == 1;
    auto call = [domain = type.domain, &method, takesBody](const Any& body) {
        // A copy, since invoke takes arguments that can be changed and `body` is constant.
        Any own = body;
        // The flag serves as the length of the span: 0 for a method without parameters, 1 for one
        // that takes the body.
        domain->invoke(method, {}, {&own, size_t(takesBody)});
    };
    const Type& body = takesBody ? typeOf<Any>() : typeOf<void>();
    auto handler = TQ::NetHandler::Untyped(body, std::move(call));
    handler.name = type.fullName + "." + method.name;
    return handler;
}

static void registerType(TQ::NetMgr& netMgr, const NamedType& type)
{
    // Compares all before the last dot: "Hot.Login" passes, "Hot.Net.Login" does not.
    if (!type.hot || type.fullName.substr(0, type.fullName.rfind('.')) != "Hot")
        return;
    for (auto& method : type.hot->methods) {
        auto at = std::ranges::find(method.attributes, "NetMonitor", &ScriptAttribute::name);
        if (!method.isStatic || at == method.attributes.end() || at->arguments.size() < 2)
            continue;
        if (method.parameters > 1) {
            L::LogErrorFormat("{0}.{1} takes one argument at most: the body", type.fullName,
                              method.name);
            continue;
        }
        netMgr.RegHot(at->arguments[0].number<int16_t>(), at->arguments[1].number<int16_t>(),
                      handlerOf(type, method));
    }
}

void RegHotNet(TQ::NetMgr& netMgr)
{
    IL::Help::ForEach([&](const NamedType& type) { registerType(netMgr, type); });
}

} // namespace qel
