/*
 * Keeps what is drawn below an object at one sorting order, or particle systems at one scale. An
 * effect tied to a canvas collects its renderers once at the start, then compares orders in each
 * late update and rewrites them only on a change. The other two components look up their children
 * anew on each call.
 */
#include "ui/widgets/effect_order.h"

#include "engine/draw/particle_system.h"
#include "engine/reflection/hotfix.h"
#include "engine/ui/canvas.h"

void UIFxRQGraphic::onStart()
{
    HOTFIX(onStart);
    if (!canvas)
        canvas = object().inParents<Canvas>();
    if (!canvas)
        return setEnabled(false);
    auto all = object().allInChildren<Renderer>(true);
    renderers.assign(all.begin(), all.end());
    CheckQueue(canvas->currentOrder() + relativeSortingOrder);
}

void UIFxRQGraphic::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    if (!canvas)
        return;
    int32_t order = canvas->currentOrder() + relativeSortingOrder;
    // With a relative order of 2, a canvas that goes from 10 to 20 gives 22 against the kept 12,
    // so the renderers are rewritten.
    if (order != lastOrderInLayer)
        CheckQueue(order);
}

void UIFxRQGraphic::CheckQueue(int32_t orderInLayer)
{
    HOTFIX(CheckQueue, orderInLayer);
    lastOrderInLayer = orderInLayer;
    for (auto& renderer : renderers)
        if (renderer)
            renderer->sortingOrder = orderInLayer;
}

void RenderSortingOrder::Set(int32_t value)
{
    HOTFIX(Set, value);
    for (auto renderer : object().allInChildren<Renderer>())
        renderer->sortingOrder = value;
}

void ParticleScale::Set()
{
    HOTFIX(Set);
    for (auto system : object().allInChildren<ParticleSystem>())
        system->object().setLocalScale({scale, scale, scale});
}
