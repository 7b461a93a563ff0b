#pragma once
#include "engine/draw/material.h"
#include "engine/draw/mesh.h"
#include "engine/scene/component.h"

class Canvas;

/// Shows a mesh on the canvas around it. Graphics have one beside them; draw it by hand where
/// there is no graphic.
class CanvasRenderer : public Component {
public:
    /// Copies it.
    void setMesh(const MeshBuilder& mesh);
    void clear();
    const MeshBuilder& mesh() const { return mesh_; }

    // These need no new mesh:
    Ptr<Material> material() const { return material_.get(); }
    void setMaterial(Material* material);
    Ptr<Texture> texture() const { return texture_.get(); }
    /// Instead of the material's main texture.
    void setTexture(Texture* texture);
    float alpha() const { return alpha_; }
    void setAlpha(float alpha);

    /// Moved to whole pixels, as glyphs need it to stay sharp.
    bool snapsToPixels = false;

    /// The place in the drawing order of its canvas; -1 before it was drawn.
    int32_t depth() const { return depth_; }
    /// Outside of its clip or of the camera's view.
    bool isCulled() const { return culled_; }

    /// It, or the graphic beside it, was switched.
    void markOrder();
    void onEnabled() override { markOrder(); }
    void onDisabled() override;

private:
    friend class Canvas;
    void changed();

    MeshBuilder mesh_;
    Rect bounds_; // of the mesh
    Ref<Material> material_;
    Ref<Texture> texture_;
    bool textured_ = false; // shows nothing once its texture is gone
    float alpha_ = 1;
    int32_t depth_ = -1;
    bool culled_ = false;
    Ref<Canvas> canvas_; // that draws it

public:
    REFLECT_DERIVED(CanvasRenderer, Component)
};
