#pragma once
#include "engine/reflection/any.h"
#include "resources/assets/cartoon.h"
#include "ui/richtext/text_config.h"

namespace QEL {

class LineLayout;
class NodeBase;
class Owner;
class TextNode;
struct Elements;
struct Line;

/// Takes the visible pieces of a laid-out text. Their rectangles begin at its upper left corner,
/// and y counts down.
class PieceReceiver {
public:
    virtual void cacheText(Line& line, TextNode& node, std::string_view text, const Rect& rect) = 0;
    /// `line`: null for one that stands in none.
    virtual void cacheSprite(Line* line, NodeBase& node, const ISprite::Pointer& sprite,
                             const Rect& rect) = 0;
    virtual void cacheCartoon(Line& line, NodeBase& node, const Cartoon::Pointer& cartoon,
                              const Rect& rect) = 0;

protected:
    ~PieceReceiver() = default;
};

/// One piece of a rich text, with the style in force where it stands.
class NodeBase : public Referable {
public:
    explicit NodeBase(Owner& owner, const TextConfig& config) : owner(owner), config(config) {}
    NodeBase(const NodeBase&) = delete;
    virtual ~NodeBase() = default;

    /// In units, once it was measured.
    virtual float getWidth() const = 0;
    virtual float getHeight() const = 0;

    /// Finds its place in the lines.
    virtual void fill(LineLayout& layout);
    /// Adds what may stand on different lines.
    virtual void measure(Elements& elements, const LineLayout& layout);
    /// Where the line goes on.
    virtual float AlterX(float x, float) const { return x; }
    /// Hands over what is seen of it at one place; `begin` and `end`: of its text.
    virtual void render(PieceReceiver&, Line*, const Rect&, size_t, size_t) {}

    virtual void onMouseEnter() {}
    virtual void onMouseLeave() {}
    /// What has the same one can be drawn at once.
    virtual int64_t keyPrefix() const;
    void setNewLine(bool ends);
    /// Where a line begins that is aligned; Null: as the element has it.
    static float AlignedFormatting(const Owner& owner, Anchor formatting, float maxWidth,
                                   float lineWidth, float lineX);

    Owner& owner;
    TextConfig config;
    bool isNewLine = false; // ends its line
    Any userdata;           // whoever shows the text may keep something here

    REFLECT(NodeBase, config, isNewLine, userdata, setNewLine, getWidth, getHeight)
};
using NodeList = std::vector<std::unique_ptr<NodeBase>>;

class TextNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return size.x; }
    float getHeight() const override { return size.y; }
    virtual Color currentColor() const { return config.fontColor; }
    virtual bool IsHyText() const { return false; } // a link
    virtual bool isUnderLine() const { return config.isUnderline; }
    bool isFontSame(const TextNode& other) const;
    /// The glyph that lines take their colour from; null: the font has none.
    Ptr<const Glyph> GetLineCharacterInfo() const;
    void measure(Elements& elements, const LineLayout& layout) override;
    void render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                size_t end) override;
    int64_t keyPrefix() const override;

    std::string d_text;
    Vector2 size;

    REFLECT_DERIVED(TextNode, NodeBase, d_text, currentColor, IsHyText, isUnderLine)
};

/// Has something that a click asks for.
class HyperlinkNode : public TextNode {
public:
    using TextNode::TextNode;
    Color currentColor() const override { return isEnter ? hoveColor : config.fontColor; }
    bool IsHyText() const override { return true; }
    void onMouseEnter() override { setEnter(true); }
    void onMouseLeave() override { setEnter(false); }

    std::string d_link;
    Color hoveColor{1, 0, 0, 1}; // while a pointer is over it

private:
    void setEnter(bool enter);
    bool isEnter = false;

    REFLECT_DERIVED(HyperlinkNode, TextNode, d_link, hoveColor)
};

/// Something that stands in the line like a character.
class RectNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return width; }
    float getHeight() const override { return height; }

    float width = 0, height = 0;
};

class SpriteNode : public RectNode {
public:
    using RectNode::RectNode;
    void render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                size_t end) override;

    ISprite::Pointer sprite;
};

class CartoonNode : public RectNode {
public:
    using RectNode::RectNode;
    float getWidth() const override { return std::trunc(width + cartoon->space); }
    void render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                size_t end) override;

    Cartoon::Pointer cartoon;
};

/// An element that the one who shows the text brings along.
class IExternalNode {
public:
    virtual ~IExternalNode() = default;
    virtual float width() const = 0;
    virtual float height() const = 0;
    /// It has its place: y counts down from the top of the text.
    virtual void OnRender(Owner& owner, const Rect& rect) = 0;
};

class ExternalNode : public RectNode {
public:
    using RectNode::RectNode;
    float getWidth() const override { return node->width(); }
    float getHeight() const override { return node->height(); }
    void render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                size_t end) override;

    Shared<IExternalNode> node;
};

/// A sprite at a place of its own, which the text flows around.
class RectSpriteNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return rect.width; }
    float getHeight() const override { return rect.height; }
    void fill(LineLayout& layout) override;
    void render(PieceReceiver& receiver, Line* line, const Rect& rect, size_t begin,
                size_t end) override;

    Rect rect;
    ISprite::Pointer sprite;
};

class XSpaceNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return d_offset; }
    float getHeight() const override { return 0.01f; }

    float d_offset = 0;
};

class YSpaceNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return 0.001f; }
    float getHeight() const override { return d_offset; }

    float d_offset = 0;
};

enum class TypePosition : int32_t { Absolute, Relative, Auto };

/// What follows it goes on at that place of the line.
class SetPosNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return 0; }
    float getHeight() const override { return 0; }
    float AlterX(float x, float maxWidth) const override;

    TypePosition type = TypePosition::Absolute;
    float d_value = 0; // Relative: of the whole width
};

/// An empty line, as high as its font.
class LineNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return 0; }
    float getHeight() const override { return height; }
    void fill(LineLayout& layout) override;

    float height = 0;
};

} // namespace QEL
