/*
 * Shows, hides or locks controls by whether a feature's condition is met. The manager checks the
 * conditions when the player's level changes and when the game state begins, sets the registered
 * controls and then fires an event for each row it has to announce. A control keeps its last state
 * and touches its objects only when that changes.
 */
#include "app/markers/module_open.h"

#include "app/needs.h"
#include "engine/reflection/hotfix.h"

using Config::ConditionSettingLO;

namespace TQ {

Ptr<const ConditionSettingLO> ModuleOpen::config() const
{
    HOTFIX(config);
    return ConditionSettingLO::Get(configid);
}

bool ModuleOpen::isCanOpen() const
{
    HOTFIX(isCanOpen);
    auto condition = config();
    // A control without a condition counts as closed.
    return condition && condition->isCurrentOpen();
}

void ModuleOpen::Set(bool isOpen)
{
    HOTFIX(Set, isOpen);
    // The -1 after enabling equals neither 0 nor 1, so the first call gets through whatever it
    // says.
    if (CurrentIsOpen == int8_t(isOpen))
        return;
    // Must be stored first, as UpdateByData reads it back through currentIsOpen().
    CurrentIsOpen = isOpen;
    UpdateByData(); // hiding the object forgets the state again
}

void ModuleOpen::UpdateByData()
{
    HOTFIX(UpdateByData);
    object().setActive(currentIsOpen());
}

void ModuleOpen::onDisabled()
{
    HOTFIX(onDisabled);
    CurrentIsOpen = -1;
}

// Leaves its own object active, unlike the base, so hiding does not reset the closed state.
void ModuleOpenWithLock::UpdateByData()
{
    HOTFIX(UpdateByData);
    bool isOpen = currentIsOpen();
    if (grayObj) {
        // Content may name the object alone, which leads to whatever stands first on it.
        auto grey = grayObj->object().get_("TQ.UI.GreyObject");
        (grey ? *grey : *grayObj).setEnabled(!isOpen);
    }
    if (lockImg)
        lockImg->setActive(!isOpen);
    if (funcObj)
        funcObj->setActive(isOpen);
}

MoudleOpenMgr::MoudleOpenMgr()
{
    eventAgent.Subscribe(EventID::PlayerLevelChange, [this] { CheckConfig(false); });
    eventAgent.Subscribe(StateEvent::Begin, AppStateType::GameIn, [this] { CheckConfig(true); });
    HOTFIX_CTOR();
}

void MoudleOpenMgr::Release()
{
    HOTFIX(Release);
    eventAgent.Release();
    moduleOpens.Clear();
}

void MoudleOpenMgr::CheckConfig(bool isforce)
{
    HOTFIX(CheckConfig, isforce);
    std::vector<Ptr<const ConditionSettingLO>> news;
    // Check() comes first so that it runs for each row even when isforce is set.
    for (auto& [id, row] : ConditionSettingLO::GetAll())
        if (row->Check() || isforce)
            news.push_back(row);
    moduleOpens.ForEach([](ModuleOpen& control) { control.Set(control.isCanOpen()); });
    for (auto row : news)
        eventAgent.fireEvent(row->id, row);
}

void MoudleOpenMgr::AddTypes(const std::vector<Ref<ModuleOpen>>& controls)
{
    HOTFIX(AddTypes, controls);
    for (auto& control : controls)
        moduleOpens.Add(control.get());
    // Walks a copy, as showing or hiding an object may lead back to the caller's list.
    for (auto& control : std::vector(controls))
        if (control)
            control->Set(control->isCanOpen());
}

void MoudleOpenMgr::Removes(std::vector<Ref<ModuleOpen>>& controls)
{
    HOTFIX(Removes, controls);
    for (auto& control : controls)
        moduleOpens.Remove(control.get());
    controls.clear();
}

} // namespace TQ
