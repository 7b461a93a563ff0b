#include "foundation/utility/scene.h"

namespace XTools::Utility {
namespace {

void setShader(Material& material, const std::string& name)
{
    if (Ptr<Shader> shader = Shader::find(name))
        material.setShader(shader);
}

} // namespace

void DestroyChildren(SceneObject& t)
{
    auto present = t.children();
    for (Ptr<SceneObject> child : present)
        child->destroy();
}

void RestoreShader(const std::vector<Material*>& materials, std::string_view key)
{
    for (Ptr<Material> material : materials)
        if (Ptr<Shader> shader = material ? material->shader() : nullptr)
            if (shader->name().ends_with(key))
                setShader(*material, shader->name().substr(0, shader->name().size() - key.size()));
}

void RelpaceShader(const std::vector<Material*>& materials, std::string_view key)
{
    for (Ptr<Material> material : materials)
        if (Ptr<Shader> shader = material ? material->shader() : nullptr)
            if (!shader->name().ends_with(key))
                setShader(*material, shader->name() + std::string(key));
}

} // namespace XTools::Utility
