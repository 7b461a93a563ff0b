#pragma once
#include "ui/richtext/element_segment.h"
#include "ui/richtext/nodes.h"

namespace QEL {

/// One line of a laid-out text.
struct Line {
    float x = 0, y = 0; // its width and height
    float top = 0;      // counted down from the top of the text
    // Of the glyphs that stand on it, in the font's pixels:
    float minY = 0, maxY = 0;

    float fontHeight() const { return maxY - minY; }
    Vector2 s() const { return {x, y}; }
    void Clear() { x = y = 0; }
    std::string ToString() const;
};

/// The places in a text that it flows around.
class Around {
public:
    static constexpr float space = 5; // to the right of each

    void Add(const Rect& rect) { m_Rects.push_back(rect); }
    void Clear() { m_Rects.clear(); }
    /// The first one that the rectangle would cover; touching it is fine.
    Ptr<const Rect> find(const Rect& rect) const;
    /// Whether the rectangle covers none. Else `x` is where it may have room on the same line.
    bool isContain(const Rect& rect, float& x) const;

private:
    std::vector<Rect> m_Rects;
};

/// Breaks a text into lines and finds the place of each piece.
class LineLayout {
public:
    void fill(const NodeList& nodes, const Owner& owner, float width, float pixelsPerUnit);
    /// Hands out the pieces where they were placed.
    void render(PieceReceiver& receiver);

    std::vector<Line> lines;
    float height() const;

    // For the nodes:
    void place(NodeBase& node);
    /// One that the text flows around.
    void placeFixed(NodeBase& node, const Rect& rect);
    /// What follows stands on a new line, which is at least that high.
    void addLine(float height);

    float pixelsPerUnit = 1;
    Ptr<const ElementSegment> segment;

private:
    /// What stands without a gap on one line.
    struct Piece {
        NodeBase* node;
        std::optional<size_t> line;
        Rect rect;
        size_t begin, end; // of the node's text
    };

    bool fits(float end) const;
    void placeElement(NodeBase& node, size_t begin, const Elements::Element& element);
    void makeRoom(float width, float height);
    void put(NodeBase& node, size_t begin, size_t end);
    void nextLine(float x);
    float shift(const Piece& piece) const;
    float giveWay(const NodeBase& node, const Rect& rect) const;

    float width_ = 0;
    int32_t minLineHeight_ = 0;
    Around around_;
    std::vector<Piece> pieces_;
    Elements elements_; // of the present node
    float nextLineX_ = 0;
    float x_ = 0;
    bool isLineEmpty_ = true;
    bool joins_ = false; // what comes next touches the last piece
};

} // namespace QEL
