#pragma once
#include "engine/draw/material.h"
#include "engine/scene/object.h"
#include "foundation/time/frame_timer.h"

namespace TQ {

/// The flat shadows of characters: their own materials draw them, and get each frame the ground
/// on which they fall.
///
///     ShadowUpdate::Add(plane, materials);     // the x-y plane of that object
///     ShadowUpdate::Remove(plane, materials);
class ShadowUpdate {
public:
    using Materials = std::vector<Ref<Material>>;

    static void Add(Ptr<SceneObject> root, const Materials& addMats);
    /// Leaves the material's shader as it is.
    static void Add(Ptr<SceneObject> root, Ptr<Material> mat);
    static void Remove(Ptr<SceneObject> root, const Materials& addMats);
    static void EnableShadow(Material& mat);
    static void DisableShadow(Material& mat);
    /// Takes both shaders from the packs.
    static void LoadShader(std::function<void()> onend);
    /// False once nobody casts a shadow.
    static bool Update();

private:
    struct Group {
        Ref<SceneObject> root;
        Materials materials;
    };
    static Materials& materialsOf(SceneObject& root);

    static inline std::vector<Group> groups;
    static inline std::weak_ptr<XTools::TimerFrame::Frame> update_frame;
};

/// Gives any object with character materials such a shadow.
class ShadowMono : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;

    Ref<SceneObject> shadow; // the ground; the common one if the template has none

private:
    ShadowUpdate::Materials materials() const;

    ShadowUpdate::Materials opened; // while it is enabled

    REFLECT_DERIVED(ShadowMono, Component, shadow)
};

} // namespace TQ
