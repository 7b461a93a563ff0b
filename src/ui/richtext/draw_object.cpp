/*
 * Keeps the scene objects that show the parts of a rich text fitted to their parents, and passes
 * meshes, materials and textures on to their canvas renderers. Enabling an object or giving it a
 * new parent places it again, and disabling it clears what it shows. The variants with effects own
 * these in two slots, which their constructors fill and `UpdateSelf` runs in order.
 */
#include "ui/richtext/draw_object.h"

#include "engine/reflection/hotfix.h"

namespace QEL {

void Tools::UpdateRect(SceneObject& child, Vector2 offset)
{
    // Without a parent, or with one that has no rectangle, the child stays as it is.
    auto around = child.parent() ? child.parent()->rect() : nullptr;
    if (!around)
        return;
    child.addRect().place({0, 0}, {1, 1}, around->pivot(), offset, {0, 0});
    child.setLocalScale({1, 1, 1});
    child.setLocalRotation({});
}

void DrawObject::OnInit()
{
    HOTFIX(OnInit);
    setEnabled(true);
    Tools::UpdateRect(object(), {});
}

void DrawObject::UpdateMaterial(Ptr<Material> mat)
{
    HOTFIX(UpdateMaterial, mat);
    renderer().setMaterial(mat);
    // Takes the object's own `texture`, so that has to be assigned before this call.
    renderer().setTexture(texture.get());
}

void DrawObject::Release()
{
    HOTFIX(Release);
    texture = nullptr;
    key = 0;
    renderer().clear();
    renderer().setAlpha(1); // as a blinking one left it
}

void DrawObject::onEnabled()
{
    Tools::UpdateRect(object(), {});
}

void DrawObject::onParentChanged()
{
    // An inactive object can wait, since `onEnabled` places it later.
    if (isActiveAndEnabled())
        Tools::UpdateRect(object(), {});
}

void DrawObject::onDisabled()
{
    // Uses `get` and not `renderer()`, which would add a renderer just to clear it.
    if (auto shown = get<CanvasRenderer>())
        shown->clear();
}

void RenderObject::FillMesh(const MeshBuilder& mesh)
{
    HOTFIX(FillMesh, mesh);
    renderer().setMesh(mesh);
}

void RenderObject::UpdateMaterial(Ptr<Material> mat, Ptr<Texture> texture)
{
    HOTFIX(UpdateMaterial, mat, texture);
    renderer().setMaterial(mat);
    renderer().setTexture(texture);
}

void RenderObject::onParentChanged()
{
    if (!isActiveAndEnabled())
        Tools::UpdateRect(object(), {});
}

void EffectDrawObjec::UpdateSelf(float deltaTime)
{
    HOTFIX(UpdateSelf, deltaTime);
    for (auto& effect : m_Effects)
        if (effect)
            effect->UpdateEffect(*this, deltaTime);
}

void AlphaDraw::Release()
{
    HOTFIX(Release);
    DrawObject::Release();
    // The base sets the renderer's opacity to 1 and this sets the effect's own to 1; with only one
    // of them the next fade would start from a different value than the one shown.
    m_Effects[0]->Release();
}

void OffsetDraw::Set(float xMin, float yMin, float xMax, float yMax)
{
    HOTFIX(Set, xMin, yMin, xMax, yMax);
    // The cast relies on the constructor having put an `OffsetEffect` into slot 0; another type
    // there would make it undefined. The new ends count from the next update on.
    auto& effect = static_cast<OffsetEffect&>(*m_Effects[0]);
    effect.xMin = xMin;
    effect.yMin = yMin;
    effect.xMax = xMax;
    effect.yMax = yMax;
}

} // namespace QEL
