#pragma once
#include "engine/component.h"
#include "engine/math.h"

/// A light as content knows it. Nothing is lit by it yet.
class Light : public Component {
public:
    Color color;

    REFLECT_DERIVED(Light, Component, color)
};
