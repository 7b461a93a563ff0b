#pragma once
#include "engine/draw/renderer.h"
#include "engine/draw/sprite.h"

/// Shows a sprite in the scene, 100 of its pixels a unit.
class SpriteRenderer : public Renderer {
public:
    Ptr<Sprite> sprite() const { return sprite_.get(); }
    void setSprite(Sprite* sprite);
    Color color() const override { return color_; }
    void setColor(const Color& color) { color_ = color; }
    void setFlip(bool x, bool y);

    void onFieldChanged(std::string_view) override { shown_ = nullptr; }

protected:
    Ptr<Mesh> mesh() override;
    Ptr<Texture> texture() const override { return sprite_ ? sprite_->texture() : nullptr; }
    Ptr<Material> defaultMaterial() const override { return &Material::sprite(); }

private:
    Ref<Sprite> sprite_;
    Color color_;
    bool flipX_ = false, flipY_ = false;
    Mesh mesh_;
    Ref<Sprite> shown_; // the one that the mesh was made for

public:
    REFLECT_DERIVED(SpriteRenderer, Renderer, sprite_, color_, flipX_, flipY_)
};

DESCRIBED_ONCE(SpriteRenderer);
