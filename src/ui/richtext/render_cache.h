#pragma once
#include "ui/richtext/line_layout.h"
#include "ui/richtext/moving_draws.h"
#include "ui/richtext/text_draws.h"

namespace QEL {

/// The visible pieces of a laid-out text. They become one mesh for all that share a texture and
/// move in the same way.
class RenderCache final : public PieceReceiver {
public:
    /// Shows a text, a sprite or a cartoon.
    struct BaseData {
        NodeBase* node;
        Line* line;  // null for one that stands in none
        Rect m_Rect; // y counts down from the top of the text to that of the line
        TextNode* textNode = nullptr;
        std::string_view text = {};
        ISprite::Pointer sprite = {};
        Cartoon::Pointer cartoon = {};

        LineAlignment lineAlignment() const;
        bool isContain(Vector2 point) const;
    };

    void cacheText(Line& line, TextNode& node, std::string_view text, const Rect& rect) override;
    void cacheSprite(Line* line, NodeBase& node, const ISprite::Pointer& sprite,
                     const Rect& rect) override;
    void cacheCartoon(Line& line, NodeBase& node, const Cartoon::Pointer& cartoon,
                      const Rect& rect) override;

    bool isEmpty() const { return DataList.empty(); }
    void Release() { DataList.clear(); }
    /// At a point that counts down from the upper left corner of the element; null: none.
    Ptr<const BaseData> Get(Vector2 point) const;
    /// Adds all pieces of the node.
    void Get(std::vector<Ptr<const BaseData>>& list, const NodeBase& node) const;

    /// How far the glyphs of the first lines stand from the left and upper edge, in units.
    /// `height`: of the first one.
    Vector2 OnAlignByGeometry(float pixelsPerUnit, float height);
    /// `offset`: of the text in its element, whose pivot is the meshes' origin.
    void Render(TextDraws& draws, float height, Vector2 offset, float pixelsPerUnit);

private:
    struct Batch {
        DrawObject* draw;
        MeshBuilder mesh;
    };

    void OnCheckLineY();
    Vector2 leftBottom(const BaseData& piece) const;
    MeshBuilder& meshOf(DrawObject& draw);
    DrawObject& drawOf(const BaseData& piece, Texture& texture);
    void renderText(const BaseData& piece);
    void renderLine(const BaseData& piece, MeshBuilder& mesh, Vector2 at, bool isDynamic);
    void renderSprite(const BaseData& piece);
    void renderCartoon(const BaseData& piece);

    std::vector<BaseData> DataList;
    Vector2 DrawOffset;
    // During a rendering:
    TextDraws* draws_ = nullptr;
    float height_ = 0, pixelsPerUnit_ = 1;
    std::vector<Batch> batches_;
};

} // namespace QEL
