/*
 * Turns marked-up text into nodes, the nodes into placed pieces, and the pieces into meshes on
 * child draw objects. Two flags drive this lazily: changes mark text or layout as stale, and
 * UpdateByDirty parses, lays out and refills the piece cache before a measurement or a redraw.
 * Pieces refer to nodes and lines, so the cache is emptied before those change. Enabled texts
 * stand in a shared list, through which a rebuilt font reaches those that use it in a node.
 */
#include "ui/richtext/symbol_text.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "ui/richtext/symbol_text_init.h"

namespace QEL {

static std::vector<Ref<SymbolText>>& ActiveList()
{
    static std::vector<Ref<SymbolText>> all;
    return all;
}

/// Those whose own font it is hear of it as texts.
static void RebuildForFont(Font& font)
{
    // Works on a copy, since a text that is enabled or disabled during the calls changes the list
    // itself.
    auto present = ActiveList();
    for (auto& text : present)
        if (text && text->font() != &font && text->isUsedFont(font))
            text->fontTextureChanged();
}

void SymbolText::onCreated()
{
    HOTFIX(onCreated);
    // A static is set up once, so the first text created registers the listener on behalf of the
    // later ones too.
    [[maybe_unused]] static int32_t listener = Font::onRebuilt(RebuildForFont);
    Text::onCreated();
    auto children = object().children();
    for (auto child : children)
        if (child->get<DrawObject>()) // of the text that this one is a copy of
            child->destroy();
}

void SymbolText::onEnabled()
{
    HOTFIX(onEnabled);
    Text::onEnabled();
    ActiveList().push_back(this);
}

void SymbolText::onDisabled()
{
    HOTFIX(onDisabled);
    Text::onDisabled();
    std::erase(ActiveList(), this);
    draws_.Free();
    markVerticesDirty(); // for the next time
}

bool SymbolText::isUsedFont(const Font& font) const
{
    HOTFIX(isUsedFont, font);
    return std::ranges::any_of(mNodeList, [&](auto& node) {
        return node->config.font == &font && cast<const TextNode>(node.get());
    });
}

// Settings

void SymbolText::setText(std::string_view text)
{
    HOTFIX(setText, text);
    if (text == this->text())
        return;
    Text::setText(text);
    SetTextDirty();
}

void SymbolText::setColor(const Color& color)
{
    HOTFIX(setColor, color);
    if (color == this->color())
        return;
    Text::setColor(color);
    // The parse writes the colour into the style of the nodes, so a redraw alone would still show
    // the old one.
    SetTextDirty();
}

void SymbolText::setMinLineHeight(int32_t height)
{
    HOTFIX(setMinLineHeight, height);
    if (std::exchange(m_MinLineHeight, height) != height)
        markAllDirty();
}

void SymbolText::setLineAlignment(LineAlignment alignment)
{
    HOTFIX(setLineAlignment, alignment);
    if (std::exchange(m_LineAlignment, alignment) != alignment)
        markAllDirty();
}

void SymbolText::setIsCheckFontY(bool on)
{
    HOTFIX(setIsCheckFontY, on);
    if (std::exchange(m_isCheckFontY, on) != on)
        markVerticesDirty();
}

Ptr<const ElementSegment> SymbolText::elementSegment() const
{
    HOTFIX(elementSegment);
    return ESFactory::Get(m_ElementSegment);
}

void SymbolText::SetTextDirty()
{
    HOTFIX(SetTextDirty);
    m_textDirty = true;
    markVerticesDirty();
}

void SymbolText::MarkLayoutDirty()
{
    HOTFIX(MarkLayoutDirty);
    m_layoutDirty = true;
    markLayoutDirty();
    markVerticesDirty();
}

void SymbolText::markAllDirty()
{
    Text::markAllDirty();
    m_layoutDirty = true;
    SetTextDirty();
}

void SymbolText::onRectChanged()
{
    float width = rect().size().x;
    // The right side of |= runs even if the flag is already set, so lastWidth_ stays current.
    // Going from 200x50 to 200x80 keeps the places; going to 180x50 makes them stale.
    m_layoutDirty |= std::exchange(lastWidth_, width) != width;
    Text::onRectChanged();
}

// Pieces

TextConfig SymbolText::CreateConfig() const
{
    HOTFIX(CreateConfig);
    TextConfig config;
    config.font = font();
    config.fontStyle = fontStyle();
    config.fontSize = fontSize();
    config.fontColor = color();
    config.dyncSpeed = Tools::s_dyn_default_speed;
    config.lineAlignment = m_LineAlignment;
    auto effect = cast<Shadow>(get<MeshEffect>());
    if (!effect)
        return config;
    bool isOutline = cast<Outline>(effect);
    config.effectType = isOutline ? EffectType::Outline : EffectType::Shadow;
    config.effectColor = effect->effectColor;
    config.effectDistance = effect->effectDistance;
    return config;
}

void SymbolText::parse(std::string_view text, NodeList& nodes)
{
    TextParser::parser(*this, text, CreateConfig(), nodes, getExternalNode);
}

void SymbolText::UpdateByDirty()
{
    HOTFIX(UpdateByDirty);
    if (m_textDirty || m_layoutDirty)
        UpdateTextHeight();
}

/// Who makes the elements of the text may set another one meanwhile.
void SymbolText::UpdateByTextDirty()
{
    HOTFIX(UpdateByTextDirty);
    // Cleared before the parse: if another text is set meanwhile, the flag raised by that
    // survives. The nodes made here are then dropped, and the next update reads the newer text.
    m_textDirty = false;
    Clear();
    const std::string present = text();
    NodeList nodes;
    parse(present, nodes);
    if (present == text())
        mNodeList = std::move(nodes);
}

void SymbolText::Clear()
{
    HOTFIX(Clear);
    mRenderCache.Release(); // its pieces are parts of the nodes
    mNodeList.clear();
    draws_.Free();
    m_layoutDirty = true;
}

void SymbolText::UpdateTextHeight()
{
    HOTFIX(UpdateTextHeight);
    if (m_textDirty)
        UpdateByTextDirty();
    mRenderCache.Release();
    layout_.fill(mNodeList, *this, rect().size().x, pixelsPerUnit());
    // Must be false before UpdateRenderElement, which leaves the cache empty while the layout is
    // stale.
    m_layoutDirty = false;
    UpdateRenderElement();
}

void SymbolText::UpdateRenderElement()
{
    HOTFIX(UpdateRenderElement);
    mRenderCache.Release();
    if (rect().size().x > 0 && !m_layoutDirty) // else the next picture finds the places first
        layout_.render(mRenderCache);
    markVerticesDirty();
}

float SymbolText::preferredWidth()
{
    HOTFIX(preferredWidth);
    UpdateByDirty();
    return getNodeWidth();
}

float SymbolText::preferredHeight()
{
    HOTFIX(preferredHeight);
    UpdateByDirty();
    return getNodeHeight();
}

float SymbolText::getNodeWidth() const
{
    HOTFIX(getNodeWidth);
    // With widths 40 and 30, a new line, then 50, the sum runs 40, 70, 50 and the result is 70.
    // The node that carries the new-line mark still counts for the line it ends.
    float widest = 0, width = 0;
    for (auto& node : mNodeList) {
        width += node->getWidth();
        widest = std::max(widest, width);
        if (node->isNewLine)
            width = 0;
    }
    return widest;
}

float SymbolText::getNodeHeight() const
{
    HOTFIX(getNodeHeight);
    return layout_.height();
}

// Drawing

void SymbolText::rebuild(RebuildPhase phase)
{
    constexpr float mostPixels = 10; // for each unit: a canvas that is not fitted yet
    if (phase != RebuildPhase::PreRender || isCulled() || !isActiveAndEnabled() ||
        pixelsPerUnit() >= mostPixels)
        return;
    // After a return above, the flags stay set, so a later call catches up.
    UpdateByDirty();
    Text::rebuild(phase);
}

/// Of the layout's origin from the pivot; y counts down.
Vector2 SymbolText::drawOffset()
{
    Vector2 size = rect().size(), pivot = rect().pivot();
    float below = size.y - getNodeHeight();
    // Whole-number division gives the row: 0 upper, 1 middle, 2 lower. In a height of 100 with 60
    // of text, 40 is left: middle adds 20, lower adds 40. Text taller than the element makes this
    // part negative.
    Vector2 offset{-pivot.x * size.x, pivot.y * size.y + below * float(int(alignment()) / 3) / 2};
    if (alignByGeometry())
        offset -= mRenderCache.OnAlignByGeometry(pixelsPerUnit(), layout_.lines[0].y);
    return offset;
}

void SymbolText::updateGeometry()
{
    HOTFIX(updateGeometry);
    buildingGeometry_ = true;
    // Comes before the test, so that with no pieces or a negative size the former picture still
    // goes away.
    draws_.Free();
    Vector2 size = rect().size();
    if (size.x >= 0 && size.y >= 0 && !mRenderCache.isEmpty())
        mRenderCache.Render(draws_, size.y, drawOffset(), pixelsPerUnit());
    buildingGeometry_ = false;
    updateMaterial();
}

void SymbolText::updateMaterial()
{
    HOTFIX(updateMaterial);
    auto used = draws_.used();
    if (used.empty())
        return;
    Ptr<Material> material = renderedMaterial();
    for (DrawObject* draw : used)
        draw->UpdateMaterial(material);
}

void SymbolText::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    for (DrawObject* draw : draws_.used())
        draw->UpdateSelf(Clock::deltaTime());
}

