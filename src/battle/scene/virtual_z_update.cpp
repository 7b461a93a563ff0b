/*
 * Sorts what is registered by its place on the screen each frame and gives each a depth. Objects
 * register while enabled; Update refreshes their keys, sorts by them and hands out z values. The
 * first Add starts the update, which ends once the list is empty.
 */
#include "battle/scene/virtual_z_update.h"

#include "engine/numbers.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/object.h"
#include "foundation/utility/collections.h"

namespace TQ {

using XTools::TimerMgrObj;

IVirtualZ::~IVirtualZ()
{
    // The list doesn't own its entries, so a dying object clears its own. Null instead of erasing
    // keeps the other indices in place until the next Update.
    std::ranges::replace(VirtualZUpdate::Alls, Ptr<IVirtualZ>(this), nullptr);
}

void VirtualZUpdate::Add(Ptr<IVirtualZ> v)
{
    HOTFIX_STATIC(Add, v);
    Alls.push_back(v);
    if (Update_Frame.expired())
        Update_Frame = TimerMgrObj::Instance()->AddUpdate([] { return Update(); });
}

void VirtualZUpdate::Remove(Ptr<IVirtualZ> v)
{
    HOTFIX_STATIC(Remove, v);
    std::ranges::replace(Alls, v, nullptr);
}

bool VirtualZUpdate::Update()
{
    HOTFIX_STATIC(Update);
    std::erase_if(Alls, [](Ptr<IVirtualZ> v) { return !v || v->isDestroy(); });
    for (size_t i = 0; i < Alls.size(); ++i)
        Alls[i]->UpdateVirtualZ();
    XTools::Utility::settle(Alls, [](auto a, auto b) { return SortByZ(a, b) < 0; });
    // With intervals of 0.1 the depths are -2, -2.1, -2.2.
    float z = -2;
    for (size_t i = 0; i < Alls.size(); ++i) {
        Alls[i]->SetZ(z);
        z -= Alls[i]->interval();
    }
    if (Alls.empty())
        Update_Frame.reset();
    return !Alls.empty();
}

int32_t VirtualZUpdate::SortByZ(Ptr<const IVirtualZ> a, Ptr<const IVirtualZ> b)
{
    HOTFIX_STATIC(SortByZ, a, b);
    // Compared rather than subtracted, as the difference of two saturated keys could overflow.
    return (a->virtualZ() > b->virtualZ()) - (a->virtualZ() < b->virtualZ());
}

int32_t virtualZOf(Vector2 position)
{
    auto part = [](float value) { return int64_t(saturate<int32_t>(value)); };
    // Height outweighs x, which mostly breaks ties: (2, 3) gives -3002000. Summed in 64 bits,
    // because two saturated parts would overflow.
    return saturate<int32_t>(part(position.y * -1000000) + part(position.x * -1000));
}

void VirtualZMono::UpdateVirtualZ()
{
    HOTFIX(UpdateVirtualZ);
    VirtualZ = virtualZOf(transform().position().xy());
}

void VirtualZMono::SetZ(float value)
{
    HOTFIX(SetZ, value);
    Vector3 place = transform().localPosition();
    if (place.z != value)
        transform().setLocalPosition({place.xy(), value});
}

void VirtualZMono::onEnabled()
{
    HOTFIX(onEnabled);
    VirtualZUpdate::Add(this);
}

void VirtualZMono::onDisabled()
{
    HOTFIX(onDisabled);
    VirtualZUpdate::Remove(this);
}

} // namespace TQ
