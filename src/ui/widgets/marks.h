#pragma once
#include "engine/ui/canvas.h"

namespace UI {

/// Marks the scaler of a screen.
class ScreenScaler : public CanvasScaler {
    REFLECT_DERIVED(ScreenScaler, CanvasScaler)
};

} // namespace UI

/// Marks the icon of a piece of armour.
class ArmorIcon : public Component {
    REFLECT_DERIVED(ArmorIcon, Component)
};
