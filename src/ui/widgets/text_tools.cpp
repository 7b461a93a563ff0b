/*
 * Helpers around a text: one spreads its letters, one fills a template, one chooses the alignment
 * by height, and Label limits how often a text is rebuilt.
 */
#include "ui/widgets/text_tools.h"

#include "engine/console.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/text.h"

namespace TQ::UI {

void TextSpacing::modifyMesh(MeshBuilder& mesh)
{
    HOTFIX(modifyMesh, mesh);
    auto text = get<Text>();
    if (!text)
        return console::error("Missing Text component");
    for (auto& line : text->lines())
        for (uint32_t i = line.first; i < line.end && i * 4 + 3 < mesh.vertices.size(); ++i)
            for (uint32_t corner = 0; corner < 4; ++corner)
                mesh.vertices[i * 4 + corner].position.x += _textSpacing * float(i - line.first);
}

void TextStencil::Set(const Any& value)
{
    HOTFIX(Set, value);
    if (!text)
        return;
    // Taken before the first filling overwrites the text, so later values go into the template and
    // not into an earlier result.
    if (stencil_text.empty())
        stencil_text = text->text();
    text->setText(filled(stencil_text, value));
}

void TextWrapTool::onCreated()
{
    HOTFIX(onCreated);
    if (text)
        fontSize = float(text->fontSize());
}

void TextWrapTool::onEnabled()
{
    HOTFIX(onEnabled);
    // More than two font sizes high counts as wrapped: at size 20, a height of 48 takes the new
    // alignment. This is decided on enabling, not when the text changes later.
    if (text)
        text->setAlignment(text->preferredHeight() > 2 * fontSize ? newAlignment : originAlignment);
}

} // namespace TQ::UI

namespace UI {

void Label::buildMesh(MeshBuilder& mesh)
{
    HOTFIX(buildMesh, mesh);
    if (!font())
        return;
    Text::buildMesh(mesh);
    last_size = rect().size();
}

void Label::onRectChanged()
{
    HOTFIX(onRectChanged);
    if (!object().activeInHierarchy())
        return Text::onRectChanged();
    // The mesh was built for `last_size`, so a change that leaves the size alone needs no new
    // vertices.
    if (rect().size() != last_size)
        markVerticesDirty();
    // A change made by the layout pass itself must not ask for another layout.
    if (rebuilding::phase() != RebuildPhase::Layout)
        markLayoutDirty();
}

} // namespace UI
