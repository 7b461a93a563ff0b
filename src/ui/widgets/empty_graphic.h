#pragma once
#include "engine/ui/graphic.h"

/// Takes touches without being seen.
class EmptyGraphic : public Graphic {
public:
    void markVerticesDirty() override {}
    void markMaterialDirty() override {}

    REFLECT_DERIVED(EmptyGraphic, Graphic)
};
