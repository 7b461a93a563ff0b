#pragma once
#include "engine/any.h"
#include "resources/cartoon.h"
#include "ui/richtext/text_config.h"

namespace QEL {

class Owner;

/// One piece of a rich text, with the style in force where it stands.
class NodeBase : public Referable {
public:
    explicit NodeBase(Owner& owner, const TextConfig& config) : owner(owner), config(config) {}
    NodeBase(const NodeBase&) = delete;
    virtual ~NodeBase() = default;

    /// In units, once it was measured.
    virtual float getWidth() const = 0;
    virtual float getHeight() const = 0;

    virtual void onMouseEnter() {}
    virtual void onMouseLeave() {}

    Owner& owner;
    TextConfig config;
    bool isNewLine = false; // ends its line
    Any userdata;           // whoever shows the text may keep something here

    REFLECT(NodeBase)
};
using NodeList = std::vector<std::unique_ptr<NodeBase>>;

class TextNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return size.x; }
    float getHeight() const override { return size.y; }
    virtual Color currentColor() const { return config.fontColor; }

    std::string d_text;
    Vector2 size;

    REFLECT_DERIVED(TextNode, NodeBase, d_text)
};

/// Has something that a click asks for.
class HyperlinkNode : public TextNode {
public:
    using TextNode::TextNode;
    Color currentColor() const override { return isEnter ? hoveColor : config.fontColor; }
    void onMouseEnter() override { setEnter(true); }
    void onMouseLeave() override { setEnter(false); }

    std::string d_link;
    Color hoveColor{1, 0, 0, 1}; // while a pointer is over it

private:
    void setEnter(bool enter);
    bool isEnter = false;

    REFLECT_DERIVED(HyperlinkNode, TextNode, d_link)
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
    ISprite::Pointer sprite;
};

class CartoonNode : public RectNode {
public:
    using RectNode::RectNode;
    float getWidth() const override { return std::trunc(width + cartoon->space); }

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

    std::unique_ptr<IExternalNode> node;
};

/// A sprite at a place of its own, which the text flows around.
class RectSpriteNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return rect.width; }
    float getHeight() const override { return rect.height; }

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

    TypePosition type = TypePosition::Absolute;
    float d_value = 0; // Relative: of the whole width
};

/// An empty line, as high as its font.
class LineNode : public NodeBase {
public:
    using NodeBase::NodeBase;
    float getWidth() const override { return 0; }
    float getHeight() const override { return height; }

    float height = 0;
};

} // namespace QEL
