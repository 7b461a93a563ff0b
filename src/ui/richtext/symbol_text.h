#pragma once
#include "engine/ui/text.h"
#include "ui/richtext/owner.h"
#include "ui/richtext/render_cache.h"
#include "ui/richtext/text_parser.h"

namespace QEL {

/// A text with pictures, faces, links and moving parts, written as TextParser reads it. Used like
/// any other text.
class SymbolText : public Text, public Owner {
public:
    void setText(std::string_view text) override;
    void setColor(const Color& color) override;
    /// It is taken apart anew.
    virtual void SetTextDirty();
    /// Its pieces find their places anew.
    void MarkLayoutDirty();
    void SetRenderDirty() override { markVerticesDirty(); }

    int32_t minLineHeight() const override { return m_MinLineHeight; }
    void setMinLineHeight(int32_t height);
    LineAlignment lineAlignment() const override { return m_LineAlignment; }
    void setLineAlignment(LineAlignment alignment);
    Anchor anchor() const override { return Anchor(alignment()); }
    Ptr<const ElementSegment> elementSegment() const override;
    bool isCheckFontY() const { return m_isCheckFontY; }
    void setIsCheckFontY(bool on);
    /// Makes what the text asks for by <external ...>.
    TextParser::ExternalNodes getExternalNode;

    float preferredWidth() override;
    float preferredHeight() override;
    float getNodeWidth() const;  // of the widest line, were there no edge
    float getNodeHeight() const; // at the present width
    /// Finds the places at once, after the width was set.
    void UpdateTextHeight();
    /// Takes over what is seen at these places.
    void UpdateRenderElement();
    /// Lets all its pieces go.
    void Clear();
    const RenderCache& renderCache() const { return mRenderCache; }
    const NodeList& nodes() const { return mNodeList; }
    bool isUsedFont(const Font& font) const;

    void markAllDirty() override;
    void rebuild(RebuildPhase phase) override;
    void updateGeometry() override;
    void updateMaterial() override;
    void onCreated() override;
    void onEnabled() override;
    void onDisabled() override;
    void onLateUpdate() override;
    void onRectChanged() override;
    void onFieldChanged(std::string_view) override { markAllDirty(); }

protected:
    TextConfig CreateConfig() const;
    void parse(std::string_view text, NodeList& nodes);

    NodeList mNodeList;
    RenderCache mRenderCache; // its pieces are parts of the nodes
    bool m_textDirty = true, m_layoutDirty = false;

private:
    void UpdateByDirty();
    void UpdateByTextDirty();
    Vector2 drawOffset();

    std::string m_ElementSegment = "Default";
    int32_t m_MinLineHeight = 10;
    LineAlignment m_LineAlignment = LineAlignment::Bottom;
    bool m_isCheckFontY = false;
    float lastWidth_ = -1;
    LineLayout layout_;
    TextDraws draws_{*this};

public:
    REFLECT_DERIVED(SymbolText, Text, m_ElementSegment, m_MinLineHeight, m_LineAlignment,
                    m_isCheckFontY, isCheckFontY, setIsCheckFontY, SetTextDirty, MarkLayoutDirty,
                    SetRenderDirty, setMinLineHeight, setLineAlignment, getNodeWidth, getNodeHeight,
                    UpdateTextHeight, UpdateRenderElement, Clear, getExternalNode)
};

/// A log: texts are added to its end, and the oldest ones leave.
class SymbolLabel : public SymbolText {
public:
    SymbolLabel() { m_textDirty = false; } // it has no text to take apart

    /// How many stay when another one comes.
    int32_t MaxElement() const;
    void MaxElement(int32_t most);
    void Append(std::string_view text);
    /// Throws: a log only grows.
    void setText(std::string_view text) override;
    void SetTextDirty() override;

private:
    int32_t m_MaxElement = 30;

    REFLECT_DERIVED(SymbolLabel, SymbolText, m_MaxElement, Append)
};

} // namespace QEL
