/*
 * Draws the parts of a text that change by themselves: pictures that run through frames, and lines
 * that grow from left to right. Both gather their places first and turn them into a mesh in
 * Rebuild, which UpdateSelf calls only when the loaded picture or the drawn width has changed.
 * Release empties them, so that the next use starts at the first frame and at width 0.
 */
#include "ui/richtext/moving_draws.h"

#include "engine/reflection/hotfix.h"
#include "ui/richtext/mesh_effects.h"
#include "ui/widgets/frames_due.h"

namespace QEL {

// Sprites

void CartoonDraw::Play(std::vector<ISprite::Pointer> sprites, float fps)
{
    HOTFIX(Play, sprites, fps);
    this->sprites = std::move(sprites);
    this->fps = fps;
}

void CartoonDraw::Add(const Rect& place, const Color& color)
{
    HOTFIX(Add, place, color);
    mData.push_back({place, color});
}

void CartoonDraw::UpdateSelf(float deltaTime)
{
    HOTFIX(UpdateSelf, deltaTime);
    EffectDrawObjec::UpdateSelf(deltaTime);
    if (sprites.empty())
        return;
    frameIndex += TQ::UI::framesDue(mDelta, deltaTime, fps);
    // With 4 sprites, frame 3 and 2 frames due, this gives 5 % 4 = 1. Without sprites it would
    // divide by zero, hence the return above.
    frameIndex %= sprites.size();
    // Also differs once a sprite that was null here has loaded.
    if (shown_ != sprites[frameIndex]->Get())
        Rebuild();
}

void CartoonDraw::Rebuild()
{
    HOTFIX(Rebuild);
    shown_ = frameIndex < sprites.size() ? sprites[frameIndex]->Get() : nullptr;
    if (!shown_)
        return;
    auto& mesh = MeshBuilder::shared();
    mesh.clear();
    for (auto& sprite : mData)
        mesh.addQuad(sprite.place, sprite.color, shown_->uv());
    FillMesh(mesh);
    texture = shown_->texture();
    renderer().setTexture(texture.get());
}

void CartoonDraw::Release()
{
    HOTFIX(Release);
    EffectDrawObjec::Release();
    mData.clear();
    sprites.clear();
    frameIndex = 0;
    mDelta = 0;
    shown_ = nullptr;
}

// Lines

void Tools::AddLine(MeshBuilder& vh, Vector2 leftPos, Vector2 uv, float width, float height,
                    Color32 color)
{
    vh.addQuad({leftPos.x, leftPos.y - height, width, height}, color, {uv.x, uv.y, 0, 0});
}

void OutlineDraw::UpdateSelf(float deltaTime)
{
    HOTFIX(UpdateSelf, deltaTime);
    EffectDrawObjec::UpdateSelf(deltaTime);
    float before = currentWidth, end = 0;
    for (auto& line : lines) {
        end += line.width;
        if (currentWidth >= end)
            continue;
        // At least 1, since the time used is the step divided by it.
        auto speed = float(std::max(line.config.dyncSpeed, 1));
        // Time left at the end of a line goes to the next. With widths 100 and 50, speeds 200 and
        // 100, 90 drawn and 0.1 seconds to spend, the first line takes 10 in 0.05 seconds and the
        // second gets 5.
        float step = std::min(end - currentWidth, deltaTime * speed);
        currentWidth += step;
        deltaTime -= step / speed;
        if (currentWidth < end)
            break;
    }
    if (currentWidth != before)
        Rebuild();
}

void OutlineDraw::Rebuild()
{
    auto& mesh = MeshBuilder::shared();
    mesh.clear();
    float left = currentWidth;
    for (auto& line : lines) {
        if (left <= 0)
            break;
        size_t start = mesh.indexCount();
        Tools::AddLine(mesh, line.leftPos, line.uv, std::min(left, line.width), line.height,
                       line.color);
        Effect::Apply(mesh, start, line.config);
        left -= line.width;
    }
    FillMesh(mesh);
}

void OutlineDraw::UpdateMaterial(Ptr<Material> mat)
{
    HOTFIX(UpdateMaterial, mat);
    EffectDrawObjec::UpdateMaterial(mat);
    object().moveToBack(); // lies over the text
}

void OutlineDraw::Release()
{
    HOTFIX(Release);
    EffectDrawObjec::Release();
    lines.clear();
    currentWidth = 0;
}

} // namespace QEL
