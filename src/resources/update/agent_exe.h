#pragma once
#include "engine/scene/component.h"
#include "resources/update/check_update_by_pc.h"

namespace Tovu {

/// Starts the game on a desktop: updates the client's folder, starts "Client.exe" and quits.
class AgentExe : public Component {
public:
    void onCreated() override;
    void onStart() override;
    void onUpdate() override;
    void onLateUpdate() override;

    void OnUpdateEnd(CheckUpdateByPC::Type type);

    REFLECT_DERIVED(AgentExe, Component)
};

} // namespace Tovu
