/*
 * Holds a texture's pixels in memory, counts the bytes of all textures together and notes which
 * rows the graphics card still needs. Each change of pixels updates `changed`, and each new block
 * of them reports its bytes to `share_`, which adjusts the common total. Only `load` tests that
 * total against the limit.
 */
#include "engine/draw/texture.h"

namespace {

constexpr int64_t mostBytes = 1 << 30;
std::atomic<int64_t> bytesInUse;

} // namespace

void Texture::Share::set(size_t size)
{
    bytesInUse += int64_t(size) - bytes;
    bytes = int64_t(size);
}

Texture::Texture(Pixels pixels)
{
    setPixels(std::move(pixels));
}

// `data_` is sized from `width_`, `height_` and `format_`, so these must stay declared before it.
Texture::Texture(int32_t width, int32_t height, Format format)
    : width_(std::clamp(width, 0, maxPictureSide)), height_(std::clamp(height, 0, maxPictureSide)),
      format_(format), data_(size_t(width_) * height_ * bytesPerPixel())
{
    changed = {0, height_};
    share_.set(data_.size());
}

void Texture::load(ByteView file)
{
    Pixels pixels = decodePicture(file);
    // This texture's old pixels don't count, as they are replaced. A picture of 8192 x 8192 takes
    // 2^28 bytes, so four fill the limit exactly and a fifth is refused. Throwing before
    // `setPixels` keeps the old picture.
    if (bytesInUse - share_.bytes + int64_t(pixels.data.size()) > mostBytes)
        throw BadPicture("all pictures together are too large");
    setPixels(std::move(pixels));
}

void Texture::setPixels(Pixels pixels)
{
    width_ = pixels.width;
    height_ = pixels.height;
    format_ = Format::Color;
    data_ = std::move(pixels.data);
    share_.set(data_.size());
    changed = {0, height_};
}

void Texture::setPart(int32_t x, int32_t y, int32_t width, int32_t height, ByteView rows)
{
    assert(x >= 0 && y >= 0 && x + width <= width_ && y + height <= height_);
    size_t length = size_t(width) * bytesPerPixel();
    assert(rows.size() >= length * height);
    if (rows.empty())
        return;
    for (int32_t row = 0; row < height; ++row)
        std::memcpy(&data_[(size_t(y + row) * width_ + x) * bytesPerPixel()], &rows[row * length],
                    length);
    // An empty range is replaced, not widened, or its old bounds would count as changed. Ranges 2
    // to 5 and 10 to 12 join to 2 to 12, with the rows between sent again.
    if (changed.first == changed.end)
        changed = {y, y + height};
    else
        changed = {std::min(changed.first, y), std::max(changed.end, y + height)};
}

void Texture::resize(int32_t width, int32_t height)
{
    Texture larger(width, height, format_);
    int32_t rows = std::min(height_, larger.height_);
    size_t length = size_t(std::min(width_, larger.width_)) * bytesPerPixel();
    // With a length of 0 a buffer may be empty, and there would be no element to index.
    for (int32_t row = 0; row < rows && length; ++row)
        std::memcpy(&larger.data_[size_t(row) * larger.width_ * bytesPerPixel()],
                    &data_[size_t(row) * width_ * bytesPerPixel()], length);
    width_ = larger.width_;
    height_ = larger.height_;
    data_ = std::move(larger.data_);
    share_.set(data_.size());
    changed = {0, height_};
}

Pixels Texture::pixels() const
{
    Pixels out(width_, height_);
    if (format_ == Format::Color) {
        out.data = data_;
        return out;
    }
    // One byte a pixel becomes white with that byte as its alpha.
    for (size_t i = 0; i < data_.size(); ++i) {
        std::memset(&out.data[i * 4], 255, 3);
        out.data[i * 4 + 3] = data_[i];
    }
    return out;
}

Texture& Texture::white()
{
    static Texture texture(Pixels(1, 1, {255, 255, 255}));
    return texture;
}

DESCRIBE(Texture);
