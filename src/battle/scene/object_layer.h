#pragma once
#include "engine/scene/component.h"

enum class LayerType : int32_t { Terrain, Decoration, Object, ObjectDecoration };

/// Puts what it stands on, an effect in most cases, before or behind the other things of a room.
class ObjectLayer : public Component {
public:
    /// `offset`: its place within the band.
    void Set(LayerType type, int32_t offset);
    /// Of all that it draws.
    void SetSortingOrder(int32_t order);

    void onEnabled() override;
    void onUpdate() override;

    LayerType type_ = LayerType::Terrain;
    int32_t offset = 0;
    // Another one at first:
    float delayTime = 0; // seconds
    LayerType delay_type = LayerType::Terrain;
    int32_t delay_offset = 0;

private:
    using Band = std::pair<LayerType, int32_t>;
    Band GetCurrentValue() const;
    void SetPositionZ(float z);

    float startTime = 0;
    std::optional<Band> last; // the one that it stands in

    REFLECT_DERIVED(ObjectLayer, Component, type_, offset, delayTime, delay_type, delay_offset)
};
