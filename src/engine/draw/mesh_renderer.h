#pragma once
#include "engine/draw/renderer.h"

/// Shows a mesh in the scene.
class MeshRenderer : public Renderer {
public:
    Ref<Mesh> shape;

protected:
    Ptr<Mesh> mesh() override { return shape.get(); }

public:
    REFLECT_DERIVED(MeshRenderer, Renderer, shape)
};
