/*
 * Builds a frame's passes from the cameras and has the device carry them out. list() makes one
 * pass for each active camera and a last one for the overlay, lets every drawable add its commands
 * to each, and sorts them. frame() then draws the passes in that order, runs image effects on
 * their pictures, and shows the window's picture if it was drawn into a texture.
 */
#include "engine/draw/drawing.h"

#include "engine/draw/camera.h"
#include "engine/draw/draw_device.h"
#include "engine/draw/gui.h"
#include "engine/draw/screen.h"
#include "engine/engine.h"
#include "engine/guard.h"
#include "engine/scene/object.h"

static DrawPass passOf(Camera& camera)
{
    DrawPass pass;
    pass.camera = &camera;
    pass.view = camera.view();
    pass.projection = camera.projection();
    pass.area = camera.pixelRect();
    pass.target = camera.target;
    if (camera.clears)
        pass.clearColor = camera.clearColor;
    return pass;
}

DrawPass drawing::overlay()
{
    Vector2 size = screen::size();
    DrawPass pass;
    // On 800 pixels, x = 0 becomes -1 and x = 800 becomes 1. The zero row drops z. At least 1
    // keeps a window without size from dividing by zero.
    pass.projection = {{{2 / std::max(size.x, 1.0f), 0, 0, 0},
                        {0, 2 / std::max(size.y, 1.0f), 0, 0},
                        {0, 0, 0, 0},
                        {-1, -1, 0, 1}}};
    pass.area = {0, 0, size.x, size.y};
    return pass;
}

/// The memory for the commands is used again.
static void renew(DrawPass& pass, DrawPass&& from)
{
    // Taken out first, as the assignment below would replace them.
    auto commands = std::move(pass.commands);
    commands.clear();
    pass = std::move(from);
    pass.commands = std::move(commands);
}

std::vector<DrawPass>& drawing::list()
{
    static std::vector<DrawPass> passes;
    auto cameras = Camera::inOrder();
    passes.resize(cameras.size() + 1);
    for (size_t i = 0; i < cameras.size(); ++i)
        renew(passes[i], passOf(*cameras[i]));
    renew(passes.back(), overlay());
    // Always finds one, since the overlay at the end has no target.
    auto first = std::ranges::find_if(passes, [](auto& pass) { return !pass.target; });
    if (!first->clearColor) // the window still holds an old frame
        first->clearColor = Color{0, 0, 0, 1};
    for (DrawPass& pass : passes) {
        // By index, with the size read anew, because a draw may construct or destroy drawables.
        for (size_t i = 0; i < Drawable::all().size(); ++i)
            guarded([&] { Drawable::all()[i]->draw(pass); });
        pass.sort();
    }
    return passes;
}

static std::vector<ImageEffect*> effectsOf(const DrawPass& pass)
{
    std::vector<ImageEffect*> active;
    if (!pass.camera)
        return active;
    for (Component* component : pass.camera->object().components())
        if (auto effect = dynamic_cast<ImageEffect*>(component))
            if (component->isActiveAndEnabled())
                active.push_back(effect);
    return active;
}

static RenderTexture& likeThis(Vector2 size)
{
    return RenderTexture::temporary(int32_t(size.x), int32_t(size.y), 24);
}

/// Answers the texture that holds the picture afterwards.
static RenderTexture& apply(ImageEffect& effect, RenderTexture& source)
{
    RenderTexture& output = likeThis(source.size());
    if (guarded([&] { effect.onCameraDrawn(source, output); }))
        return output;
    // The effect failed: its output goes back and the picture stays as it was.
    RenderTexture::release(&output);
    return source;
}

void drawing::frame()
{
    auto& passes = list();
    auto& device = DrawDevice::current();
    device.beginFrame();
    // Effects read the picture, which a window doesn't allow: then all cameras draw beside it.
    RenderTexture* beside = nullptr;
    for (auto& pass : passes)
        if (!pass.target && !beside && !effectsOf(pass).empty())
            beside = &likeThis(screen::size());
    for (auto& pass : passes) {
        // Window passes after an effect go on in the texture that it filled, since `beside` moves
        // along.
        if (!pass.target && beside)
            pass.target = beside;
        device.draw(pass);
        for (ImageEffect* effect : effectsOf(pass)) {
            RenderTexture& before = *pass.target;
            RenderTexture& after = apply(*effect, before);
            if (&after == &before)
                continue;
            // The window's picture can just change to the new texture; a camera's own target must
            // itself receive the result, by a copy.
            if (&before == beside) {
                pass.target = beside = &after;
                RenderTexture::release(&before);
            } else {
                device.blit(after, &before);
                RenderTexture::release(&after);
            }
        }
    }
    if (beside)
        device.blit(*beside, nullptr);
    RenderTexture::release(beside);
}

void drawing::start()
{
    auto& engine = Engine::current();
    engine.join(Engine::Phase::Draw, "drawing", frame);
    engine.join(Engine::Phase::Gui, "drawing", [] {
        gui::pass();
        gui::draw();
    });
}
