#pragma once
#include "engine/draw/camera.h"
#include "engine/scene/object.h"

class Canvas;

/// Screen points and rectangles. Points are pixels, y up; without a camera they are places in the
/// world, as on an overlay canvas.
namespace screenPoint {

/// Of a place that is seen from the object's pivot.
Vector2 of(const SceneObject& object, Vector2 place);
/// Through the point, away from the player.
Ray rayOf(Vector2 point, const Camera* camera);
/// Whether the ray meets the rectangle. Edges count as inside.
bool isHit(const SceneObject& rectangle, const Ray& ray);

/// None where the ray through the point doesn't meet the rectangle's plane.
std::optional<Vector3> toWorld(const SceneObject& rectangle, Vector2 point, const Camera* camera);
/// Seen from the rectangle's pivot.
std::optional<Vector2> toLocal(const SceneObject& rectangle, Vector2 point, const Camera* camera);
bool isInside(const SceneObject& rectangle, Vector2 point, const Camera* camera);
/// Inside of the nearest stencil mask and the nearest rectangular one, as far as they are enabled.
bool passesMasks(const SceneObject& object, Vector2 point, const Camera* camera);

} // namespace screenPoint

/// The object's rectangle, its edges moved to whole pixels.
Rect pixelRect(const SceneObject& object, const Canvas& canvas);
