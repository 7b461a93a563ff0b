/*
 * Builds one quad for a sprite and keeps it until another sprite is set or `shown_` is cleared,
 * which a flip or a changed field does.
 */
#include "engine/draw/sprite_renderer.h"

void SpriteRenderer::setSprite(Sprite* sprite)
{
    sprite_ = sprite;
}

void SpriteRenderer::setFlip(bool x, bool y)
{
    flipX_ = x;
    flipY_ = y;
    shown_ = nullptr;
}

Ptr<Mesh> SpriteRenderer::mesh()
{
    if (!sprite_ || !sprite_->texture())
        return nullptr;
    if (shown_ == sprite_)
        return &mesh_;
    shown_ = sprite_;
    Vector2 size = sprite_->size() / Sprite::pixelsPerUnit;
    Rect uv = sprite_->uv();
    // A negative width runs the picture backwards: x 0.25 with width 0.5 becomes 0.75 with -0.5.
    // The pivot is mirrored below as well, so the picture turns over around the object's position.
    if (flipX_)
        uv.x += uv.width, uv.width = -uv.width;
    if (flipY_)
        uv.y += uv.height, uv.height = -uv.height;
    Vector2 pivot{flipX_ ? 1 - sprite_->pivot().x : sprite_->pivot().x,
                  flipY_ ? 1 - sprite_->pivot().y : sprite_->pivot().y};
    MeshBuilder builder;
    builder.addQuad({-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}, {}, uv);
    mesh_.set(std::move(builder));
    return &mesh_;
}

DESCRIBE(SpriteRenderer);
