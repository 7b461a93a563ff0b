#pragma once
#include "app/module/module_base.h"
#include "net/auto_reg_net.h"

namespace TQ {

/// What puts back into the next modules what the present ones know.
using Keepsakes = std::vector<std::function<void()>>;

/// Makes the modules of one class and wakes them.
struct ModuleFactory {
    std::string type; // the short name of the class
    int16_t id = 0;
    std::function<Shared<IModule>(LoginSocket& loginSocket)> Create;
    const Type* native = nullptr; // none for a feature of the scripts
    Keepsakes (*Keep)() = nullptr;
};

/// Of the members that the class lists because no snapshot brings them:
///
///     static constexpr std::tuple outlives{&StoreScoreModule::IsShowPanel};
template <class M>
Keepsakes keepsakesOf()
{
    return std::apply(
        [](auto... members) {
            auto keepsake = [](auto member) {
                return [member, value = *M::instance.*member] { *M::instance.*member = value; };
            };
            return M::instance ? Keepsakes{keepsake(members)...} : Keepsakes();
        },
        M::outlives);
}

/// One line of the ordered list of features: `module<SignModule>(),`.
template <class M>
ModuleFactory module()
{
    std::string type(typeOf<M>().shortName());
    ModuleFactory factory{type, M::MODULE,
                          [type](LoginSocket& loginSocket) -> Shared<IModule> {
                              auto created = std::make_shared<M>();
                              created->SetModuleType(type, M::MODULE);
                              if constexpr (requires { M::pushes; })
                                  AutoRegNet::Reg(loginSocket.netMgr, *created);
                              if constexpr (requires { M::instance; })
                                  M::instance = created;
                              created->Awake(loginSocket);
                              return created;
                          },
                          &typeOf<M>()};
    if constexpr (requires { M::outlives; })
        factory.Keep = keepsakesOf<M>;
    return factory;
}

} // namespace TQ
