/*
 * Keeps what is drawn for one object and tells its canvas when that changes.
 */
#include "engine/ui/canvas_renderer.h"

#include "engine/ui/canvas.h"

void CanvasRenderer::changed()
{
    // Before collect() has set canvas_ there is nothing to mark; prepare() marks the content
    // itself after collecting.
    if (canvas_)
        canvas_->markContent();
}

void CanvasRenderer::setMesh(const MeshBuilder& mesh)
{
    mesh_ = mesh;
    bounds_ = mesh_.area();
    changed();
}

void CanvasRenderer::clear()
{
    if (mesh_.empty())
        return;
    mesh_.clear();
    changed();
}

void CanvasRenderer::setMaterial(Material* material)
{
    if (material_ == material)
        return;
    material_ = material;
    changed();
}

void CanvasRenderer::setTexture(Texture* texture)
{
    // textured_ is compared too: once the texture is gone texture_ reads as null, and setting null
    // must still make the renderer show again.
    if (texture_ == texture && textured_ == (texture != nullptr))
        return;
    texture_ = texture;
    textured_ = texture != nullptr;
    changed();
}

void CanvasRenderer::setAlpha(float alpha)
{
    if (std::exchange(alpha_, alpha) != alpha)
        changed();
}

void CanvasRenderer::markOrder()
{
    Canvas::markOrder(object(), canvas_);
}

void CanvasRenderer::onDisabled()
{
    depth_ = -1;
    markOrder();
}
