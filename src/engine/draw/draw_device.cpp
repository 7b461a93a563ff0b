/*
 * Holds the one device that drawing goes to, and falls back to one that does nothing, so callers
 * need no null check.
 */
#include "engine/draw/draw_device.h"

namespace {

class NullDevice : public DrawDevice {
    void draw(const DrawPass&) override {}
    void blit(Texture&, RenderTexture*, Material*, std::array<Vector2, 4>) override {}
    Pixels read(RenderTexture*) override { return {}; }
};

} // namespace

static DrawDevice* inUse = nullptr;

DrawDevice& DrawDevice::current()
{
    static NullDevice none;
    return inUse ? *inUse : none;
}

void DrawDevice::use(DrawDevice* device)
{
    inUse = device;
}
