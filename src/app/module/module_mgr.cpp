#include "app/module/module_mgr.h"

#include "app/module/module_id.h"
#include "app/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/time/frame_timer.h"
#include "net/packet.h"

namespace TQ {

void ModuleFactoryMgr::RegAuto()
{
    HOTFIX(RegAuto);
    ModuleFactorys.clear();
    for (auto& factory : needs::features())
        RegType(factory);
    RegHotModules();
}

void ModuleFactoryMgr::RegType(ModuleFactory factory)
{
    HOTFIX(RegType, factory);
    std::string type = factory.type;
    if (!ModuleFactorys.emplace(type, std::move(factory)).second)
        throw std::invalid_argument("two modules are named " + type);
}

void ModuleFactoryMgr::ForEach(const std::function<void(const ModuleFactory&)>& action)
{
    HOTFIX(ForEach, action);
    for (auto& [type, factory] : ModuleFactorys)
        action(factory);
}

ModuleMgr::ModuleMgr(LoginSocket& loginSocket) : loginSocket_(loginSocket)
{
    current = this;
    HOTFIX_CTOR(loginSocket);
}

void ModuleMgr::Start()
{
    HOTFIX(Start);
    Log::Warning("初始化所有模块数据！");
    for (auto& [type, factory] : moduleMgr.ModuleFactorys)
        Log::GuardNamed([&] { create(factory); }, "type:{0} id:{1} create errro!", factory.type,
                        factory.id);
}

void ModuleMgr::create(const ModuleFactory& factory)
{
    HOTFIX(create, factory);
    auto module = factory.Create(loginSocket_);
    if (!module)
        throw std::runtime_error("its factory has made nothing");
    if (!Modules.emplace(module->id, module).second)
        Log::Error("id:{0} {1} repate!", module->moduleType, Module::Help::GetName(module->id));
}

void ModuleMgr::ReleaseAll()
{
    HOTFIX(ReleaseAll);
    Log::Warning("释放所有模块数据！");
    session_.renew();
    auto released = Modules;
    for (auto& [id, module] : released)
        Log::Guard([&] { module->Release(); });
    Modules.clear();
    if (auto timer = XTools::TimerMgrObj::Instance())
        timer->AddLateUpdate([released] {});
}

Keepsakes ModuleMgr::Keep() const
{
    HOTFIX(Keep);
    Keepsakes all;
    for (auto& [type, factory] : moduleMgr.ModuleFactorys)
        if (factory.Keep)
            std::ranges::move(factory.Keep(), std::back_inserter(all));
    return all;
}

void ModuleMgr::Sync(const OrderedMap<int16_t, Any>& content)
{
    HOTFIX(Sync, content);
    std::vector<std::pair<Shared<IModule>, const Any*>> synced;
    Ref session = &session_;
    for (auto& [id, data] : content) {
        if (!session)
            return;
        auto found = Modules.find(id);
        if (found == Modules.end()) {
            Log::Error("module:{0} dataType:{1} value:{2}", Module::Help::GetName(id),
                       data.isNone() ? "null" : data.type().name, Network::Packet::ToString(data));
            continue;
        }
        auto& module = synced.emplace_back(found->second, &data).first;
        Log::GuardNamed([&] { module->ServerSync(data); }, "module:{0} sync server error!", id);
    }
    for (auto& [module, data] : synced)
        if (session)
            Log::Guard([&] { module->Start(*data); });
}

Ptr<IModule> ModuleMgr::GetModule(int16_t type) const
{
    HOTFIX(GetModule, type);
    auto found = Modules.find(type);
    return found == Modules.end() ? nullptr : found->second.get();
}

Ptr<IModule> ModuleMgr::GetModuleByID(int16_t id) const
{
    HOTFIX(GetModuleByID, id);
    Ptr<IModule> module = GetModule(id);
    if (!module)
        Log::Error("module:{0} not find!", id);
    return module;
}

void ModuleMgr::ForEach(const std::function<void(IModule&)>& action) const
{
    HOTFIX(ForEach, action);
    for (auto& [id, module] : Modules)
        action(*module);
}

} // namespace TQ
