/*
 * Lays a text out in pixels, scales it to scene units and keeps the mesh until the text, the font,
 * a field or the font's version changes.
 */
#include "engine/draw/text_renderer.h"

#include "engine/draw/sprite.h"

void TextRenderer::setText(std::string_view text)
{
    if (text_ == text)
        return;
    text_ = text;
    changed_ = true;
}

void TextRenderer::setFont(Font* font)
{
    font_ = font;
    changed_ = true;
}

Ptr<Mesh> TextRenderer::mesh()
{
    if (!font_)
        return nullptr;
    if (!changed_ && fontVersion_ == font_->version())
        return &mesh_;
    TextSettings settings;
    settings.font = font_;
    settings.fontSize = fontSize_;
    settings.style = style_;
    settings.anchor = anchor_;
    settings.wraps = false;
    settings.truncates = false;
    MeshBuilder pixels, units;
    layout_.shape(text_, settings);
    layout_.addTo(pixels, settings, false);
    // At 100 pixels a unit, 50 pixels become 0.5 units.
    float unit = 1 / Sprite::pixelsPerUnit;
    units.add(pixels, Matrix4::placement({}, {}, {unit, unit, 1}));
    mesh_.set(std::move(units));
    changed_ = false;
    // Read after the layout, so a version that changed during it does not cause another rebuild.
    fontVersion_ = font_->version();
    return &mesh_;
}
