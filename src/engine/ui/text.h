#pragma once
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

/// Shows a text; without a font it shows nothing.
class Text : public Graphic, public LayoutSource {
public:
    Text();
    ~Text() override;

    const std::string& text() const { return text_; }
    virtual void setText(std::string_view text);
    Ptr<Font> font() const { return font_.get(); }
    virtual void setFont(Font* font);
    int32_t fontSize() const { return fontSize_; }
    void setFontSize(int32_t size) { change(fontSize_, size); }
    FontStyle fontStyle() const { return fontStyle_; }
    TextAnchor alignment() const { return alignment_; }
    void setAlignment(TextAnchor alignment) { change(alignment_, alignment); }
    bool alignByGeometry() const { return alignByGeometry_; }
    void setAlignByGeometry(bool on) { change(alignByGeometry_, on); }
    float lineSpacing() const { return lineSpacing_; }
    bool richText() const { return richText_; }
    void setRichText(bool on) { change(richText_, on); }
    /// Lines that are too long run over the edge instead of being broken.
    bool horizontalOverflow() const { return horizontalOverflow_; }
    void setHorizontalOverflow(bool on) { change(horizontalOverflow_, on); }
    /// Lines below the lower edge are shown, too.
    bool verticalOverflow() const { return verticalOverflow_; }
    void setVerticalOverflow(bool on) { change(verticalOverflow_, on); }

    /// What is too long for one line is set in smaller letters instead of being broken.
    bool shrinks() const { return shrinks_; }
    void setShrinks(bool on) { change(shrinks_, on); }

    /// In units, up to date at each call: on one line; at the present width.
    virtual float preferredWidth();
    virtual float preferredHeight();
    /// Where the caret stands before that character: left and lower edge, and the height in z.
    Vector3 caret(size_t character);
    std::vector<float> edges() { return shaped().edges(); } // see there
    /// The number of characters, tags left out.
    size_t characterCount();
    /// As they were broken for the mesh: each character there has one quad.
    const std::vector<TextLayout::Line>& lines() const { return layout_.lines(); }

    Material& defaultMaterial() const override { return Material::font(); }
    Ptr<Texture> texture() const override;
    void onCreated() override;
    void updateGeometry() override;
    void buildMesh(MeshBuilder& mesh) override;
    LayoutSize layoutSize(int axis) override;
    /// The texture of its own font was laid out anew.
    virtual void fontTextureChanged();

protected:
    TextSettings settings() const;
    bool buildingGeometry_ = false; // news of the font don't matter then

private:
    template <class T>
    void change(T& member, T value)
    {
        if (std::exchange(member, value) != value)
            markAllDirty();
    }
    TextLayout& shaped();

    std::string text_;
    Ref<Font> font_;
    int32_t fontSize_ = 24;
    FontStyle fontStyle_ = FontStyle::Normal;
    TextAnchor alignment_ = TextAnchor::UpperLeft;
    bool alignByGeometry_ = false, richText_ = true;
    bool horizontalOverflow_ = false, verticalOverflow_ = false, shrinks_ = false;
    float lineSpacing_ = 1;
    TextLayout layout_;

public:
    REFLECT_DERIVED(Text, Graphic, text_, font_, fontSize_, fontStyle_, alignment_,
                    alignByGeometry_, richText_, horizontalOverflow_, verticalOverflow_, shrinks_,
                    lineSpacing_)
};

DESCRIBED_ONCE(Text);
DESCRIBED_ONCE(Ref<Text>);
