/*
 * Describes a rectangle of a texture by pixels, pivot and border, and turns it into texture
 * coordinates.
 */
#include "engine/draw/sprite.h"

Sprite::Sprite(Texture& texture) : Sprite(texture, {0, 0, texture.size().x, texture.size().y}) {}

// The sprite first refers to the texture, then takes ownership; moving the pointer leaves the
// texture's address as it was.
Sprite::Sprite(std::unique_ptr<Texture> own) : Sprite(*own)
{
    own_ = std::move(own);
}

Sprite::Sprite(Texture& texture, const Rect& pixels, Vector2 pivot, const Vector4& border)
    : texture_(&texture), rect_(pixels), pivot_(pivot), border_(border)
{
}

// On a texture 256 wide, a part at x 64 with width 32 gives 0.25 and 0.125.
Rect Sprite::uv() const
{
    if (!texture_ || texture_->width() == 0 || texture_->height() == 0)
        return {};
    Vector2 all = texture_->size();
    return {rect_.x / all.x, rect_.y / all.y, rect_.width / all.x, rect_.height / all.y};
}

Sprite& Sprite::white()
{
    static Sprite sprite(Texture::white());
    return sprite;
}

Sprite& Sprite::transparent()
{
    static Texture texture(8, 8);
    static Sprite sprite(texture);
    return sprite;
}

DESCRIBE(Sprite);
DESCRIBE(Ref<Sprite>);
