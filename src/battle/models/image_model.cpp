/*
 * Shows a texture as one upright quad: creation sets up the material, and from then on each new
 * texture rebuilds the mesh and the collider from its size.
 */
#include "battle/models/image_model.h"

#include "engine/draw/sprite.h"
#include "engine/physics/collider.h"
#include "engine/reflection/hotfix.h"
#include "resources/assets/shader_load.h"

namespace TQ {

void ImageModel::onCreated()
{
    HOTFIX(onCreated);
    meshRenderer = get<MeshRenderer>();
    boxCollider = get<BoxCollider>();
    sharedMaterial = std::make_unique<Material>(Tovu::ShaderLoad::Find("Unlit/Transparent"));
    meshRenderer->setSharedMaterials({sharedMaterial.get()});
    mesh.setName("TileMapMesh");
    UpdateRenderer();
}

void ImageModel::setTexture(Ptr<Texture> texture)
{
    HOTFIX(setTexture, texture);
    this->texture = texture;
    UpdateRenderer();
}

// Corners run left to right, lower pair first: width 2 and height 3 give x from -1 to 1 and y from
// 0 to 3.
MeshBuilder ImageModel::CreateMesh(float width, float height)
{
    HOTFIX_STATIC(CreateMesh, width, height);
    MeshBuilder quad;
    for (Vector2 uv : {Vector2{0, 0}, {1, 0}, {0, 1}, {1, 1}})
        quad.addVertex({(uv.x - 0.5f) * width, uv.y * height}, {}, uv);
    quad.addTriangle(0, 2, 3);
    quad.addTriangle(0, 3, 1);
    return quad;
}

void ImageModel::UpdateRenderer()
{
    HOTFIX(UpdateRenderer);
    // A texture set earlier is only stored; `onCreated` calls this again once the components are
    // known.
    if (!sharedMaterial) // comes with `onCreated`
        return;
    meshRenderer->setEnabled(bool(texture));
    sharedMaterial->setMainTexture(texture.get());
    if (!texture)
        return;
    Vector2 size = texture->size() / Sprite::pixelsPerUnit;
    mesh.set(CreateMesh(size.x, size.y), std::vector<Vector3>(4, {0, 0, 1}));
    meshRenderer->shape = &mesh;
    boxCollider->set({0, size.y / 2}, size);
}

} // namespace TQ
