/*
 * Lays out a text in two passes. `fill` lets each node measure itself and places its elements from
 * left to right, opening new lines and stepping over the rectangles that the text flows around.
 * `render` then aligns the pieces, which needs the final width of each line, and hands them to the
 * receiver. The pieces hold plain pointers to the nodes, so the nodes must live until rendering is
 * done.
 */
#include "ui/richtext/line_layout.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"
#include "ui/richtext/owner.h"

namespace QEL {

std::string Line::ToString() const
{
    return filled("w:{0} h:{1} minY:{2} maxY:{3} fh:{4}", x, y, minY, maxY, fontHeight());
}

Ptr<const Rect> Around::find(const Rect& rect) const
{
    // The comparisons are strict, so rectangles that share just an edge don't cover each other.
    auto covers = [&rect](const Rect& one) {
        return one.max().x > rect.x && rect.max().x > one.x && one.max().y > rect.y &&
               rect.max().y > one.y;
    };
    auto found = std::ranges::find_if(m_Rects, covers);
    return found == m_Rects.end() ? nullptr : &*found;
}

bool Around::isContain(const Rect& rect, float& x) const
{
    auto blocker = find(rect);
    x = blocker ? blocker->max().x + space : 0;
    return !blocker;
}

// Places

void LineLayout::fill(const NodeList& nodes, const Owner& owner, float width, float pixelsPerUnit)
{
    HOTFIX(fill, nodes, owner, width, pixelsPerUnit);
    width_ = width > 0 ? width : 10;
    minLineHeight_ = owner.minLineHeight();
    segment = owner.elementSegment();
    this->pixelsPerUnit = pixelsPerUnit;
    // All obstacles are gathered before any node is placed, so that text in front of a picture in
    // the node order flows around it too.
    around_.Clear();
    for (auto& node : nodes)
        if (auto sprite = cast<RectSpriteNode>(node.get()))
            around_.Add(sprite->rect);
    pieces_.clear();
    // There is one line from the start, as the placing code calls `lines.back()` unchecked.
    lines = {Line()};
    x_ = 0;
    isLineEmpty_ = true;
    for (auto& node : nodes)
        node->fill(*this);
    // `nextLine` gives the minimum height to the lines it leaves; the last one is never left and
    // gets it here.
    lines.back().y = std::max(lines.back().y, float(minLineHeight_));
}

void LineLayout::place(NodeBase& node)
{
    elements_.clear();
    node.measure(elements_, *this);
    x_ = node.AlterX(x_, width_);
    nextLineX_ = node.config.nextLineX * pixelsPerUnit;
    // Each node begins a piece of its own, even where it touches the one before.
    joins_ = false;
    size_t begin = 0;
    for (auto& element : elements_.all) {
        placeElement(node, begin, element);
        begin = element.end;
    }
    if (node.isNewLine)
        nextLine(nextLineX_);
}

/// A text fits into the width that it asked for, however that was rounded.
bool LineLayout::fits(float end) const
{
    return end < width_ + 0.01f;
}

/// One that is longer than a line is broken anywhere.
void LineLayout::placeElement(NodeBase& node, size_t begin, const Elements::Element& element)
{
    float width = element.totalWidth, height = node.getHeight();
    // Asks whether the element fits at the present place or at the start of a new line; `makeRoom`
    // picks which. With a width of 100, `x_` at 80 and new lines starting at 0, an element of 30
    // passes and moves down whole, while one of 130 is broken up below.
    if (fits(std::min(x_, nextLineX_) + width)) {
        makeRoom(width, height);
        return put(node, begin, element.end);
    }
    if (!isLineEmpty_)
        nextLine(nextLineX_);
    for (size_t i = begin; i < element.end; ++i) {
        makeRoom(elements_.characters[i].width, height);
        put(node, i, i + 1);
    }
}

/// Goes on to where something of that size may stand. An empty line takes what is too wide.
void LineLayout::makeRoom(float width, float height)
{
    // Without the test for an empty line, something wider than the whole text would open new lines
    // for ever.
    if (!fits(x_ + width) && !isLineEmpty_)
        nextLine(nextLineX_);
    // Repeats because the place behind one obstacle may be covered by the next. An obstacle from
    // 20 to 50 moves `x_` to 55.
    while (auto blocker = around_.find({x_, lines.back().top, width, height})) {
        x_ = blocker->max().x + Around::space;
        joins_ = false;
        if (fits(x_ + width))
            continue;
        // The line is stretched down to the obstacle's lower edge: with its top at 40 and that
        // edge at 100 it becomes 60 high, and the next line starts at 100.
        if (isLineEmpty_) // the next one can't be better before it ends
            lines.back().y = std::max(lines.back().y, blocker->max().y - lines.back().top);
        nextLine(nextLineX_);
    }
}

void LineLayout::put(NodeBase& node, size_t begin, size_t end)
{
    auto& characters = elements_.characters;
    auto& line = lines.back();
    if (!joins_) {
        // The piece starts at the byte where the character before it ended.
        size_t first = begin == 0 ? 0 : characters[begin - 1].end;
        Rect rect{x_, line.top, 0, node.getHeight()};
        pieces_.push_back({&node, lines.size() - 1, rect, first, first});
    }
    for (size_t i = begin; i < end; ++i)
        x_ += characters[i].width;
    // A joined piece grows to the right; its left edge and first byte stay.
    pieces_.back().rect.width = x_ - pieces_.back().rect.x;
    pieces_.back().end = characters[end - 1].end;
    line.x = x_;
    // The tallest node on a line decides its height.
    line.y = std::max(line.y, node.getHeight());
    joins_ = true;
    isLineEmpty_ = false;
}

void LineLayout::placeFixed(NodeBase& node, const Rect& rect)
{
    // Having no line, it is neither aligned nor moved when rendered.
    pieces_.push_back({&node, {}, rect, 0, 0});
}

void LineLayout::nextLine(float x)
{
    auto& line = lines.back();
    // The height must be final here, since the next line's top is reckoned from it. `line` may
    // dangle after the `push_back`.
    line.y = std::max(line.y, float(minLineHeight_));
    lines.push_back({.top = line.top + line.y});
    x_ = x;
    isLineEmpty_ = true;
    joins_ = false;
}

void LineLayout::addLine(float height)
{
    nextLine(0);
    // Only a lower bound, because `put` raises it for taller nodes.
    lines.back().y = height;
}

// Pieces

float LineLayout::shift(const Piece& piece) const
{
    auto& node = *piece.node;
    return NodeBase::AlignedFormatting(node.owner, node.config.anchor, width_, lines[*piece.line].x,
                                       0);
}

/// How far a picture goes on that was aligned onto something that the text flows around.
float LineLayout::giveWay(const NodeBase& node, const Rect& rect) const
{
    if (cast<const TextNode>(&node))
        return 0;
    Rect place = rect;
    // Each round moves the place to the right of the obstacle it hit, so the loop ends. Text is
    // left out above, as it doesn't give way.
    for (float x; !around_.isContain(place, x);)
        place.x = x;
    return place.x - rect.x;
}

void LineLayout::render(PieceReceiver& receiver)
{
    HOTFIX(render, receiver);
    size_t present = 0; // the line
    float moved = 0;    // what stands on it, by the pictures that gave way
    for (auto& piece : pieces_) {
        Rect rect = piece.rect;
        if (piece.line) {
            // `exchange` returns the former line, so the shift starts from 0 on each new line.
            // Pieces without a line leave it alone.
            if (std::exchange(present, *piece.line) != present)
                moved = 0;
            rect.x += shift(piece) + moved;
            float way = giveWay(*piece.node, rect);
            rect.x += way;
            // What follows on the line moves along: after a picture gave way by 12, later pieces
            // start 12 further right.
            moved += way;
        }
        piece.node->render(receiver, piece.line ? &lines[*piece.line] : nullptr, rect, piece.begin,
                           piece.end);
    }
}

float LineLayout::height() const
{
    return lines.empty() ? 0 : lines.back().top + lines.back().y;
}

} // namespace QEL
