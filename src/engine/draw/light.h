#pragma once
#include "engine/math.h"
#include "engine/scene/component.h"

/// A light as content knows it. Nothing is lit by it yet.
class Light : public Component {
public:
    Color color;

    REFLECT_DERIVED(Light, Component, color)
};
