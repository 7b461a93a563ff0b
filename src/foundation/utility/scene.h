#pragma once
#include "engine/draw/material.h"
#include "engine/draw/sprite.h"
#include "engine/scene/object.h"

/// Scene objects handled as whole trees, and what their pictures need.
namespace XTools::Utility {

/// Of the object and everything below it.
inline void SetLayer(Ptr<SceneObject> go, int32_t layer)
{
    if (go)
        go->setLayer(layer, true);
}
/// Itself first, then depth first; children that `fun` adds are visited too.
void EachObject(SceneObject& root, const std::function<void(SceneObject&)>& fun);
/// The components of that class on the objects that have one.
template <class T>
std::vector<T*> GetComponent(const std::vector<SceneObject*>& list)
{
    std::vector<T*> found;
    for (Ptr<SceneObject> object : list)
        if (T* component = object->get<T>())
            found.push_back(component);
    return found;
}

inline void Destroy(Ptr<SceneObject> obj)
{
    if (obj)
        obj->destroy();
}
inline void Destroy(Ptr<Component> obj)
{
    if (obj)
        obj->object().remove(*obj);
}
/// The object has no children at once.
void DestroyChildren(SceneObject& t);

/// What a picture shows while its sprite is on the way.
inline Sprite& GetEmptySprite()
{
    return Sprite::transparent();
}
/// Gives each material whose shader is named "<name><key>" the shader "<name>", if there is one.
void RestoreShader(const std::vector<Material*>& materials, std::string_view key);
/// The reverse.
void RelpaceShader(const std::vector<Material*>& materials, std::string_view key);

} // namespace XTools::Utility
