#pragma once
#include "battle/scene/virtual_z.h"
#include "engine/math.h"
#include "engine/scene/component.h"
#include "foundation/time/frame_timer.h"

namespace TQ {

/// Puts everything that stands in a room one behind the other, each frame: what is lower on the
/// screen comes nearer to the camera.
class VirtualZUpdate {
public:
    /// Until `Remove`, or until it says that it is destroyed.
    static void Add(Ptr<IVirtualZ> v);
    static void Remove(Ptr<IVirtualZ> v);
    /// False once nobody is left.
    static bool Update();
    /// Below 0 if `a` stands higher on the screen.
    static int32_t SortByZ(Ptr<const IVirtualZ> a, Ptr<const IVirtualZ> b);

private:
    friend IVirtualZ;
    static inline std::vector<Ptr<IVirtualZ>> Alls; // null: has been removed
    static inline std::weak_ptr<XTools::TimerFrame::Frame> Update_Frame;
};

/// The place in that order: small for what stands high on the screen.
int32_t virtualZOf(Vector2 position);

/// Orders a piece of the terrain among the actors.
class VirtualZMono final : public Component, public IVirtualZ {
public:
    bool isDestroy() const override { return isDestroyed; }
    void UpdateVirtualZ() override;
    float interval() const override { return 0.1f; }
    int32_t virtualZ() const override { return VirtualZ; }
    void SetZ(float value) override;

    void onEnabled() override;
    void onDisabled() override;
    void onDestroyed() override { isDestroyed = true; }

private:
    bool isDestroyed = false;
    int32_t VirtualZ = 0;

    REFLECT_DERIVED(VirtualZMono, Component)
};

} // namespace TQ
