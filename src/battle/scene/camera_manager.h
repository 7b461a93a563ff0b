#pragma once
#include "engine/draw/camera.h"
#include "engine/scene/object.h"

class Terrain2D;

namespace TQ {

/// Shakes an object, a camera's in most cases, while it is enabled.
class CameraShake : public Component {
public:
    void onEnabled() override;
    void onUpdate() override;

    Ref<SceneObject> camTransform; // its own object if the scene names none
    float shakeTime = 0.5f;        // seconds, at a factor of 1
    float shakeAmount = 0.7f;      // how far it goes
    float decreaseFactor = 1;

private:
    float shake = 0; // seconds left
    Vector3 originalPos;

    REFLECT_DERIVED(CameraShake, Component, camTransform, shakeTime, shakeAmount, decreaseFactor)
};

/// The view of a battle: as wide as the room, it follows the hero up and down.
class CameraManager : public Component {
public:
    static inline Ref<CameraManager> instance; // of the main scene, for the whole run

    /// A smooth way to where the camera shall be.
    struct Move {
        void Update(SceneObject& camera);

        Vector3 position;
        float total = 0.5f; // seconds
        float currentTime = 0;
        bool isDone = true;
        REFLECT(Move, position, total, currentTime, isDone)
    };

    void SetMoveRect(Ptr<Terrain2D> terrain);
    /// Jumps there and stays with it.
    void SetFollowTarget(Ptr<SceneObject> target);
    void SetCameraPoistion(Vector2 point);
    /// `factor`: how many times faster it ends.
    void Shake(float shakeTime, float shakeAmount, float factor);

    /// The angles that look to the terrain camera as these do to the role camera.
    Vector3 ToObjectDir(Vector2 angles) const;
    Vector2 ToSrcDir(const Vector3& angles) const; // back

    Ptr<Camera> TerrainCamera() const;
    Ptr<Camera> RoleCamera() const;
    /// Makes an empty, inactive object there.
    static Ptr<SceneObject> SetTemp(Ptr<SceneObject> parent, const std::string& name);

    bool active() const { return object().activeSelf(); }
    void setActive(bool active) { object().setActive(active); }

    int updateOrder() const override { return -50; } // before titles look where things are
    void onCreated() override;
    void onUpdate() override;
    void onLateUpdate() override;

    Ref<Camera> terrainCamera, roleCamera;
    Ref<CameraShake> cameraShake;
    Ref<SceneObject> followTarget;
    float left = 0, right = 0, top = 0, bottom = 0; // where its own place may be
    Ref<Terrain2D> terrain;
    Move move;

private:
    Vector2 seenSize; // of the screen, in pixels

    REFLECT_DERIVED(CameraManager, Component, instance, terrainCamera, roleCamera, cameraShake,
                    active, setActive, SetFollowTarget, SetCameraPoistion, Shake)
};

} // namespace TQ
