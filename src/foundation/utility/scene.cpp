#include "foundation/utility/scene.h"

namespace XTools::Utility {
namespace {

void setShader(Material& material, const std::string& name)
{
    if (Ptr<Shader> shader = Shader::find(name))
        material.setShader(shader);
}

} // namespace

void EachObject(SceneObject& root, const std::function<void(SceneObject&)>& fun)
{
    fun(root);
    std::vector<Ref<SceneObject>> seen;
    auto isNew = [&](SceneObject* child) { return std::ranges::find(seen, child) == seen.end(); };
    for (size_t i = 0;; ++i) {
        if (i == seen.size())
            std::ranges::copy_if(root.children(), std::back_inserter(seen), isNew);
        if (i == seen.size())
            return;
        if (seen[i] && seen[i]->parent() == &root)
            EachObject(*seen[i], fun);
    }
}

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
