#pragma once
#include "engine/draw/shader.h"

#include <functional>
#include <unordered_map>

namespace Tovu {

/// The shaders that came with the packs, for materials that are made at run time.
class ShaderLoad {
public:
    /// Calls back when they are there, or have failed to load.
    static void LoadAllShader(std::function<void()> action);
    /// The engine's own first; null for an unknown name.
    static Ptr<Shader> Find(const std::string& name);

private:
    static inline std::unordered_map<std::string, Ref<Shader>> Shaders;
};

} // namespace Tovu
