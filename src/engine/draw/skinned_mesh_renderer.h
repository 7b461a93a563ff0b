#pragma once
#include "engine/draw/renderer.h"

/// Shows a mesh that follows its bones, which are ordinary objects.
class SkinnedMeshRenderer : public Renderer {
public:
    Ref<Mesh> shape;
    std::vector<Ref<SceneObject>> bones; // in the order of the mesh's numbers
    Bounds reach;                        // around all poses, in the object's space

    /// Takes the bones as they stand now for those of the mesh as it was made. Templates keep their
    /// bones in that pose, so this happens by itself when the first one is loaded.
    void bind();

    void onAfterLoad() override;
    void onCreated() override { onAfterLoad(); }
    Bounds localBounds() override;

protected:
    Ptr<Mesh> mesh() override;

private:
    void findPose();
    void follow();

    std::vector<Matrix4> binds_; // from the mesh to each bone
    std::vector<Matrix4> pose_;  // from there to the present places
    Mesh posed_;
    Ref<Mesh> source_; // that posed_ was made from
    uint64_t poseVersion_ = 0;

public:
    REFLECT_DERIVED(SkinnedMeshRenderer, Renderer, shape, bones, reach, binds_)
};
