/*
 * Bends a mesh in memory: each vertex moves with its bones, blended by weight. `bind` stores for
 * each bone the matrix from the object's space to the bone's, `findPose` joins it with the bone's
 * present place, and `follow` applies the results to the vertices. `mesh` runs the last two only
 * when the shape or a place has changed.
 */
#include "engine/draw/skinned_mesh_renderer.h"

#include "engine/scene/object.h"

void SkinnedMeshRenderer::bind()
{
    binds_.clear();
    for (auto& bone : bones)
        binds_.push_back(bone ? bone->localToWorld().inverse() * object().localToWorld()
                              : Matrix4());
}

void SkinnedMeshRenderer::onAfterLoad()
{
    // Matrices that match in number stay as they are; binding again would take the present pose
    // for the original one.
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
void SkinnedMeshRenderer::findPose()
{
    const Matrix4 toLocal = object().localToWorld().inverse();
    pose_.resize(bones.size());
    // While the object and a bone stand as they did at binding, the product is the identity and
    // leaves vertices where they were.
    for (size_t i = 0; i < bones.size(); ++i)
        pose_[i] = bones[i] && i < binds_.size() ? toLocal * bones[i]->localToWorld() * binds_[i]
                                                 : Matrix4();
}

void SkinnedMeshRenderer::follow()
{
    findPose();
    posed_.move([this](size_t i, Vector3& position, Vector3& normal) {
        const Vector3 from = shape->vertices()[i].position;
        const Vector3 facing = shape->normals().empty() ? Vector3() : shape->normals()[i];
        // The sums start at zero and read from `shape`, not from the last pose, so rounding errors
        // don't pile up.
        position = normal = {};
        auto& [numbers, weights] = shape->weights[i];
        for (size_t k = 0; k < numbers.size(); ++k) {
            if (weights[k] == 0 || size_t(numbers[k]) >= pose_.size())
                continue;
            position += pose_[numbers[k]].point(from) * weights[k];
            normal += pose_[numbers[k]].direction(facing) * weights[k];
        }
    });
}

Ptr<Mesh> SkinnedMeshRenderer::mesh()
{
    if (!shape || shape->weights.size() != shape->vertices().size() || bones.empty())
        return shape.get();
    // The object's own version counts too, since the pose is expressed in its space.
    uint64_t version = object().placeVersion();
    for (auto& bone : bones)
        version = version * 31 + (bone ? bone->placeVersion() : 0);
    if (source_ == shape && poseVersion_ == version)
        return &posed_;
    if (source_ != shape)
        posed_.set(shape->data(), shape->normals());
    source_ = shape;
    poseVersion_ = version;
    follow();
    return &posed_;
}
