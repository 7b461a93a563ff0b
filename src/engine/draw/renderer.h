#pragma once
#include "engine/draw/draw_list.h"
#include "engine/scene/component.h"

class Canvas;

/// The base of what shows itself in the scene without a canvas.
class Renderer : public Component, public Drawable {
public:
    int32_t sortingOrder = 0;

    /// Around what it shows, in the world.
    Bounds bounds();

    using Materials = std::vector<Ref<Material>>;
    /// Several materials draw the mesh once each, one over the other. Shared ones are used as they
    /// are, until `materials` makes copies for this renderer alone at its first call.
    const Materials& sharedMaterials() const { return shared_; }
    void setSharedMaterials(Materials materials);
    const Materials& materials();
    void setMaterials(Materials materials);
    Ptr<Material> material(); // the first of `materials`
    /// For a while, over the others; its owner takes it away again.
    void addMaterial(Material& material);
    void removeMaterial(const Material& material);

    void draw(DrawPass& pass) override;
    void onParentChanged() override { canvas_.reset(); }

protected:
    /// In the object's own space. Null or an empty one shows nothing.
    virtual Ptr<Mesh> mesh() = 0;
    virtual Bounds localBounds() { return mesh() ? mesh()->bounds() : Bounds(); }
    virtual Matrix4 place() const;
    virtual Ptr<Texture> texture() const { return nullptr; } // instead of the material's
    virtual Color color() const { return {}; }
    virtual Ptr<Material> defaultMaterial() const { return nullptr; }

private:
    bool isSeenBy(const Camera& camera);

    std::optional<Ref<Canvas>> canvas_; // around it, once somebody has looked
    Materials shared_;
    std::optional<Materials> used_; // instead of the shared ones
    std::vector<std::unique_ptr<Material>> copies_;

public:
    REFLECT_DERIVED(Renderer, Component, sortingOrder, shared_)
};

DESCRIBED_ONCE(Renderer);
