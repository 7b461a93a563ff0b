#pragma once
#include "engine/ui/hit_tester.h"

namespace TQ::UI {

/// The hit tester of every panel. A graphic is hit wherever its rectangle is, and its masks let the
/// pointer through.
class GraphicHitTester : public CanvasHitTester {
public:
    /// A canvas that stands in the world is seen by the main camera.
    Ptr<Camera> eventCamera() const override;

    REFLECT_DERIVED(GraphicHitTester, CanvasHitTester)
};

} // namespace TQ::UI

namespace UI {

/// Stands beside a camera and finds the graphics whose box colliders it sees.
class ColliderHitTester : public HitTester {
public:
    void hitTest(PointerEvent& pointer, std::vector<Hit>& hits) override;
    Ptr<Camera> eventCamera() const override { return get<Camera>(); }
    /// That of its camera, in whole numbers.
    int32_t depth() const;
    /// The layers that it looks at.
    int32_t finalEventMask() const;

    REFLECT_DERIVED(ColliderHitTester, HitTester, depth, finalEventMask)
};

/// Takes every event, so that nothing above its object hears of it.
class EventMask : public Component, public AnyEventHandler {
public:
    bool handles(EventKind) const override { return true; }
    void onEvent(EventKind, EventData&) override {}

    REFLECT_DERIVED(EventMask, Component)
};

} // namespace UI
