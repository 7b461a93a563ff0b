#pragma once
#include "app/markers/markers.h"
#include "config/records/content/condition.h"
#include "engine/scene/object.h"
#include "foundation/events/game_events.h"

namespace TQ {

/// Shows its object only while a feature is open to the player.
class ModuleOpen : public Component {
public:
    bool currentIsOpen() const { return CurrentIsOpen == 1; }
    /// Null without a condition.
    Ptr<const Config::ConditionSettingLO> config() const;
    /// What the feature's condition said at the last check.
    bool isCanOpen() const;
    void Set(bool isOpen);
    virtual void UpdateByData();
    void onDisabled() override;

    std::string configid;      // of a ConditionSettingLO
    int8_t CurrentIsOpen = -1; // not set since it was enabled

    REFLECT_DERIVED(ModuleOpen, Component, configid, currentIsOpen, isCanOpen, Set)
};

/// Stays in sight while its feature is closed: grey, with a lock.
class ModuleOpenWithLock final : public ModuleOpen {
public:
    void UpdateByData() override;

    Ref<Component> grayObj; // greys the object while it is enabled
    Ref<SceneObject> lockImg;
    Ref<SceneObject> funcObj; // only shown while open

    REFLECT_DERIVED(ModuleOpenWithLock, ModuleOpen, grayObj, lockImg, funcObj)
};

/// Checks which features the player's level opens, and tells the controls and the listeners.
class MoudleOpenMgr : public Referable {
public:
    MoudleOpenMgr();
    void Release();

    /// Announces the conditions that have changed; with `isforce` all of them.
    void CheckConfig(bool isforce);
    void AddTypes(const std::vector<Ref<ModuleOpen>>& controls);
    /// Empties the list.
    void Removes(std::vector<Ref<ModuleOpen>>& controls);

private:
    Markers<ModuleOpen> moduleOpens;
    EventAgent eventAgent;

    REFLECT(MoudleOpenMgr, CheckConfig)
};

} // namespace TQ
