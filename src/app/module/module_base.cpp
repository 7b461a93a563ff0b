#include "app/module/module_base.h"

#include "app/module/module_id.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

std::string Module::Help::GetName(int32_t id)
{
    return filled("{0}({1})", All(id), id);
}

void ModuleBase::SetModuleType(const std::string& type, int16_t id)
{
    HOTFIX(SetModuleType, type, id);
    moduleType = type;
    this->id = id;
}

void ModuleBase::Awake(LoginSocket& loginSocket)
{
    HOTFIX(Awake, loginSocket);
    loginSocket_ = &loginSocket;
    OnAwake();
}

void ModuleBase::ServerSync(const Any& data)
{
    HOTFIX(ServerSync, data);
    OnServerSync(data);
}

void ModuleBase::Start(const Any& data)
{
    HOTFIX(Start, data);
    OnStart(data);
}

void ModuleBase::Release()
{
    HOTFIX(Release);
    Event.Release();
    OnRelease();
    isDestroy = true;
}

void ModuleBase::OnAwake()
{
    HOTFIX(OnAwake);
}

void ModuleBase::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
}

void ModuleBase::OnStart(const Any& data)
{
    HOTFIX(OnStart, data);
}

void ModuleBase::OnRelease()
{
    HOTFIX(OnRelease);
}

} // namespace TQ

DESCRIBE(TQ::ModuleBase);