// The log

void SymbolLabel::SetTextDirty()
{
    // Does nothing, so that m_textDirty stays false. A parse would run Clear and lose the log,
    // whose nodes don't come from text().
    HOTFIX(SetTextDirty);
}

void SymbolLabel::setText(std::string_view text)
{
    HOTFIX(setText, text);
    throw std::logic_error("text");
}

int32_t SymbolLabel::MaxElement() const
{
    HOTFIX(MaxElement);
    return m_MaxElement;
}

void SymbolLabel::MaxElement(int32_t most)
{
    HOTFIX(MaxElement, most);
    m_MaxElement = most;
}

void SymbolLabel::Append(std::string_view text)
{
    HOTFIX(Append, text);
    NodeList added;
    parse(text, added);
    auto entryOf = [](auto& node) { return node->userdata.template number<int32_t>(); };
    int32_t last = mNodeList.empty() ? 0 : entryOf(mNodeList.back());
    // Nodes carry the number of their entry. With a MaxElement of 30 and a last number of 31,
    // entry 1 goes, as 31 - 1 is not below 30, and entry 2 stays: 30 old ones beside the new one.
    auto stays = std::ranges::find_if(
        mNodeList, [&](auto& node) { return last - entryOf(node) < MaxElement(); });
    mRenderCache.Release();
    mNodeList.erase(mNodeList.begin(), stays);

    // One number for the whole added text, so its nodes later leave together.
    for (auto& node : added)
        node->userdata = last + 1;
    // Closes the entry, so that the next one begins on a new line.
    if (!added.empty())
        added.back()->setNewLine(true);
    std::ranges::move(added, std::back_inserter(mNodeList));
    MarkLayoutDirty();
}

} // namespace QEL
