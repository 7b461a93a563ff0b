#pragma once
#include "engine/ui/canvas.h"
#include "engine/ui/event_kinds.h"

/// A component that finds what lies under a pointer. The event system asks every active one.
class HitTester : public Component {
public:
    virtual void hitTest(PointerEvent& pointer, std::vector<Hit>& hits) = 0;
    virtual Ptr<Camera> eventCamera() const = 0;
    /// Of testers whose cameras have the same depth the greater one comes first.
    virtual int32_t sortOrderPriority() const { return INT32_MIN; }
    virtual int32_t renderOrderPriority() const { return INT32_MIN; }

    void onEnabled() override;
    void onDisabled() override;
    static const std::vector<HitTester*>& all(); // the active ones

    REFLECT_DERIVED(HitTester, Component)
};

/// Finds the graphics of the canvas beside it. A canvas without a camera is never hit.
class CanvasHitTester : public HitTester {
public:
    void hitTest(PointerEvent& pointer, std::vector<Hit>& hits) override;
    Ptr<Camera> eventCamera() const override;

    REFLECT_DERIVED(CanvasHitTester, HitTester)
};
