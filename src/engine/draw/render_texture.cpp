/*
 * Besides clamping a texture's sides to the range from 1 to `maxPictureSide`, keeps a pool of
 * textures lent for a short while. `temporary` looks for a free one with the same size, depth bits
 * and samples, and makes a new one otherwise. `release` marks a texture free and moves it to the
 * end, which keeps the free ones in the order of their release.
 */
#include "engine/draw/render_texture.h"

RenderTexture::RenderTexture(int32_t width, int32_t height, int32_t depthBits, int32_t samples)
    : depthBits_(depthBits), samples_(samples)
{
    width_ = std::clamp(width, 1, maxPictureSide);
    height_ = std::clamp(height, 1, maxPictureSide);
}

namespace {

// The pointer keeps a texture's address the same while the vector grows or is reordered, so lent
// references hold.
struct Pooled {
    std::unique_ptr<RenderTexture> texture;
    bool free = false;
};

} // namespace

/// Free ones beyond this number go, the oldest first.
static constexpr size_t mostFree = 8;

static std::vector<Pooled>& pool()
{
    static std::vector<Pooled> all;
    return all;
}

RenderTexture& RenderTexture::temporary(int32_t width, int32_t height, int32_t depthBits,
                                        int32_t samples)
{
    auto fits = [&](const Pooled& one) {
        return one.free && one.texture->width() == width && one.texture->height() == height &&
               one.texture->depthBits() == depthBits && one.texture->samples() == samples;
    };
    auto found = std::ranges::find_if(pool(), fits);
    if (found != pool().end()) {
        found->free = false;
        return *found->texture;
    }
    pool().push_back({std::make_unique<RenderTexture>(width, height, depthBits, samples)});
    return *pool().back().texture;
}

void RenderTexture::release(RenderTexture* texture)
{
    auto found = std::ranges::find(pool(), texture, [](auto& one) { return one.texture.get(); });
    if (!texture || found == pool().end())
        return;
    found->free = true;
    std::rotate(found, found + 1, pool().end());
    // A ninth free one makes the count 9, and the first free one, released longest ago, is
    // destroyed.
    if (std::ranges::count(pool(), true, &Pooled::free) > ptrdiff_t(mostFree))
        pool().erase(std::ranges::find(pool(), true, &Pooled::free));
}

DESCRIBE(RenderTexture);
