#pragma once
#include "engine/draw/renderer.h"

/// Draws an effect that stands below a canvas in the canvas's order, wherever that moves.
class UIFxRQGraphic : public Component {
public:
    Ref<Canvas> canvas; // none: the nearest one above
    int32_t relativeSortingOrder = 0;

    void CheckQueue(int32_t orderInLayer);

    void onStart() override;
    void onLateUpdate() override;

private:
    std::vector<Ref<Renderer>> renderers;
    int32_t lastOrderInLayer = -1;

    REFLECT_DERIVED(UIFxRQGraphic, Component, canvas, relativeSortingOrder, CheckQueue)
};

/// Gives all that is drawn below it one place in the drawing order.
class RenderSortingOrder : public Component {
public:
    int32_t offset = 0;

    void Set(int32_t value);
    void SetSortingOrder(int32_t value) { Set(value); }

    void onEnabled() override { Set(offset); }

    REFLECT_DERIVED(RenderSortingOrder, Component, offset, Set, SetSortingOrder)
};

/// Keeps the particle systems below it at one size.
class ParticleScale : public Component {
public:
    float scale = 0;

    void Set();

    void onUpdate() override { Set(); }

    REFLECT_DERIVED(ParticleScale, Component, scale, Set)
};
