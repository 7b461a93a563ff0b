#pragma once
#include "engine/ui/canvas.h"

namespace TQ::UI {

/// Whether a panel is drawn with the others, or above the blur.
enum class PanelCameraType : int32_t { Default, Top };

/// Where a panel stands among the others: the sorting orders of its canvases.
class PanelDepth {
public:
    /// The canvases below the object, by the orders that its template gave them.
    void InitDefaultDepth(SceneObject& panel);
    /// Does nothing before the canvases are known.
    void AddDepth(float depth);
    void SetPanelDepth(int32_t depth);
    void DefaultDepth() { AddDepth(0); }
    int32_t GetMinDepth() const;
    int32_t GetMaxDepth() const;
    int32_t GetStartMinDepth() const { return defaultPanelDepth.empty() ? 0 : 1; }
    int32_t GetStartMaxDepth() const { return int32_t(defaultPanelDepth.size()); }
    void EachPanel(const std::function<void(Canvas&)>& action) const;
    /// Fills the list with the canvases below the object, inactive ones too, the lowest first.
    static void GetOrResetCanvas(SceneObject& object, std::vector<Canvas*>& list);

    float currentDepth = 0;

private:
    std::vector<Ref<Canvas>> defaultPanelDepth; // the first one has the number 1
};

/// Gives canvases outside of panels a fixed place in the drawing order.
class PanelDepthMono : public Component {
public:
    void onCreated() override;

    int8_t depth = 0;

    REFLECT_DERIVED(PanelDepthMono, Component, depth)
};

} // namespace TQ::UI
