/*
 * Lets each piece of a rich text measure itself, take its place in the lines and hand over what is
 * seen of it. Measuring turns font pixels into units and splits a text into elements that may
 * stand on different lines; fill passes the piece to the layout, and render passes the placed
 * parts to a receiver. The key built here from the style decides which pieces may share a draw
 * object.
 */
#include "ui/richtext/nodes.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "ui/richtext/line_layout.h"
#include "ui/richtext/owner.h"

namespace QEL {

void NodeBase::fill(LineLayout& layout)
{
    HOTFIX(fill, layout);
    layout.place(*this);
}

void NodeBase::setNewLine(bool ends)
{
    HOTFIX(setNewLine, ends);
    isNewLine = ends;
}

float NodeBase::AlignedFormatting(const Owner& owner, Anchor formatting, float maxWidth,
                                  float lineWidth, float lineX)
{
    HOTFIX_STATIC(AlignedFormatting, owner, formatting, maxWidth, lineWidth, lineX);
    if (formatting == Anchor::Null)
        formatting = owner.anchor();
    // The remainder picks left, centre or right. With maxWidth 200 and lineWidth 80, column 1
    // gives 60 and column 2 gives 120; only column 0 keeps lineX.
    int32_t column = int32_t(formatting) % 3;
    return column == 0 ? lineX : (maxWidth - lineWidth) * float(column) / 2;
}

void NodeBase::measure(Elements& elements, const LineLayout&)
{
    // One element that cannot be broken, with no text offset to count.
    elements.add(getWidth(), 0);
    elements.close();
}

int64_t NodeBase::keyPrefix() const
{
    HOTFIX(keyPrefix);
    // Users of the key add a texture's id or a picture's address to it.
    int64_t key = config.isBlink ? std::numeric_limits<int32_t>::min() : 0;
    if (!config.isOffset)
        return key;
    auto bits = [](float edge) {
        auto whole = saturate<int32_t>(edge);
        // A negative edge keeps only its low byte, so -2 becomes 254 and does not fill the upper
        // bits with ones.
        return uint32_t(whole < 0 ? whole & 0xFF : whole);
    };
    auto& range = config.offsetRect;
    key |= 0x40000000;
    key += int32_t(uint32_t(saturate<int32_t>(range.x)) << 26);
    key += bits(range.max().x) << 22;
    key += bits(range.y) << 18;
    return key + (bits(range.max().y) << 14);
}

// Texts

void TextNode::measure(Elements& elements, const LineLayout& layout)
{
    int32_t fontSize = config.pixelSize(layout.pixelsPerUnit);
    // Reset first, so that a text without characters, font or visible size takes no room.
    size = {};
    if (d_text.empty() || !config.font || fontSize <= 0)
        return;
    Font& font = *config.font;
    float unit = 1 / layout.pixelsPerUnit;
    auto widthOf = [&](char32_t character) {
        auto glyph = font.need(character, fontSize, config.fontStyle);
        return glyph ? unit * glyph->advance : 0;
    };
    if (layout.segment)
        layout.segment->Segment(d_text, widthOf, elements);
    else
        for (std::string_view rest = d_text; !rest.empty(); elements.close()) {
            char32_t character = takeCharacter(rest);
            // The offset is that of the byte after the character: in "aé" as UTF-8, 1 and then 3.
            // It is read after takeCharacter has shortened the rest.
            elements.add(widthOf(character), d_text.size() - rest.size());
        }
    size.y = unit * font.lineHeight(fontSize);
    // Counts all elements in the list, so it has to be empty when it comes in.
    for (auto& element : elements.all)
        size.x += element.totalWidth;
}

void TextNode::render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                      size_t end)
{
    HOTFIX(render, receiver, line, rect, begin, end);
    // The view points into d_text and holds only as long as that text is unchanged. A text needs a
    // line here.
    receiver.cacheText(*line, *this, std::string_view(d_text).substr(begin, end - begin), rect);
}

int64_t TextNode::keyPrefix() const
{
    HOTFIX(keyPrefix);
    // One dynamic line adds 0x2000, whichever it is, and both add 0x4000.
    return NodeBase::keyPrefix() + (config.isDyncStrickout ? 0x2000 : 0) +
           (config.isDyncUnderline ? 0x2000 : 0);
}

bool TextNode::isFontSame(const TextNode& other) const
{
    HOTFIX(isFontSame, other);
    return config.font == other.config.font && config.fontSize == other.config.fontSize &&
           config.fontStyle == other.config.fontStyle;
}

Ptr<const Glyph> TextNode::GetLineCharacterInfo() const
{
    HOTFIX(GetLineCharacterInfo);
    // Size and style are fixed whatever the text has, because only a point of the glyph is used to
    // colour a line.
    return config.font ? config.font->need('_', 20, FontStyle::Bold) : nullptr;
}

void HyperlinkNode::setEnter(bool enter)
{
    isEnter = enter;
    // Only the colour changes, not the size, so drawing again is enough.
    owner.SetRenderDirty();
}

// Pictures

void SpriteNode::render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                        size_t end)
{
    HOTFIX(render, receiver, line, rect, begin, end);
    receiver.cacheSprite(line, *this, sprite, rect);
}

void CartoonNode::render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                         size_t end)
{
    HOTFIX(render, receiver, line, rect, begin, end);
    float space = cartoon->space;
    // Half of the space goes to each side: a place 24 wide at x 10 with space 4 shows the picture
    // from 12, 20 wide.
    receiver.cacheCartoon(*line, *this, cartoon,
                          {rect.x + space / 2, rect.y, rect.width - space, rect.height});
}

void ExternalNode::render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                          size_t end)
{
    HOTFIX(render, receiver, line, rect, begin, end);
    // Draws itself, so the receiver gets no piece for it.
    node->OnRender(owner, rect);
}

void RectSpriteNode::render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                            size_t end)
{
    HOTFIX(render, receiver, line, rect, begin, end);
    // Without a line, its rectangle is taken as it is and not aligned.
    receiver.cacheSprite(nullptr, *this, sprite, rect);
}

// Room

void RectSpriteNode::fill(LineLayout& layout)
{
    HOTFIX(fill, layout);
    layout.placeFixed(*this, rect);
}

float SetPosNode::AlterX(float x, float maxWidth) const
{
    switch (type) {
    case TypePosition::Absolute:
        return d_value;
    case TypePosition::Relative:
        // A value of 0.5 in a width of 300 goes on at 150.
        return d_value * maxWidth;
    default:
        return x;
    }
}

void LineNode::fill(LineLayout& layout)
{
    HOTFIX(fill, layout);
    int32_t fontSize = config.pixelSize(layout.pixelsPerUnit);
    // Set before addLine, which needs it; without a font or a visible size it is 0.
    height =
        fontSize > 0 && config.font ? config.font->lineHeight(fontSize) / layout.pixelsPerUnit : 0;
    layout.addLine(height);
}

} // namespace QEL
