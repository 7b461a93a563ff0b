#pragma once
#include "engine/draw/gui.h"
#include "engine/scene/component.h"
#include "foundation/log/log.h"

namespace TQ {

/// Draws by a function in each pass of the immediate-mode GUI.
class GUIHOOK : public Component, public gui::User {
public:
    void onGui() override
    {
        if (ondraw)
            Log::Guard(std::function(ondraw)); // it may destroy this
    }

    std::function<void()> ondraw;

    REFLECT_DERIVED(GUIHOOK, Component)
};

} // namespace TQ
