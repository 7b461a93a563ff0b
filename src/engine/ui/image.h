#pragma once
#include "engine/draw/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

/// Shows a sprite; without one it shows nothing.
class Image : public Graphic, public LayoutSource {
public:
    enum class Type : int32_t {
        Simple,
        Sliced, // the sprite's border keeps its size
        Filled  // only a part of it
    };
    enum class Fill : int32_t { Horizontal, Vertical, Radial };

    Ptr<Sprite> sprite() const { return sprite_.get(); }
    virtual void setSprite(Sprite* sprite);
    /// A unit of the rectangle for each pixel of the sprite.
    void setNativeSize();
    /// What keeps its size when it is sliced, in pixels of the sprite: left, lower, right, upper.
    const Vector4& border() const;
    float fillAmount() const { return fillAmount_; }
    void setFillAmount(float amount); // 0 to 1

    Ptr<Texture> texture() const override { return sprite_ ? sprite_->texture() : nullptr; }
    void buildMesh(MeshBuilder& mesh) override;
    LayoutSize layoutSize(int axis) override;

private:
    void buildSliced(MeshBuilder& mesh) const;
    void buildFilled(MeshBuilder& mesh) const;
    void buildRadial(MeshBuilder& mesh) const;

    Ref<Sprite> sprite_;
    Type type_ = Type::Simple;
    Fill fill_ = Fill::Horizontal;
    bool fillReversed_ = false; // from the right, from the top, counter-clockwise
    float fillAmount_ = 1;
    Vector4 border_; // zero: as the sprite says

public:
    REFLECT_DERIVED(Image, Graphic, sprite_, type_, fill_, fillReversed_, fillAmount_, border_)
};

/// Shows any texture, render textures included.
class RawImage : public Graphic {
public:
    Ptr<Texture> texture() const override { return texture_.get(); }
    void setTexture(Texture* texture);
    void setNativeSize();

    void buildMesh(MeshBuilder& mesh) override;

private:
    Ref<Texture> texture_;
    Rect uv_{0, 0, 1, 1};

public:
    REFLECT_DERIVED(RawImage, Graphic, texture_, uv_)
};

DESCRIBED_ONCE(Image);
DESCRIBED_ONCE(Ref<Image>);
DESCRIBED_ONCE(RawImage);
