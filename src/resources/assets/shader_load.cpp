/*
 * Fills a map of shaders by name from a bundle, which Find consults after the engine's own lookup.
 */
#include "resources/assets/shader_load.h"

#include "engine/reflection/hotfix.h"
#include "resources/assets/ab_manager.h"

namespace Tovu {

void ShaderLoad::LoadAllShader(std::function<void()> action)
{
    HOTFIX_STATIC(LoadAllShader, action);
    auto onEnd = [action = std::move(action)](const ABManager::Asset::Pointer& shaders) {
        // Without a bundle the map stays as it was, and the action still runs.
        if (shaders->bundle)
            for (auto asset : shaders->bundle->loadAll(typeOf<Shader>()))
                Shaders[asset->name()] = static_cast<Shader*>(asset);
        action();
    };
    // An answer at once means that the bundle is there already, so the callback is run here.
    if (auto loaded = ABManager::GetOrLoad("allshader.shader", onEnd))
        onEnd(loaded);
}

Ptr<Shader> ShaderLoad::Find(const std::string& name)
{
    HOTFIX_STATIC(Find, name);
    if (auto shader = Shader::find(name))
        return shader;
    auto found = Shaders.find(name);
    return found == Shaders.end() ? nullptr : found->second.get();
}

} // namespace Tovu
