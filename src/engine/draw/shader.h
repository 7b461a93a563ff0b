#pragma once
#include "engine/draw/gpu_copy.h"
#include "engine/math.h"
#include "engine/scene/asset.h"

/// A shader property's name as a number; -1 is none.
using PropertyId = int32_t;
PropertyId propertyId(std::string_view name);

enum class Blend : uint8_t { Opaque, Alpha, Add };

/// Draws a mesh once: how pixels are computed, and how they meet what is there already.
struct ShaderPass {
    std::string lightMode; // materials switch passes by this tag
    /// GLSL; builtin_shaders.cpp shows what it can use.
    std::string vertex, fragment;
    Blend blend = Blend::Alpha;
    bool writesDepth = false;
    bool once = false; // a pixel takes it once for each camera, however many meshes overlap there

    GpuCopy gpu, gpuMask;
    REFLECT(ShaderPass, lightMode, vertex, fragment, blend, writesDepth, once)
};

/// What a material is drawn with: one pass or several, one over the other.
class Shader : public Asset {
public:
    std::vector<ShaderPass> passes;
    int32_t renderQueue = 3000;

    /// False for one that the graphics card refused; known once it was drawn.
    bool isSupported() const { return supported; }
    mutable bool supported = true;

    /// A built-in one; null for an unknown name. Each UI shader has a variant "<name> Grey".
    static Ptr<Shader> find(std::string_view name);

    REFLECT_DERIVED(Shader, Asset, passes, renderQueue)
};
