#pragma once
#include "engine/ui/text.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

/// The first screen after the start. So far it lists the servers.
class LoginPanel : public UIPanelBase {
public:
    /// There is nothing behind it.
    bool OnEscapeKey() override { return false; }

    Ref<Text> version, servers;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(LoginPanel, UIPanelBase, version, servers)
};

} // namespace TQ::UI
