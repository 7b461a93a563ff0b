#pragma once
#include "engine/scene/object.h"
#include "engine/ui/canvas_renderer.h"
#include "ui/richtext/draw_effects.h"

namespace QEL {

enum class DrawType : int32_t { Default, Alpha, Offset, Outline, OffsetAndAlpha, Cartoon };

namespace Tools {

/// The object fills its parent, moved by `offset`.
void UpdateRect(SceneObject& child, Vector2 offset);

} // namespace Tools

/// Shows a part of a rich text: what shares one texture and moves in the same way. It stands on an
/// object of its own below the text.
class DrawObject : public Component {
public:
    virtual DrawType type() const { return DrawType::Default; }
    CanvasRenderer& renderer() const { return object().getOrAdd<CanvasRenderer>(); }

    virtual void UpdateSelf(float) {}
    void FillMesh(const MeshBuilder& mesh) { renderer().setMesh(mesh); }
    virtual void UpdateMaterial(Ptr<Material> mat);
    /// Makes it ready for another text.
    virtual void Release();
    void DestroySelf() { object().destroy(); }
    void OnInit();

    int64_t key = 0; // what it is known by to its text
    Ref<Texture> texture;

    void onEnabled() override;
    void onStart() override { onEnabled(); }
    void onParentChanged() override;
    void onDisabled() override;

    REFLECT_DERIVED(DrawObject, Component)
};

/// Shows a mesh that somebody else makes, in the whole rectangle of its parent.
class RenderObject : public Component {
public:
    CanvasRenderer& renderer() const { return object().getOrAdd<CanvasRenderer>(); }
    void FillMesh(const MeshBuilder& mesh);
    void UpdateMaterial(Ptr<Material> mat, Ptr<Texture> texture);

    void onStart() override { Tools::UpdateRect(object(), {}); }
    void onParentChanged() override;
    void onDisabled() override { renderer().clear(); }

    REFLECT_DERIVED(RenderObject, Component)
};

/// One with up to two effects that run in every frame.
class EffectDrawObjec : public DrawObject {
public:
    bool GetOpen(int32_t index) const { return m_Effects[index] != nullptr; }
    template <class Effect>
    void SetOpen(int32_t index, bool value)
    {
        if (GetOpen(index) != value)
            m_Effects[index] = value ? std::make_unique<Effect>() : nullptr;
    }
    void UpdateSelf(float deltaTime) override;

protected:
    std::array<std::unique_ptr<IEffect>, 2> m_Effects;

    REFLECT_DERIVED(EffectDrawObjec, DrawObject)
};

/// Blinks.
class AlphaDraw : public EffectDrawObjec {
public:
    AlphaDraw() { SetOpen<AlphaEffect>(0, true); }
    DrawType type() const override { return DrawType::Alpha; }
    void Release() override;

    REFLECT_DERIVED(AlphaDraw, EffectDrawObjec)
};

/// Moves to and fro.
class OffsetDraw : public EffectDrawObjec {
public:
    OffsetDraw() { SetOpen<OffsetEffect>(0, true); }
    DrawType type() const override { return DrawType::Offset; }
    /// The way's two ends.
    void Set(float xMin, float yMin, float xMax, float yMax);
    void Set(const Rect& rect) { Set(rect.x, rect.y, rect.max().x, rect.max().y); }

    REFLECT_DERIVED(OffsetDraw, EffectDrawObjec)
};

/// Does both.
class AlphaOffsetDraw : public OffsetDraw {
public:
    AlphaOffsetDraw() { SetOpen<AlphaEffect>(1, true); }
    DrawType type() const override { return DrawType::OffsetAndAlpha; }

    REFLECT_DERIVED(AlphaOffsetDraw, OffsetDraw)
};

} // namespace QEL
