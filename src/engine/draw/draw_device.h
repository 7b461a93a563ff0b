#pragma once
#include "engine/draw/draw_list.h"

/// Carries out what a frame draws. The null device takes everything and shows nothing.
class DrawDevice {
public:
    virtual ~DrawDevice() = default;

    virtual void beginFrame() {}
    virtual void draw(const DrawPass& pass) = 0;
    /// Fills the target (none: the window) with the source, through the material's shader. That may
    /// read the source at four more places, given in pixels of the source.
    virtual void blit(Texture& source, RenderTexture* target, Material* material = nullptr,
                      std::array<Vector2, 4> taps = {}) = 0;
    /// What the target (none: the window) shows now; empty from the null device.
    virtual Pixels read(RenderTexture* target = nullptr) = 0;

    static DrawDevice& current();
    /// Null: the null device again.
    static void use(DrawDevice* device);
};
