#pragma once
#include "engine/ui/event_kinds.h"

namespace TQ::UI {

/// Shows the player a text of the tables.
class OpenHelpPanel : public Component, public PointerClickHandler {
public:
    int32_t configid = 0; // of a DescribeConfigLO
    void onPointerClick(PointerEvent& event) override;

    REFLECT_DERIVED(OpenHelpPanel, Component, configid)
};

} // namespace TQ::UI
