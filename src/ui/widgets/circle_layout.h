#pragma once
#include "engine/scene/object.h"

namespace Movra::UI {

/// Places its children on a circle, the first one at the top.
class CircleLayout : public Component {
public:
    void SetDirty();
    void CalculateLayout();

    void onEnabled() override { SetDirty(); }
    void onChildrenChanged() override { SetDirty(); }
    void onRectChanged() override { SetDirty(); }
    void onFieldChanged(std::string_view) override { SetDirty(); }

    float m_radiu = 100;
    float m_space = 10, m_offset = 10; // degrees: between neighbours, and of the first child
    bool m_sizeFitter = false;         // as large as its own rectangle
    bool m_angleFitter = false;        // all around, evenly
    bool m_clockwise = true;
    std::vector<Ref<SceneObject>> m_RectChildren; // that it placed

    REFLECT_DERIVED(CircleLayout, Component, m_radiu, m_space, m_offset, m_sizeFitter,
                    m_angleFitter, m_clockwise)
};

} // namespace Movra::UI
