#pragma once
#include "engine/draw/gpu_copy.h"
#include "engine/draw/pixels.h"
#include "engine/scene/asset.h"

enum class TextureFilter : uint8_t { Linear, Point };
enum class TextureWrap : uint8_t { Clamp, Repeat };

/// A picture that graphics show. Its pixels stay readable; what changes is sent to the graphics
/// card when it is drawn next.
class Texture : public Asset {
public:
    enum class Format : uint8_t {
        Color, // four bytes a pixel
        Alpha  // one byte a pixel, drawn white: glyphs
    };

    Texture() = default;
    explicit Texture(Pixels pixels);
    /// Transparent.
    Texture(int32_t width, int32_t height, Format format = Format::Color);

    /// Takes the picture of a PNG or JPEG file. Throws BadPicture and keeps the old one, also where
    /// all textures together would become too large.
    void load(ByteView file);
    void setPixels(Pixels pixels);
    /// Replaces a part; `rows` holds its pixels in the texture's format, the lowest row first.
    void setPart(int32_t x, int32_t y, int32_t width, int32_t height, ByteView rows);
    /// Pixels keep their place; new ones are transparent.
    void resize(int32_t width, int32_t height);

    int32_t width() const { return width_; }
    int32_t height() const { return height_; }
    Vector2 size() const { return {float(width_), float(height_)}; }
    Format format() const { return format_; }
    int32_t bytesPerPixel() const { return format_ == Format::Color ? 4 : 1; }
    ByteView data() const { return data_; }
    Pixels pixels() const;

    /// Colours are already multiplied with their alpha.
    virtual bool isPremultiplied() const { return false; }

    /// One opaque white pixel.
    static Texture& white();

    TextureFilter filter = TextureFilter::Linear;
    TextureWrap wrap = TextureWrap::Clamp;

    /// Which rows the back end has not seen yet; it empties the range.
    struct Rows {
        int32_t first = 0, end = 0;
    };
    mutable Rows changed;
    GpuCopy gpu;

protected:
    int32_t width_ = 0, height_ = 0;

private:
    /// What this one has of all pixels in memory.
    struct Share {
        int64_t bytes = 0;
        void set(size_t size);
        ~Share() { set(0); }
    };

    Format format_ = Format::Color;
    Bytes data_;
    Share share_;

public:
    REFLECT_DERIVED(Texture, Asset, filter, wrap, width, height)
};

DESCRIBED_ONCE(Texture);
