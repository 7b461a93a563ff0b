#pragma once
#include "net/net_mgr.h"

/// One handler of a module's pushes: the command and the method. The type of the method's one
/// parameter decides what is decoded; a method without any hears of the push alone.
template <class Method>
struct NetCmd {
    int16_t cmdid;
    Method method;
};
template <class Method>
NetCmd(int, Method) -> NetCmd<Method>;

/// Registers the push handlers that a module's class lists. The list stands below the methods:
///
///     static constexpr int16_t MODULE = 47;
///     static constexpr std::tuple pushes{NetCmd{-1, &OrderModule::onRec_chargeComplete},
///                                        NetCmd{-2, &OrderModule::onRec_addCurrency}};
struct AutoRegNet {
    template <class Module>
    static void Reg(TQ::NetMgr& netMgr, Module& self)
    {
        [&]<size_t... i>(std::index_sequence<i...>)
        {
            (RegOne<std::get<i>(Module::pushes).method>(netMgr, self,
                                                        std::get<i>(Module::pushes).cmdid),
             ...);
        }
        (std::make_index_sequence<std::tuple_size_v<decltype(Module::pushes)>>());
    }

private:
    template <auto method, class Module>
    static void RegOne(TQ::NetMgr& netMgr, Module& self, int16_t cmdid)
    {
        auto handler = HandlerOf(Ref<Module>(&self), method);
        handler.name = MethodName<method>();
        netMgr.Reg(Module::MODULE, cmdid, std::move(handler));
    }

    template <class Module, class Owner, class R>
    static TQ::NetHandler HandlerOf(Ref<Module> self, R (Owner::*method)())
    {
        return TQ::NetHandler::Untyped(typeOf<void>(),
                                       [self, method](const Any&) { ((*self).*method)(); });
    }
    template <class Module, class Owner, class R, class Body>
    static TQ::NetHandler HandlerOf(Ref<Module> self, R (Owner::*method)(Body))
    {
        using T = std::remove_cvref_t<Body>;
        return TQ::NetHandler::Typed<T>([self, method](const T& body) { ((*self).*method)(body); });
    }

    /// "TQ.OrderModule.onRec_addCurrency"
    template <auto method>
    static std::string MethodName()
    {
        std::string_view text = __PRETTY_FUNCTION__;
        text.remove_prefix(text.find('&') + 1);
        return typenames::dotted(text.substr(0, text.find_first_of(";]")));
    }
};
