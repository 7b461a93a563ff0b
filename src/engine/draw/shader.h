#pragma once
#include "engine/asset.h"
#include "engine/draw/gpu_copy.h"
#include "engine/math.h"

/// A shader property's name as a number; -1 is none.
using PropertyId = int32_t;
PropertyId propertyId(std::string_view name);
const std::string& propertyName(PropertyId id);

/// How pixels are computed, and how they meet what is there already.
class Shader : public Asset {
public:
    enum class Blend : uint8_t { Opaque, Alpha, Add };

    /// GLSL; builtin_shaders.cpp shows what it can use.
    std::string vertex, fragment;
    Blend blend = Blend::Alpha;
    bool writesDepth = false;
    int32_t renderQueue = 3000;

    /// A built-in one; null for an unknown name. Each UI shader has a variant "<name> Grey".
    static Shader* find(std::string_view name);

    GpuCopy gpu;

    REFLECT_DERIVED(Shader, Asset, vertex, fragment, blend, writesDepth, renderQueue)
};
