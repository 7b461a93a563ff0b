#pragma once
#include "engine/files/files.h"
#include "resources/frame_driver.h"
#include "resources/update/check_update_by_pc.h"

namespace Tovu {

/// Starts the game on a desktop: updates the client's folder, starts "Client.exe" and quits.
class AgentExe : public FrameDriver {
public:
    void onCreated() override;
    void onStart() override;

    void OnUpdateEnd(CheckUpdateByPC::Type type);

private:
    void update();

    File turn; // in the client's folder

public:
    REFLECT_DERIVED(AgentExe, FrameDriver)
};

} // namespace Tovu
