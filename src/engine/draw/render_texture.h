#pragma once
#include "engine/draw/texture.h"

/// A texture that cameras and blits draw into. It has no pixels of its own in memory.
class RenderTexture : public Texture {
public:
    RenderTexture(int32_t width, int32_t height, int32_t depthBits = 0, int32_t samples = 1);

    int32_t depthBits() const { return depthBits_; }
    int32_t samples() const { return samples_; }
    bool isPremultiplied() const override { return true; } // by what was blended into it

    /// From a pool, for effects that need one for a short while. `release` gives it back.
    static RenderTexture& temporary(int32_t width, int32_t height, int32_t depthBits = 0,
                                    int32_t samples = 1);
    static void release(RenderTexture* texture);

private:
    int32_t depthBits_, samples_;
};

DESCRIBED_ONCE(RenderTexture);
