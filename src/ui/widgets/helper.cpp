/*
 * Gathers small scene and UI chores in static calls that keep no state of their own. The longest
 * is CreateEffect, which clones an effect, fits the copy to its parent and leaves the drawing
 * order to a UIFxRQGraphic on the copy.
 */
#include "ui/widgets/helper.h"

#include "engine/content/clone.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/toggle.h"
#include "resources/assets/auto_release.h"
#include "ui/input/hit_testers.h"
#include "ui/widgets/effect_order.h"

namespace TQ::UI {

void Helper::SetSprite(Ptr<Image> image, const std::string& name, bool isSetNativeSize)
{
    HOTFIX_STATIC(SetSprite, image, name, isSetNativeSize);
    if (image)
        Tovu::AutoImage::Set(image, name, isSetNativeSize);
}

Ptr<Toggle> Helper::GetSelect(const ToggleGroup& group)
{
    HOTFIX_STATIC(GetSelect, group);
    auto all = group.activeToggles();
    // With several toggles on, only the first of the group's list is given; GetSelects gives them
    // all.
    return all.empty() ? nullptr : all.front();
}

std::vector<Toggle*> Helper::GetSelects(const ToggleGroup& group)
{
    HOTFIX_STATIC(GetSelects, group);
    return group.activeToggles();
}

std::string Helper::GetColor(const Color& color)
{
    HOTFIX_STATIC(GetColor, color);
    // Channels go from 0..1 to 0..255, so 1 is written as FF and 0 as 00, with alpha last.
    auto whole = [](float channel) { return saturate<int32_t>(channel * 255); };
    return filled("{0:X2}{1:X2}{2:X2}{3:X2}", whole(color.r), whole(color.g), whole(color.b),
                  whole(color.a));
}

void Helper::SetLayer(SceneObject& go, int32_t layer)
{
    HOTFIX_STATIC(SetLayer, go, layer);
    go.setLayer(layer, true);
}

void Helper::CreateEffect(SceneObject& parent, const SceneObject& effect, Ptr<Canvas> sortLayer,
                          int32_t relativeSortingOrder)
{
    HOTFIX_STATIC(CreateEffect, parent, effect, sortLayer, relativeSortingOrder);
    SceneObject& copy = clone(effect);
    SetLayer(copy, parent.layer());
    copy.setParent(&parent);
    // Position and scale are relative to the parent, so they are set after it.
    copy.setLocalPosition({});
    copy.setLocalScale({1, 1, 0}); // flat, or it would reach through the canvas
    // An effect that already has the component keeps it and only gets new values. A null sortLayer
    // leaves it to onStart to look for a canvas above.
    auto& order = copy.getOrAdd<UIFxRQGraphic>();
    order.canvas = sortLayer;
    order.relativeSortingOrder = relativeSortingOrder;
}

GraphicHitTester& Helper::CheckHitTester(SceneObject& go)
{
    HOTFIX_STATIC(CheckHitTester, go);
    auto present = go.get<HitTester>();
    if (auto own = cast<GraphicHitTester>(present))
        return *own;
    // The other kind goes first, so that the object does not hold two hit testers.
    if (present)
        go.remove(*present);
    return go.add<GraphicHitTester>();
}

void Helper::SetParent(SceneObject& go, Ptr<SceneObject> parent)
{
    HOTFIX_STATIC(SetParent, go, parent);
    go.setParent(parent);
    go.setLocalScale({1, 1, 1});
    go.setLocalPosition({});
    // Spans the parent from corner to corner and keeps the object's own pivot. An object without a
    // rectangle is only scaled and moved.
    if (auto rect = go.rect())
        rect->place({0, 0}, {1, 1}, rect->pivot(), {0, 0}, {0, 0});
}

} // namespace TQ::UI
