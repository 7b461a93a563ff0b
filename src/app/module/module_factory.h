#pragma once
#include "app/module/module_base.h"
#include "net/auto_reg_net.h"

namespace TQ {

/// Makes the modules of one class and wakes them.
struct ModuleFactory {
    std::string type; // the short name of the class
    int16_t id = 0;
    std::function<Shared<IModule>(LoginSocket& loginSocket)> Create;
    const Type* native = nullptr; // none for a feature of the scripts
};

/// One line of the ordered list of features: `module<SignModule>(),`.
template <class M>
ModuleFactory module()
{
    std::string type(typeOf<M>().shortName());
    return {type, M::MODULE,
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
}

} // namespace TQ
