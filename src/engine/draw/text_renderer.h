#pragma once
#include "engine/draw/renderer.h"
#include "engine/ui/text_layout.h"

/// Shows a text in the scene without a canvas; as large as a sprite of so many pixels.
class TextRenderer : public Renderer {
public:
    const std::string& text() const { return text_; }
    void setText(std::string_view text);
    void setFont(Font* font);
    Color color() const override { return color_; }
    void setColor(const Color& color) { color_ = color; }

    void onFieldChanged(std::string_view) override { changed_ = true; }

protected:
    Ptr<Mesh> mesh() override;
    Ptr<Material> defaultMaterial() const override { return font_ ? &font_->material() : nullptr; }

private:
    std::string text_;
    Ref<Font> font_;
    int32_t fontSize_ = 50;
    FontStyle style_ = FontStyle::Normal;
    TextAnchor anchor_ = TextAnchor::MiddleCenter; // which point of the text the object holds
    Color color_;
    bool changed_ = true;
    uint32_t fontVersion_ = 0;
    TextLayout layout_;
    Mesh mesh_;

public:
    REFLECT_DERIVED(TextRenderer, Renderer, text_, font_, fontSize_, style_, anchor_, color_)
};
