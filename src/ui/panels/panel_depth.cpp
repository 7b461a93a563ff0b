/*
 * Turns the depth of a panel into sorting orders for its canvases, and places visible panels among
 * each other. Within one depth the canvases keep the order of their template. Moving to the front
 * means one depth above the highest visible panel, with all renumbered when the range is used up.
 * The order of the visible panels also decides which of them go under the root above the blur.
 */
#include "ui/panels/panel_depth.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "ui/panels/ui_system.h"

namespace TQ::UI {

/// Room for the canvases of one panel between two whole depths.
static constexpr float ordersEach = 100;

void PanelDepth::GetOrResetCanvas(SceneObject& object, std::vector<Canvas*>& list)
{
    HOTFIX_STATIC(GetOrResetCanvas, object, list);
    list = object.allInChildren<Canvas>(true);
    // Stable, so that canvases with equal orders stay in the sequence in which they were found.
    std::ranges::stable_sort(list, {}, &Canvas::sortingOrder);
}

void PanelDepth::InitDefaultDepth(SceneObject& panel)
{
    HOTFIX(InitDefaultDepth, panel);
    std::vector<Canvas*> canvases;
    GetOrResetCanvas(panel, canvases);
    // The sorted list has to be taken before SetPanelDepth overwrites the template's orders with
    // 1, 2, 3 and so on. Canvases added later get no number until this runs again.
    defaultPanelDepth.assign(canvases.begin(), canvases.end());
    currentDepth = 0;
    SetPanelDepth(0);
}

void PanelDepth::AddDepth(float depth)
{
    HOTFIX(AddDepth, depth);
    if (defaultPanelDepth.empty())
        return;
    currentDepth = depth;
    // Depth 11 gives the first canvas 1101 and the third 1103. A canvas that is gone is skipped,
    // but its number stays unused, so the others keep theirs.
    for (size_t i = 0; i < defaultPanelDepth.size(); ++i)
        if (auto& canvas = defaultPanelDepth[i])
            canvas->sortingOrder = saturate<int32_t>(depth * ordersEach + float(i + 1));
}

void PanelDepth::SetPanelDepth(int32_t depth)
{
    HOTFIX(SetPanelDepth, depth);
    // Here the depth is a plain sorting order, not multiplied by ordersEach: 5 gives 6, 7, 8.
    // currentDepth is left as it was.
    for (size_t i = 0; i < defaultPanelDepth.size(); ++i)
        if (auto& canvas = defaultPanelDepth[i])
            canvas->sortingOrder = depth + int32_t(i) + 1;
}

int32_t PanelDepth::GetMinDepth() const
{
    HOTFIX(GetMinDepth);
    return defaultPanelDepth.empty() ? 0 : defaultPanelDepth.front()->sortingOrder;
}

int32_t PanelDepth::GetMaxDepth() const
{
    HOTFIX(GetMaxDepth);
    return defaultPanelDepth.empty() ? 0 : defaultPanelDepth.back()->sortingOrder;
}

void PanelDepth::EachPanel(const std::function<void(Canvas&)>& action) const
{
    HOTFIX(EachPanel, action);
    // Walks over a copy, so that an action may have the list built anew without breaking the loop.
    for (auto& canvas : std::vector(defaultPanelDepth))
        if (canvas)
            action(*canvas);
}

void PanelDepthMono::onCreated()
{
    std::vector<Canvas*> canvases;
    PanelDepth::GetOrResetCanvas(object(), canvases);
    // Numbered like the canvases of a panel: depth 2 gives 201, 202 and so on.
    for (size_t i = 0; i < canvases.size(); ++i)
        canvases[i]->sortingOrder = depth * int32_t(ordersEach) + int32_t(i) + 1;
    // The orders are given once; after that the component has nothing left to do.
    object().remove(*this);
}

// Where a panel stands among the others

static constexpr float firstDepth = 11;
static constexpr float endDepth = 90; // here begin those that stay where they are

void UIPanelBase::SetDepth(int32_t depth)
{
    HOTFIX(SetDepth, depth);
    canvas->sortingOrder = depth;
}

void UIPanelBase::MoveToFront()
{
    HOTFIX(MoveToFront);
    std::vector<Ptr<UIPanelBase>> visible;
    UISystem::instance->GetMaxDepthPanelExFix(visible);
    if (visible.empty())
        return AddDepth(firstDepth);
    // A panel that is the only visible one is in front already and at most has to be lifted to
    // firstDepth.
    if (visible.size() > 1 || visible[0] != this) {
        // If the highest stands at 89, the next would be 90, which is taken. Five visible panels
        // are then packed into 11 to 15 in their present order, and this one goes to 16.
        if (visible.back()->currentDepth() + 1 >= endDepth)
            for (float depth = firstDepth; auto panel : visible)
                panel->AddDepth(depth++);
        return AddDepth(visible.back()->currentDepth() + 1);
    }
    if (currentDepth() < firstDepth)
        AddDepth(firstDepth);
}

void UIPanelBase::CalculationCameraType()
{
    HOTFIX(CalculationCameraType);
    std::vector<Ptr<UIPanelBase>> visible;
    UISystem::instance->GetMaxDepthPanel(visible);
    if (visible.size() == 1)
        return setCameraType(PanelCameraType::Default);
    auto isSharp = [](Ptr<UIPanelBase> panel) {
        return panel->startBlurExcep || panel->isBlurExcep();
    };
    // Looks from the front for the first panel that the blur spares; base() then points just
    // behind it. With A, B, C, D and B spared, C and D go to Top. If none is spared, `top` is the
    // beginning and all get Default; if D is, nothing lies above it.
    auto top = std::ranges::find_if(visible.rbegin(), visible.rend(), isSharp).base();
    for (auto panel = visible.begin(); panel != visible.end(); ++panel)
        (*panel)->setCameraType(panel >= top && top != visible.begin() ? PanelCameraType::Top
                                                                       : PanelCameraType::Default);
}

void UIPanelBase::setCameraType(PanelCameraType layer)
{
    HOTFIX(setCameraType, layer);
    if (startBlurExcep || isBlurExcep()) // the blur has its place
        return;
    cameraType_ = layer;
    if (layer != PanelCameraType::Default && layer != PanelCameraType::Top)
        throw std::invalid_argument(filled("cameraType Error! type:{0}", layer));
    auto& system = *UISystem::instance;
    auto& root = layer == PanelCameraType::Top ? system.TopPanelRoot : system.PanelRoot;
    object().setParent(root.get(), false);
}

} // namespace TQ::UI
