/*
 * Puts an object into a drawing band, with another band for the first delayTime seconds after it
 * is enabled. onUpdate compares the wanted band with the last one and calls Set only on a change,
 * which turns it into a sorting order and, for the two object bands, a depth.
 */
#include "battle/scene/object_layer.h"

#include "battle/scene/virtual_z_update.h"
#include "engine/draw/renderer.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/object.h"

using TQ::VirtualZMono;
using XTools::TimerMgrObj;

void ObjectLayer::onEnabled()
{
    HOTFIX(onEnabled);
    startTime = TimerMgrObj::realtimeSinceStartup();
    // Applied at once, without waiting for the next update.
    onUpdate();
}

void ObjectLayer::onUpdate()
{
    HOTFIX(onUpdate);
    Band now = GetCurrentValue();
    if (last == now)
        return;
    last = now;
    Set(now.first, now.second);
}

ObjectLayer::Band ObjectLayer::GetCurrentValue() const
{
    HOTFIX(GetCurrentValue);
    bool isDelayed = TimerMgrObj::realtimeSinceStartup() - startTime < delayTime;
    return isDelayed ? Band(delay_type, delay_offset) : Band(type_, offset);
}

void ObjectLayer::SetSortingOrder(int32_t order)
{
    HOTFIX(SetSortingOrder, order);
    for (auto renderer : object().allInChildren<Renderer>())
        renderer->sortingOrder = order;
}

void ObjectLayer::SetPositionZ(float z)
{
    HOTFIX(SetPositionZ, z);
    object().setPosition({object().position().xy(), z});
}

void ObjectLayer::Set(LayerType type, int32_t offset)
{
    HOTFIX(Set, type, offset);
    constexpr int32_t layerBase[] = {-200, -100, 0, 100};
    // Decoration with an offset of -3 gives -103. The mask keeps the index within the table.
    SetSortingOrder(layerBase[size_t(type) & 3] + offset);
    // Only a plain object leaves its depth to VirtualZMono. With an offset that component is
    // switched off and a fixed z is set instead.
    if (type == LayerType::Object && offset == 0) {
        object().getOrAdd<VirtualZMono>().setEnabled(true);
    } else if (type == LayerType::Object) {
        if (auto depth = get<VirtualZMono>())
            depth->setEnabled(false);
        SetPositionZ(offset < 0 ? 0 : -150);
    } else if (type == LayerType::ObjectDecoration) {
        SetPositionZ(offset < 0 ? 0 : -200);
    }
}
