#pragma once
#include "engine/ui/graphic.h"

/// Colours the graphic beside it from top to bottom.
class Gradient : public MeshEffect {
public:
    Color32 gradientTop{255, 255, 255}, gradientBottom{0, 0, 0};

    Ptr<Graphic> target() const { return get<Graphic>(); }
    void modifyMesh(MeshBuilder& mesh) override;

    REFLECT_DERIVED(Gradient, MeshEffect, gradientTop, gradientBottom)
};
