#include "battle/models/image_model.h"

#include "engine/draw/sprite.h"
#include "engine/hotfix.h"
#include "engine/physics/collider.h"
#include "resources/shader_load.h"

namespace TQ {

void ImageModel::onCreated()
{
    HOTFIX(onCreated);
    meshRenderer = get<MeshRenderer>();
    boxCollider = get<BoxCollider>();
    sharedMaterial = std::make_unique<Material>(Tovu::ShaderLoad::Find("Unlit/Transparent"));
    meshRenderer->setSharedMaterials({sharedMaterial.get()});
    UpdateRenderer();
}

void ImageModel::setTexture(Texture* texture)
{
    HOTFIX(setTexture, texture);
    this->texture = texture;
    UpdateRenderer();
}

static MeshBuilder standing(Vector2 size)
{
    MeshBuilder quad;
    for (Vector2 uv : {Vector2{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        quad.addVertex({(uv.x - 0.5f) * size.x, uv.y * size.y}, {}, uv);
    quad.addTriangle(0, 2, 3);
    quad.addTriangle(0, 3, 1);
    return quad;
}

void ImageModel::UpdateRenderer()
{
    HOTFIX(UpdateRenderer);
    if (!sharedMaterial) // comes with `onCreated`
        return;
    meshRenderer->setEnabled(bool(texture));
    sharedMaterial->setMainTexture(texture.get());
    if (!texture)
        return;
    Vector2 size = texture->size() / Sprite::pixelsPerUnit;
    mesh.set(standing(size), std::vector<Vector3>(4, {0, 0, 1}));
    meshRenderer->shape = &mesh;
    boxCollider->set({0, size.y / 2}, size);
}

} // namespace TQ
