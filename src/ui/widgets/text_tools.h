#pragma once
#include "engine/ui/text.h"

namespace TQ::UI {

/// More space between the characters of the text beside it.
class TextSpacing : public MeshEffect {
public:
    float _textSpacing = 1;

    void modifyMesh(MeshBuilder& mesh) override;

    REFLECT_DERIVED(TextSpacing, MeshEffect, _textSpacing)
};

/// Fills a value into a text that its template wrote with a {0}.
struct TextStencil {
    Ref<Text> text;
    std::string stencil_text; // what the template wrote; known after the first call

    void Set(const Any& value);
    REFLECT(TextStencil, text, Set, stencil_text)
};

/// Aligns a text in another way when it has more than two lines.
class TextWrapTool : public Component {
public:
    Ref<Text> text;
    TextAnchor originAlignment{}, newAlignment{};

    void onCreated() override;
    void onEnabled() override;

private:
    float fontSize = 0;

    REFLECT_DERIVED(TextWrapTool, Component, text, originAlignment, newAlignment)
};

} // namespace TQ::UI

namespace UI {

/// A text that is set anew only if its size has really changed.
class Label : public Text {
public:
    void buildMesh(MeshBuilder& mesh) override;
    void onRectChanged() override;

private:
    Vector2 last_size{-1000, -1000};

    REFLECT_DERIVED(Label, Text)
};

} // namespace UI
