#include "engine/draw/skinned_mesh_renderer.h"

#include "engine/object.h"

void SkinnedMeshRenderer::bind()
{
    binds_.clear();
    for (auto& bone : bones)
        binds_.push_back(bone ? bone->localToWorld().inverse() * object().localToWorld()
                              : Matrix4());
}

void SkinnedMeshRenderer::onAfterLoad()
{
    if (binds_.size() != bones.size())
        bind();
}

Bounds SkinnedMeshRenderer::localBounds()
{
    if (reach.size != Vector3() || !shape)
        return reach;
    return shape->bounds();
}

/// From the mesh as it was made to the present pose, in the object's space.
std::vector<Matrix4> SkinnedMeshRenderer::matrices() const
{
    const Matrix4 toLocal = object().localToWorld().inverse();
    std::vector<Matrix4> all;
    for (size_t i = 0; i < bones.size(); ++i)
        all.push_back(bones[i] && i < binds_.size() ? toLocal * bones[i]->localToWorld() * binds_[i]
                                                    : Matrix4());
    return all;
}

static Matrix4 blended(const std::vector<Matrix4>& bones, const BoneWeights& weights)
{
    Matrix4 sum;
    for (auto& column : sum.m)
        std::ranges::fill(column, 0.0f);
    for (size_t i = 0; i < weights.bones.size(); ++i) {
        auto bone = size_t(weights.bones[i]);
        if (weights.weights[i] == 0 || bone >= bones.size())
            continue;
        for (int column = 0; column < 4; ++column)
            for (int row = 0; row < 4; ++row)
                sum.m[column][row] += bones[bone].m[column][row] * weights.weights[i];
    }
    return sum;
}

Mesh* SkinnedMeshRenderer::mesh()
{
    if (!shape || shape->weights.size() != shape->vertices().size() || bones.empty())
        return shape.get();
    uint64_t version = object().placeVersion();
    for (auto& bone : bones)
        version = version * 31 + (bone ? bone->placeVersion() : 0);
    if (source_ == shape && poseVersion_ == version)
        return &posed_;
    source_ = shape;
    poseVersion_ = version;
    auto pose = matrices();
    MeshBuilder data = shape->data();
    std::vector<Vector3> normals = shape->normals();
    for (size_t i = 0; i < data.vertices.size(); ++i) {
        Matrix4 moved = blended(pose, shape->weights[i]);
        data.vertices[i].position = moved.point(data.vertices[i].position);
        if (!normals.empty())
            normals[i] = moved.direction(normals[i]);
    }
    posed_.set(std::move(data), std::move(normals));
    return &posed_;
}
