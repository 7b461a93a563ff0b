#pragma once
#include "battle/models/model_data.h"
#include "engine/draw/mesh_renderer.h"

class BoxCollider;

namespace TQ {

/// A body that is one flat picture, standing on its lower edge. Its template also needs a
/// MeshRenderer and a BoxCollider.
class ImageModel : public Component, public IModelInfo {
public:
    DirType dirType() const override { return DirType::Fix; }
    void setTexture(Ptr<Texture> texture);

    void onCreated() override;
    void onFieldChanged(std::string_view) override { UpdateRenderer(); }

    /// A quad of that size, on its lower edge.
    static MeshBuilder CreateMesh(float width, float height);

private:
    void UpdateRenderer();

    Ref<Texture> texture;
    Ref<MeshRenderer> meshRenderer;
    Ref<BoxCollider> boxCollider;
    std::unique_ptr<Material> sharedMaterial;
    Mesh mesh;

    REFLECT_DERIVED(ImageModel, Component, texture, setTexture)
};

} // namespace TQ
