/*
 * Feeds its fields to a TextLayout and passes the results on as preferred sizes, caret places and
 * quads. Measuring goes through shaped(), so it sees the present fields without waiting for a
 * rebuild. All living texts stand in one list, through which a font that rebuilt its texture
 * reaches those that use it.
 */
#include "engine/ui/text.h"

static std::vector<Text*>& texts()
{
    static std::vector<Text*> all;
    return all;
}

static void tellTexts(Font& font)
{
    // A copy keeps the loop valid if a text is created while another one updates its geometry in
    // here.
    auto present = texts();
    for (auto text : present)
        if (text->font() == &font)
            text->fontTextureChanged();
}

Text::Text()
{
    [[maybe_unused]] static int32_t listener = Font::onRebuilt(tellTexts);
    texts().push_back(this);
}

Text::~Text()
{
    std::erase(texts(), this);
}

void Text::onCreated()
{
    Graphic::onCreated();
    renderer().snapsToPixels = true;
}

void Text::setText(std::string_view text)
{
    if (text_ == text)
        return;
    text_ = text;
    markLayoutDirty();
    markVerticesDirty();
}

void Text::setFont(Font* font)
{
    if (font_ == font)
        return;
    font_ = font;
    // Unlike a new string, a new font also brings another texture.
    markAllDirty();
}

TextSettings Text::settings() const
{
    return {.font = font_,
            .fontSize = fontSize_,
            .style = fontStyle_,
            .lineSpacing = lineSpacing_,
            .scale = pixelsPerUnit(),
            .richText = richText_,
            .anchor = alignment_,
            .alignByGeometry = alignByGeometry_,
            .wraps = !horizontalOverflow_ && !shrinks_,
            .truncates = !verticalOverflow_,
            .size = rect().size(),
            .pivot = rect().pivot(),
            .color = color(),
            .shrinks = shrinks_};
}

TextLayout& Text::shaped()
{
    layout_.shape(text_, settings());
    return layout_;
}

float Text::preferredWidth()
{
    return shaped().preferredWidth();
}

float Text::preferredHeight()
{
    // The height depends on the width unless nothing wraps, so the width must be settled before
    // this is asked.
    return shaped().preferredHeight(horizontalOverflow_ || shrinks_ ? INFINITY : rect().size().x);
}

Vector3 Text::caret(size_t character)
{
    return shaped().caret(character, settings());
}

size_t Text::characterCount()
{
    return shaped().characters().size();
}

LayoutSize Text::layoutSize(int axis)
{
    return {0, axis ? preferredHeight() : preferredWidth(), -1};
}

Ptr<Texture> Text::texture() const
{
    return font_ ? font_->material().mainTexture() : nullptr;
}

void Text::updateGeometry()
{
    // Building asks the font for glyphs, which may rebuild its texture and call
    // fontTextureChanged() on this very text. The flag keeps that from starting a second build
    // inside the first; TextLayout::addTo() repeats its work instead.
    buildingGeometry_ = true;
    Graphic::updateGeometry();
    buildingGeometry_ = false;
}

void Text::buildMesh(MeshBuilder& mesh)
{
    shaped().addTo(mesh, settings(), true);
}

void Text::fontTextureChanged()
{
    if (rebuilding::phase() == RebuildPhase::None)
        layout_.forget(); // a box may have become a character
    if (buildingGeometry_ || isMeshDue())
        return;
    if (rebuilding::phase() != RebuildPhase::None && isActiveAndEnabled() && !isCulled())
        updateGeometry(); // it would be too late for this frame
    else
        markVerticesDirty();
}

DESCRIBE(Text);
DESCRIBE(Ref<Text>);
