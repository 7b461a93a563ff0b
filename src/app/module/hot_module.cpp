#include "app/module/hot_module.h"

#include "app/hot/hot_mgr.h"
#include "app/hot/script_api.h"
#include "app/module/module_mgr.h"
#include "engine/reflection/passing.h"

namespace TQ {

HotModule::HotModule(const std::string& fullname)
{
    Any self = Ref(this);
    refType = qel::RefType(fullname, &self);
    HOTFIX_CTOR(fullname);
}

void HotModule::OnAwake()
{
    HOTFIX(OnAwake);
    refType.InvokeMethod("Awake");
}

void HotModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    refType.InvokeMethod("OnServerSync", data);
}

void HotModule::OnRelease()
{
    HOTFIX(OnRelease);
    refType.InvokeMethod("Release");
}

void HotModule::Send(int32_t cmdid, const Any& data, std::function<void(const Any&)> callback)
{
    HOTFIX(Send, cmdid, data, callback);
    ModuleBase::Send<Any>(cmdid, qel::requestBody(data), std::move(callback));
}

void HotModule::Subscribe(EventID event, std::function<void(const Any&)> handler)
{
    HOTFIX(Subscribe, event, handler);
    Event.subscribeKey(EventKey::Create(event), [handler](std::span<const Any> arguments) {
        handler(arguments.empty() ? Any() : reflection::heard(arguments[0]));
        return true;
    });
}

void ModuleFactoryMgr::RegHot(const std::string& type, int16_t id, const std::string& fullname)
{
    HOTFIX(RegHot, type, id, fullname);
    auto create = [=](LoginSocket& loginSocket) -> Shared<IModule> {
        Shared<IModule> module;
        auto make = [&] {
            auto made = std::make_shared<HotModule>(fullname);
            made->SetModuleType(type, id);
            made->Awake(loginSocket);
            module = made;
        };
        Log::GuardNamed(make, "type:{0} new Error!", type);
        return module;
    };
    ModuleFactorys[type] = {type, id, create};
}

void ModuleFactoryMgr::RegHotModules()
{
    HOTFIX(RegHotModules);
    for (ScriptType* type : qel::hotMgr::AllTypes()) {
        std::string_view fullName = type->fullName;
        auto module = type->attribute("NetModule");
        if (type->baseName != "Hot.ModuleBase" || fullName.rfind('.') != 3 ||
            !fullName.starts_with("Hot.") || !type->attribute("AutoRegModule") || !module ||
            module->arguments.empty())
            continue;
        RegHot(std::string(fullName.substr(4)), module->arguments[0].number<int16_t>(),
               type->fullName);
    }
}

} // namespace TQ
