#pragma once
#include "engine/scene/component.h"

namespace Tovu {

/// Drives the frame timer until there is an application, which does it from its first frame on.
class FrameDriver : public Component {
public:
    void onUpdate() override;
    void onLateUpdate() override;

    REFLECT_DERIVED(FrameDriver, Component)
};

} // namespace Tovu
