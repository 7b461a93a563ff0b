#pragma once
#include "engine/draw/draw_device.h"

/// Draws with OpenGL ES 3.0 into the context that is current when it is made.
class GlDevice : public DrawDevice {
public:
    GlDevice();
    ~GlDevice() override;

    void beginFrame() override;
    void draw(const DrawPass& pass) override;
    void blit(Texture& source, RenderTexture* target, Material* material,
              std::array<Vector2, 4> taps) override;
    Pixels read(RenderTexture* target) override;

private:
    struct State;
    std::unique_ptr<State> state_;
};
