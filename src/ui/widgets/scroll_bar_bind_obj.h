#pragma once
#include "engine/ui/slider.h"

namespace TQ::UI {

/// Moves a marker along with a scrollbar and reports when that rests on a whole step.
class ScrollBarBindObj : public Referable {
public:
    ScrollBarBindObj(Scrollbar& scrollbar, SceneObject& target, int32_t maxindex,
                     std::function<void(int32_t)> onArriveIndex);
    ScrollBarBindObj(const ScrollBarBindObj&) = delete;
    ~ScrollBarBindObj() { Dispose(); }

    void OnValueChanged(float value);
    float GetCurCellWidth(float index) const;
    void Dispose();

    Ref<SceneObject> target;
    Ref<Scrollbar> scrollBar;
    int32_t maxIndex;
    std::function<void(int32_t)> onArriveIndex;
    float midWidth = 120;   // of a step
    float scallOffset = 15; // before the first one
    Vector3 temp{1, 1, 1};  // where the marker stands
    float dis = 0.01f;      // how near to a step is on it

private:
    Shared<UiListener> listener;
};

} // namespace TQ::UI
