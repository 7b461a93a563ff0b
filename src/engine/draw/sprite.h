#pragma once
#include "engine/draw/texture.h"

/// A part of a texture that is shown as one picture.
class Sprite : public Asset {
public:
    static constexpr float pixelsPerUnit = 100;

    Sprite() = default;
    /// The whole texture.
    explicit Sprite(Texture& texture);
    explicit Sprite(std::unique_ptr<Texture> own);
    /// `pixels`: its place on the texture, y up. `pivot`: from 0 to 1 on its sides. `border`: how
    /// many pixels of the left, lower, right and upper edge keep their size when it is sliced.
    Sprite(Texture& texture, const Rect& pixels, Vector2 pivot = {0.5f, 0.5f},
           const Vector4& border = {});

    Ptr<Texture> texture() const { return texture_.get(); }
    const Rect& rect() const { return rect_; }
    Vector2 size() const { return rect_.size(); }
    Vector2 pivot() const { return pivot_; }
    const Vector4& border() const { return border_; }
    /// Texture coordinates, from 0 to 1.
    Rect uv() const;

    /// Opaque white, for plain rectangles.
    static Sprite& white();
    /// 8 x 8 transparent pixels, for what waits for its picture.
    static Sprite& transparent();

private:
    std::unique_ptr<Texture> own_; // of a sprite from a picture file
    Ref<Texture> texture_;
    Rect rect_;
    Vector2 pivot_{0.5f, 0.5f};
    Vector4 border_;

public:
    REFLECT_DERIVED(Sprite, Asset, texture, rect_, pivot_, border_)
};

DESCRIBED_ONCE(Sprite);
DESCRIBED_ONCE(Ref<Sprite>);
