#pragma once
#include "engine/scene/object.h"
#include "engine/ui/canvas_renderer.h"
#include "engine/ui/rebuild.h"

class Camera;

/// A component that changes the material which the graphic beside it is drawn with. Code may call
/// it directly.
class MaterialModifier {
public:
    virtual Ptr<Material> modifiedMaterial(Material* base) = 0;

protected:
    ~MaterialModifier() = default;
};

/// Something that a canvas shows. Derive from it and write `buildMesh`.
///
/// Whatever changes marks what it touches; the steps run once in that frame. Every mark and every
/// step is virtual, and code may call them itself.
class Graphic : public Component, public CanvasElement {
public:
    const Color& color() const { return color_; }
    virtual void setColor(const Color& color);
    /// None while it is drawn with the default one.
    Ptr<Material> material() const { return material_.get(); }
    virtual void setMaterial(Material* material);
    virtual Material& defaultMaterial() const { return Material::ui(); }
    /// What all modifiers make of it.
    Ptr<Material> renderedMaterial();
    /// Instead of the material's main texture.
    virtual Ptr<Texture> texture() const { return nullptr; }

    bool isHitTarget() const { return hitTarget_; }
    void setHitTarget(bool target) { hitTarget_ = target; }
    /// Asked for a point that lies inside the rectangle and its masks.
    virtual bool isHit(Vector2, Camera*) { return isActiveAndEnabled(); }

    /// The place in the drawing order; -1 before it was drawn.
    int32_t drawDepth() const;
    bool isCulled() const { return renderer_ && renderer_->isCulled(); }
    CanvasRenderer& renderer() const;
    /// The nearest one around it.
    Ptr<Canvas> canvas() const;
    RectTransform& rect() const { return *object().rect(); }
    /// Pixels for each unit of its rectangle.
    float pixelsPerUnit() const;

    virtual void markAllDirty();
    virtual void markLayoutDirty();
    virtual void markVerticesDirty();
    virtual void markMaterialDirty();

    void rebuild(RebuildPhase phase) override;
    virtual void updateGeometry(); // hands the mesh to the renderer
    virtual void updateMaterial();
    virtual void buildMesh(MeshBuilder&) {} // gets an empty one

    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onRectChanged() override;
    void onParentChanged() override { markAllDirty(); }
    void onFieldChanged(std::string_view name) override;

protected:
    /// Asks for a rebuild in this frame.
    void queue();
    /// A new mesh is due, and asked for.
    bool isMeshDue() const { return verticesDirty_; }

private:
    bool verticesDirty_ = true, materialDirty_ = true;
    friend class Canvas;
    Color color_;
    Ref<Material> material_;
    bool hitTarget_ = true;
    mutable Ref<CanvasRenderer> renderer_;

public:
    REFLECT_DERIVED(Graphic, Component, color_, material_, hitTarget_)
};

/// Changes the meshes of the graphic beside it.
class MeshEffect : public Component {
public:
    virtual void modifyMesh(MeshBuilder& mesh) = 0;

    void onEnabled() override { mark(); }
    void onDisabled() override { mark(); }
    void onFieldChanged(std::string_view) override { mark(); }

protected:
    void mark();

    REFLECT_DERIVED(MeshEffect, Component)
};

/// Draws the graphic again below itself, moved and in one colour.
class Shadow : public MeshEffect {
public:
    Color effectColor{0, 0, 0, 0.5f};
    Vector2 effectDistance{1, -1};

    void modifyMesh(MeshBuilder& mesh) override { addBelow(mesh, {effectDistance}); }

protected:
    void addBelow(MeshBuilder& mesh, std::initializer_list<Vector2> places) const;

public:
    REFLECT_DERIVED(Shadow, MeshEffect, effectColor, effectDistance)
};

/// Draws it at the four corners around itself.
class Outline : public Shadow {
public:
    void modifyMesh(MeshBuilder& mesh) override;
    REFLECT_DERIVED(Outline, Shadow)
};

DESCRIBED_ONCE(Graphic);
