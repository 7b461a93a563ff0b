/*
 * Spreads the active children that have a rectangle over a circle, recomputing all positions
 * whenever SetDirty is called while the component is active.
 */
#include "ui/widgets/circle_layout.h"

#include "engine/reflection/hotfix.h"

namespace Movra::UI {

void CircleLayout::SetDirty()
{
    HOTFIX(SetDirty);
    if (isActiveAndEnabled())
        CalculateLayout();
}

void CircleLayout::CalculateLayout()
{
    HOTFIX(CalculateLayout);
    m_RectChildren.clear();
    for (Ptr<SceneObject> child : object().children())
        if (child->rect() && child->activeInHierarchy())
            m_RectChildren.push_back(child);
    float radius = m_radiu;
    if (auto rect = object().rect(); rect && m_sizeFitter)
        radius = std::min(rect->size().x, rect->size().y) / 2;
    // Four children with m_angleFitter and offset 10 stand at 10, 100, 190 and 280 degrees.
    // Without children the float division gives infinity, which the loop never uses.
    float step = m_angleFitter ? 360.0f / m_RectChildren.size() : m_space;
    float angle = m_offset, side = m_clockwise ? radius : -radius;
    for (auto& child : m_RectChildren) {
        child->setLocalPosition(
            {side * std::sin(angle * degrees), radius * std::cos(angle * degrees)});
        angle += step;
    }
}

} // namespace Movra::UI
