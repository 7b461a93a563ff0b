/*
 * Collects the visible pieces of a laid-out text, finds them again by point or node, and turns
 * them into meshes. Render first stores its height, offset and scale, which the helpers read, then
 * measures the glyphs of each line, and only then builds quads from the pieces in their order.
 * Pieces with the same style key and texture share one draw object and one mesh, which is filled
 * after the last piece. Dynamic lines and cartoons go to draws of their own that change over time.
 * Searching by point uses the offset of the latest Render.
 */
#include "ui/richtext/render_cache.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/utf.h"
#include "ui/richtext/mesh_effects.h"
#include "ui/richtext/owner.h"

namespace QEL {

// Pieces

void RenderCache::cacheText(Line& line, TextNode& node, std::string_view text, const Rect& rect)
{
    HOTFIX(cacheText, line, node, text, rect);
    // Only texts set textNode, and the code below tells them from pictures by it.
    DataList.push_back({&node, &line, rect, &node, text});
}

void RenderCache::cacheSprite(Line* line, NodeBase& node, const ISprite::Pointer& sprite,
                              const Rect& rect)
{
    HOTFIX(cacheSprite, line, node, sprite, rect);
    // A sprite that has not loaded yet is kept; only a null pointer is dropped.
    if (sprite)
        DataList.push_back({.node = &node, .line = line, .m_Rect = rect, .sprite = sprite});
}

void RenderCache::cacheCartoon(Line& line, NodeBase& node, const Cartoon::Pointer& cartoon,
                               const Rect& rect)
{
    HOTFIX(cacheCartoon, line, node, cartoon, rect);
    if (cartoon)
        DataList.push_back({.node = &node, .line = &line, .m_Rect = rect, .cartoon = cartoon});
}

LineAlignment RenderCache::BaseData::lineAlignment() const
{
    LineAlignment own = node->config.lineAlignment;
    return own == LineAlignment::Default ? node->owner.lineAlignment() : own;
}

/// Those in a line stand on its bottom for that.
bool RenderCache::BaseData::isContain(Vector2 point) const
{
    Rect place = m_Rect;
    if (line)
        place.y += line->y - place.height;
    return place.contains(point);
}

Ptr<const RenderCache::BaseData> RenderCache::Get(Vector2 point) const
{
    HOTFIX(Get, point);
    // Where pieces overlap, the first one added wins. The result points into DataList and must not
    // be kept once that changes.
    for (auto& piece : DataList)
        if (piece.isContain(point - DrawOffset))
            return &piece;
    return nullptr;
}

void RenderCache::Get(std::vector<Ptr<const BaseData>>& list, const NodeBase& node) const
{
    HOTFIX(Get, list, node);
    // A node that is broken over several lines has several pieces. They are added to what the list
    // already holds.
    for (auto& piece : DataList)
        if (piece.node == &node)
            list.push_back(&piece);
}

// Glyphs

/// None without a font, or for a size that shows nothing.
template <class F>
static void eachGlyph(const RenderCache::BaseData& piece, float pixelsPerUnit, F visit)
{
    auto& config = piece.node->config;
    int32_t size = config.pixelSize(pixelsPerUnit);
    if (!config.font || size <= 0)
        return;
    // takeCharacter shortens the rest, also for a character without a glyph, so the loop ends.
    for (std::string_view rest = piece.text; !rest.empty();)
        if (auto glyph = config.font->need(takeCharacter(rest), size, config.fontStyle))
            visit(*glyph);
}

/// The line's glyphs decide where its texts stand. Afterwards the fonts have all of them ready.
void RenderCache::OnCheckLineY()
{
    constexpr int mostTries = 3; // a font may have to lay its texture out anew
    bool moved = true;
    for (int tries = 0; moved && tries < mostTries; ++tries) {
        moved = false;
        // A loop of its own, since several pieces can share a line and a later one must not wipe
        // out what an earlier one has measured.
        for (auto& piece : DataList)
            if (piece.textNode)
                piece.line->minY = INFINITY, piece.line->maxY = -INFINITY;
        for (auto& piece : DataList) {
            auto& config = piece.node->config;
            int32_t size = config.pixelSize(pixelsPerUnit_);
            if (!piece.textNode || !config.font || size <= 0)
                continue;
            Font& font = *config.font;
            // Asking for a glyph can change the font's texture and with it the corners of glyphs
            // fetched before. The version shows that, and another round asks for all of them
            // again, at most three times.
            uint32_t version = font.version();
            eachGlyph(piece, pixelsPerUnit_, [&piece](const Glyph& glyph) {
                piece.line->minY = std::min(piece.line->minY, float(glyph.minY));
                piece.line->maxY = std::max(piece.line->maxY, float(glyph.maxY));
            });
            // The result is not needed here. The call gets the glyph for lines into the texture
            // before the versions are compared, so that renderLine does not change it halfway
            // through the meshes.
            piece.textNode->GetLineCharacterInfo();
            moved |= version != font.version();
        }
    }
}

// The empty room left of and above the glyphs, in units. It reads the glyphs itself and takes the
// scale as a parameter, so it needs no earlier Render.
Vector2 RenderCache::OnAlignByGeometry(float pixelsPerUnit, float height)
{
    HOTFIX(OnAlignByGeometry, pixelsPerUnit, height);
    Vector2 space;
    float unit = 1 / pixelsPerUnit;
    for (auto& piece : DataList) {
        if (piece.m_Rect.y > height)
            continue;
        // A picture within this height has no empty edge to take away, so nothing is moved.
        if (!piece.textNode)
            return {};
        float top = -INFINITY;
        eachGlyph(piece, pixelsPerUnit, [&](const Glyph& glyph) {
            // Only the first glyph of a piece at the left edge counts.
            if (piece.m_Rect.x == 0 && top == -INFINITY)
                space.x = unit * glyph.minX;
            top = std::max(top, float(glyph.maxY));
        });
        if (top > -INFINITY)
            space.y = std::max(space.y, piece.line->y - unit * top);
    }
    return space;
}

// Meshes

void RenderCache::Render(TextDraws& draws, float height, Vector2 offset, float pixelsPerUnit)
{
    HOTFIX(Render, draws, height, offset, pixelsPerUnit);
    draws_ = &draws;
    height_ = height;
    DrawOffset = offset;
    pixelsPerUnit_ = pixelsPerUnit;
    // Has to come before the pieces, as leftBottom reads minY and maxY of their lines.
    OnCheckLineY();
    for (auto& piece : DataList) {
        if (piece.textNode)
            renderText(piece);
        else if (piece.node->config.fontColor.a <= 0.01f)
            continue;
        else if (piece.sprite && piece.sprite->Get())
            renderSprite(piece);
        else
            renderCartoon(piece);
    }
    // Only now, since any later piece may still have added to the same mesh.
    for (auto& [draw, mesh] : batches_)
        draw->FillMesh(mesh);
    batches_.clear();
    for (DrawObject* draw : draws.used())
        if (auto cartoon = cast<CartoonDraw>(draw))
            cartoon->Rebuild();
}

/// Of a text: where its baseline begins. In the meshes' space.
Vector2 RenderCache::leftBottom(const BaseData& piece) const
{
    // The distance from the top of the line, or of a piece without one, down to the baseline or
    // the picture's bottom edge.
    float unit = 1 / pixelsPerUnit_, down = piece.m_Rect.height;
    if (piece.line) {
        const Line& line = *piece.line;
        float above = piece.textNode ? unit * line.maxY : piece.m_Rect.height;
        float below = piece.textNode ? unit * -line.minY : 0;
        switch (piece.lineAlignment()) {
        case LineAlignment::Top:
            down = above;
            break;
        case LineAlignment::Center:
            down = above + (line.y - above - below) / 2;
            break;
        default:
            down = line.y - below;
        }
    }
    Vector2 place = piece.m_Rect.min() + DrawOffset;
    // Pieces count y down from the top and meshes count it up: with height 100, a piece at 40 and
    // a distance of 26, this is 34.
    return {place.x, height_ - (place.y + down)};
}

MeshBuilder& RenderCache::meshOf(DrawObject& draw)
{
    // Compared by address, so pieces with the same draw object add to one mesh.
    auto found = std::ranges::find(batches_, &draw, &Batch::draw);
    if (found != batches_.end())
        return found->mesh;
    return batches_.emplace_back(&draw).mesh;
}

DrawObject& RenderCache::drawOf(const BaseData& piece, Texture& texture)
{
    auto& config = piece.node->config;
    DrawType type = config.isBlink && config.isOffset ? DrawType::OffsetAndAlpha
                    : config.isBlink                  ? DrawType::Alpha
                    : config.isOffset                 ? DrawType::Offset
                                                      : DrawType::Default;
    bool isNew;
    // A draw that already has this key also has the texture and range, which are part of the key,
    // so only a new one is set up.
    auto& draw = draws_->Get(type, piece.node->keyPrefix() + texture.instanceId(), isNew);
    if (!isNew)
        return draw;
    draw.texture = &texture;
    if (auto moving = cast<OffsetDraw>(&draw))
        moving->Set(config.offsetRect);
    return draw;
}

void RenderCache::renderText(const BaseData& piece)
{
    auto& config = piece.node->config;
    Color32 color = piece.textNode->currentColor();
    if (!config.font || piece.textNode->currentColor().a <= 0.01f)
        return;
    bool hasEffect = config.effectType != EffectType::Null;
    // Fetched before the glyphs, but with an effect it gets its quads only at the end.
    MeshBuilder& all = meshOf(drawOf(piece, *config.font->material().mainTexture()));
    MeshBuilder own; // an effect goes through all that stands in its mesh
    MeshBuilder& mesh = hasEffect ? own : all;

    float unit = 1 / pixelsPerUnit_, low = INFINITY, high = -INFINITY;
    Vector2 start = leftBottom(piece), pen = start;
    eachGlyph(piece, pixelsPerUnit_, [&](const Glyph& glyph) {
        float left = pen.x + unit * glyph.minX, right = pen.x + unit * glyph.maxX;
        float bottom = pen.y + unit * glyph.minY, top = pen.y + unit * glyph.maxY;
        auto& uv = glyph.corners;
        mesh.addQuad(std::array<Vertex, 4>{Vertex{{left, top}, color, uv[0]},
                                           {{right, top}, color, uv[1]},
                                           {{right, bottom}, color, uv[2]},
                                           {{left, bottom}, color, uv[3]}});
        // Moves on by the advance, not by the width of the quad, as measure did.
        pen.x += unit * glyph.advance;
        low = std::min(low, bottom);
        high = std::max(high, top);
    });
    // No glyph was found, so there is nothing to underline or strike out.
    if (low > high)
        return;
    if (piece.textNode->isUnderLine() || config.isDyncUnderline)
        renderLine(piece, mesh, {start.x, start.y - 2}, config.isDyncUnderline);
    // One pixel above the middle, because the line is two pixels thick downwards: glyphs from 10
    // to 22 give 17, and the line covers 15 to 17.
    if (config.isStrickout || config.isDyncStrickout)
        renderLine(piece, mesh, {start.x, (low + high) / 2 + unit}, config.isDyncStrickout);
    if (!hasEffect)
        return;
    // After the lines, so that those in this mesh get the effect too. Dynamic ones carry the
    // config along and get it when they are drawn.
    Effect::Apply(own, 0, config);
    all.add(own, {});
}

/// Two pixels thick, below `at`.
void RenderCache::renderLine(const BaseData& piece, MeshBuilder& mesh, Vector2 at, bool isDynamic)
{
    auto& config = piece.node->config;
    auto glyph = piece.textNode->GetLineCharacterInfo();
    if (!glyph)
        return;
    Vector2 uv = (glyph->corners[0] + glyph->corners[2]) / 2; // of an opaque point
    float width = piece.m_Rect.width, height = 2 / pixelsPerUnit_;
    Color color = piece.textNode->currentColor();
    if (!isDynamic)
        return Tools::AddLine(mesh, at, uv, width, height, color);
    Texture& texture = *config.font->material().mainTexture();
    bool isNew;
    // The cast relies on the type asked for. Lines with the same key gather in one draw and grow
    // in the order in which they are added here.
    auto& draw = static_cast<OutlineDraw&>(
        draws_->Get(DrawType::Outline, piece.node->keyPrefix() + texture.instanceId(), isNew));
    draw.isOpenAlpha(config.isBlink);
    draw.texture = &texture;
    draw.AddLine({at, width, height, uv, color, config});
}

void RenderCache::renderSprite(const BaseData& piece)
{
    // Render calls this only for a sprite that has loaded.
    Sprite& sprite = *piece.sprite->Get();
    if (!sprite.texture())
        return;
    Vector2 start = leftBottom(piece);
    meshOf(drawOf(piece, *sprite.texture()))
        .addQuad({start.x, start.y, piece.m_Rect.width, piece.m_Rect.height},
                 piece.node->config.fontColor, sprite.uv());
}

/// Or a sprite that has not loaded yet.
void RenderCache::renderCartoon(const BaseData& piece)
{
    // The address becomes part of the key, so places that show the same picture in the same style
    // share a draw and run in step. One of the two pointers is set, as the cache functions drop
    // null ones.
    auto source = piece.sprite ? intptr_t(piece.sprite.get()) : intptr_t(piece.cartoon.get());
    bool isNew;
    auto& draw = static_cast<CartoonDraw&>(
        draws_->Get(DrawType::Cartoon, piece.node->keyPrefix() + source, isNew));
    draw.isOpenAlpha(piece.node->config.isBlink);
    if (isNew && piece.sprite)
        draw.Play({piece.sprite}, 0);
    else if (isNew)
        draw.Play(piece.cartoon->sprites, piece.cartoon->fps);
    Vector2 start = leftBottom(piece);
    // Done for old draws as well, since each piece brings its own place and colour.
    draw.Add({start.x, start.y, piece.m_Rect.width, piece.m_Rect.height},
             piece.node->config.fontColor);
}

} // namespace QEL
