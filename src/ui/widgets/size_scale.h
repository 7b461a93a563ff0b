#pragma once
#include "engine/scene/object.h"

namespace UI {

/// Scales the rectangle of its object by its size, so that what stands in it is laid out anew.
class SizeScale : public Component {
public:
    float value(); // of the width
    void setValue(float scale);

    void onCreated() override;
    void onLateUpdate() override;

private:
    Vector2 startSize;
    Vector2 offsetMin, offsetMax; // at its creation
    Vector2 screenSize;

    REFLECT_DERIVED(SizeScale, Component, value, setValue)
};

} // namespace UI
