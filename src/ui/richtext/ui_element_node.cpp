/*
 * Pins a scene object by its top left corner, moves it to its rect in the text with y turned
 * round, and destroys it with the node.
 */
#include "ui/richtext/ui_element_node.h"

namespace QEL {

UIElementNode::UIElementNode(SceneObject& root) : root(&root)
{
    auto& rect = root.addRect();
    rect.setPivot({0, 1});
    rect.setAnchors({0, 1}, {0, 1});
    root.setActive(true);
}

UIElementNode::~UIElementNode()
{
    if (root)
        root->destroy();
}

void UIElementNode::OnRender(Owner&, const Rect& rect)
{
    if (root)
        root->rect()->setAnchoredPosition({rect.x, -rect.y});
}

} // namespace QEL
