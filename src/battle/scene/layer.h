/*
 * Looks up the battle's object layers by name and derives a one-bit mask from each number.
 */
#pragma once
#include "engine/reflection/reflect.h"
#include "engine/scene/layers.h"

/// The object layers of battles, for cameras and rays.
struct Layer {
    static inline int32_t ui = layerNumber("UI");
    static inline int32_t terrain2D = layerNumber("Terrain2D");
    static inline int32_t role = layerNumber("Role");
    static inline int32_t block = layerNumber("Block");

    // Layer 3 gives 8. The lower five bits keep the shift in range, even for -1.
    static constexpr int32_t mask(int32_t layer) { return int32_t(1u << (layer & 31)); }
    // Static members are initialised in this order, so the numbers must stand above their masks.
    static inline int32_t uiMask = mask(ui);
    static inline int32_t terrain2DMask = mask(terrain2D);
    static inline int32_t roleMask = mask(role);
    static inline int32_t blockMask = mask(block);

    REFLECT(Layer, ui, terrain2D, role, block, uiMask, terrain2DMask, roleMask, blockMask)
};
