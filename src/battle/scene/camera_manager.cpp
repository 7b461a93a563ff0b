/*
 * Keeps the battle camera on its target within the room, and shakes it on request. SetMoveRect
 * sizes the view and sets the limits, so it has to come before a point can be clamped usefully.
 * SetCameraPoistion clamps a goal and restarts the move; onUpdate renews the goal and onLateUpdate
 * carries the camera towards it. CameraShake works apart from that on a local position and turns
 * itself off at the end.
 */
#include "battle/scene/camera_manager.h"

#include "battle/scene/terrain2d.h"
#include "engine/draw/screen.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ {

void CameraShake::onEnabled()
{
    HOTFIX(onEnabled);
    if (!camTransform)
        camTransform = &object();
    // Read before the first offset, since the shake returns to this place.
    originalPos = camTransform->localPosition();
    shake = shakeTime;
}

void CameraShake::onUpdate()
{
    HOTFIX(onUpdate);
    if (shake > 0) {
        // The offset starts from the resting place and not from the last one, so the shakes do not
        // add up to a drift.
        camTransform->setLocalPosition(originalPos + chance::inBall() * shakeAmount);
        // A shakeTime of 0.5 with a factor of 2 lasts 0.25 seconds.
        shake -= Clock::deltaTime() * decreaseFactor;
        return;
    }
    camTransform->setLocalPosition(originalPos);
    setEnabled(false);
}

void CameraManager::onCreated()
{
    HOTFIX(onCreated);
    instance = this;
    object().keep();
}

Ptr<Camera> CameraManager::TerrainCamera() const
{
    HOTFIX(TerrainCamera);
    return terrainCamera.get();
}

Ptr<Camera> CameraManager::RoleCamera() const
{
    HOTFIX(RoleCamera);
    return roleCamera.get();
}

Ptr<SceneObject> CameraManager::SetTemp(Ptr<SceneObject> parent, const std::string& name)
{
    HOTFIX_STATIC(SetTemp, parent, name);
    auto& made = SceneObject::create(name, parent);
    made.setActive(false);
    return &made;
}

/// Of a phone. In a wider window the room stands between dark sides: its far end stays in view.
static constexpr float leastShape = 16.0f / 9;

void CameraManager::SetMoveRect(Ptr<Terrain2D> terrain)
{
    HOTFIX(SetMoveRect, terrain);
    this->terrain = terrain;
    Vector2 pixels = seenSize = screen::size();
    // A screen of 1080 by 1920 and a room 9 wide give a half height of 8. A window of 1920 by 1080
    // is raised to the same shape, so it sees the same height and more to the sides.
    float shape = std::max(pixels.y / pixels.x, leastShape);
    terrainCamera->orthographicSize = terrain->width() / 2 * shape;
    // The rays through two opposite corners measure the view in world units, so the size must be
    // set first.
    Vector3 seen = terrainCamera->screenPointToRay(pixels).origin -
                   terrainCamera->screenPointToRay({0, 0}).origin;
    // If the view is wider than the room, left and right both become its middle and the camera
    // cannot move sideways.
    left = std::min(seen.x, terrain->width()) / 2;
    right = terrain->width() - left;
    bottom = seen.y / 2;
    top = terrain->height() * 0.01f - seen.y / 2;
}

void CameraManager::SetCameraPoistion(Vector2 point)
{
    HOTFIX(SetCameraPoistion, point);
    // In a room lower than the view its top wins.
    move.position = {std::min(std::max(point.x, left), right),
                     std::min(std::max(point.y, bottom), top), -99};
    // While a target is followed this happens each frame, so the move never gets far in its time:
    // at 0.05 seconds a frame and a total of 0.5 the camera covers a tenth of what is left, and
    // trails softly.
    move.currentTime = 0;
    move.isDone = false;
}

void CameraManager::SetFollowTarget(Ptr<SceneObject> target)
{
    HOTFIX(SetFollowTarget, target);
    followTarget = target;
    if (!target)
        return;
    SetCameraPoistion(target->position().xy());
    // The goal is already clamped here. Marking the move as done keeps it from gliding there as
    // well.
    object().setPosition(move.position);
    move.isDone = true;
}

void CameraManager::Shake(float shakeTime, float shakeAmount, float factor)
{
    HOTFIX(Shake, shakeTime, shakeAmount, factor);
    cameraShake->shakeTime = shakeTime;
    cameraShake->shakeAmount = shakeAmount;
    cameraShake->decreaseFactor = factor;
    cameraShake->setEnabled(true);
}

void CameraManager::onUpdate()
{
    HOTFIX(onUpdate);
    // This comes before the target is followed, so that the goal is clamped to the new limits.
    if (terrain && screen::size() != seenSize) // the window has another shape now
        SetMoveRect(terrain.get());
    if (followTarget)
        SetCameraPoistion(followTarget->position().xy());
}

void CameraManager::onLateUpdate()
{
    HOTFIX(onLateUpdate);
    move.Update(object());
}

void CameraManager::Move::Update(SceneObject& camera)
{
    HOTFIX(Update, camera);
    if (isDone)
        return;
    currentTime += Clock::deltaTime();
    isDone = currentTime >= total;
    // The last step sets the goal itself, which also keeps a total of 0 out of the division.
    camera.setPosition(isDone ? position : lerp(camera.position(), position, currentTime / total));
}

/// What is turned like this to one camera, for the other one.
static Quaternion seenFrom(const Camera& to, const Camera& from, const Vector3& angles)
{
    // Read from the right: the angles, then the turn of the one camera undone, then that of the
    // other applied. For two cameras turned alike the angles keep their meaning.
    return to.transform().rotation() * from.transform().rotation().inverse() *
           Quaternion::euler(angles);
}

Vector3 CameraManager::ToObjectDir(Vector2 angles) const
{
    HOTFIX(ToObjectDir, angles);
    return seenFrom(*terrainCamera, *roleCamera, {angles, 0}).euler();
}

Vector2 CameraManager::ToSrcDir(const Vector3& angles) const
{
    HOTFIX(ToSrcDir, angles);
    return seenFrom(*roleCamera, *terrainCamera, angles).euler().xy();
}

} // namespace TQ
