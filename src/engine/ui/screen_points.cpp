#include "engine/ui/screen_points.h"

#include "engine/ui/canvas.h"

std::optional<Vector3> screenPoint::toWorld(const SceneObject& rectangle, Vector2 point,
                                            const Camera* camera)
{
    Ray ray{{point, 0}, {0, 0, 1}};
    if (camera)
        ray = camera->screenPointToRay(point);
    Vector3 forward = rectangle.forward();
    float slope = dot(forward, ray.direction);
    if (std::abs(slope) < 1e-6f)
        return {};
    float distance = dot(forward, rectangle.position() - ray.origin) / slope;
    if (distance < 0 && camera)
        return {};
    return ray.origin + ray.direction * distance;
}

std::optional<Vector2> screenPoint::toLocal(const SceneObject& rectangle, Vector2 point,
                                            const Camera* camera)
{
    auto world = toWorld(rectangle, point, camera);
    if (!world)
        return {};
    return rectangle.toLocal(*world).xy();
}

bool screenPoint::isInside(const SceneObject& rectangle, Vector2 point, const Camera* camera)
{
    auto local = toLocal(rectangle, point, camera);
    if (!local || !rectangle.rect())
        return false;
    Rect area = rectangle.rect()->rect();
    return local->x >= area.x && local->y >= area.y && local->x <= area.max().x &&
           local->y <= area.max().y;
}

template <class Mask>
static bool passes(const SceneObject& object, Vector2 point, const Camera* camera)
{
    auto* mask = object.inParents<Mask>();
    return !mask || !mask->isActiveAndEnabled() ||
           screenPoint::isInside(mask->object(), point, camera);
}

bool screenPoint::passesMasks(const SceneObject& object, Vector2 point, const Camera* camera)
{
    return passes<StencilMask>(object, point, camera) && passes<RectMask>(object, point, camera);
}

Rect pixelRect(const SceneObject& object, const Canvas& canvas)
{
    Rect area = object.rect()->rect();
    float scale = canvas.scaleFactor();
    if (scale <= 0)
        return area;
    auto whole = [scale](float value) { return std::round(value * scale) / scale; };
    Vector2 min{whole(area.x), whole(area.y)}, max{whole(area.max().x), whole(area.max().y)};
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}
