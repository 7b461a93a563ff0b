/*
 * Replaces the camera's picture with a blurred copy. Each drawn frame is shrunk and blurred
 * through temporary textures into a kept texture, which then goes to the output. The kept texture
 * is made at the first frame after enabling and dropped on disabling, so it has the size that the
 * source had at that first frame.
 */
#include "ui/panels/u_blur.h"

#include "engine/draw/draw_device.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/object.h"
#include "foundation/log/log.h"
#include "resources/assets/shader_load.h"

namespace TQ::UI {

void uBlur::onCreated()
{
    HOTFIX(onCreated);
    if (!blurShader)
        blurShader = Tovu::ShaderLoad::Find("UBlur/Blur");
    if (!blurShader)
        Log::Error("Cannot load blur shader!");
}

void uBlur::onStart()
{
    HOTFIX(onStart);
    if (!blurShader || !blurShader->isSupported())
        setEnabled(false);
}

/// All blurs share one.
Material& uBlur::material() const
{
    static Material shared;
    // Blurs with different shaders would take turns here, so the shader is compared at each use.
    if (shared.shader() != blurShader.get())
        shared.setShader(blurShader.get());
    return shared;
}

static std::array<Vector2, 4> tapsAround(float offset)
{
    return {{{-offset, -offset}, {-offset, offset}, {offset, offset}, {offset, -offset}}};
}

void uBlur::onCameraDrawn(RenderTexture& source, RenderTexture& output)
{
    HOTFIX(onCameraDrawn, source, output);
    auto& device = DrawDevice::current();
    if (!kept_) {
        kept_ = std::make_unique<RenderTexture>(source.width(), source.height());
        device.blit(source, kept_.get());
    }
    if (iterations > 0)
        blur(source);
    device.blit(*kept_, &output);
}

/// At a quarter of the size, in passes that reach farther and farther.
void uBlur::blur(RenderTexture& source)
{
    auto& device = DrawDevice::current();
    auto next = [&] { return &RenderTexture::temporary(source.width() / 4, source.height() / 4); };
    auto blurred = next();
    device.blit(source, blurred, &material(), tapsAround(1));
    // Time grows by 0.1 a pass. With a spread of 0.6 the taps lie 0.5 away at time 0, 1.1 at time
    // 1 and 1.7 at time 2.
    for (float time = 0; time < iterations; time += 0.1f) {
        auto wider = next();
        device.blit(*blurred, wider, &material(), tapsAround(blurSpread * time + 0.5f));
        // The texture just read is given back at once, so no more than two are held during the
        // passes.
        RenderTexture::release(std::exchange(blurred, wider));
    }
    device.blit(*blurred, kept_.get());
    RenderTexture::release(blurred);
}

} // namespace TQ::UI
