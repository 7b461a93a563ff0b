/*
 * Turns places in the scene into screen points and back, and tests points against rectangles and
 * masks. The way back makes a ray from the point and cuts it with the plane that an object's x and
 * y axes span; meet() does this for toWorld() and isHit(), and the other tests are built on these
 * two. Without a camera a point is a world place and its ray runs along z.
 */
#include "engine/ui/screen_points.h"

#include "engine/ui/canvas.h"

Vector2 screenPoint::of(const SceneObject& object, Vector2 place)
{
    auto canvas = object.inParents<Canvas>();
    auto camera = canvas ? canvas->camera() : nullptr;
    Vector3 world = object.toWorld(place);
    return (camera ? camera->worldToScreen(world) : world).xy();
}

Ray screenPoint::rayOf(Vector2 point, const Camera* camera)
{
    return camera ? camera->screenPointToRay(point) : Ray{{point, 0}, {0, 0, 1}};
}

static Vector3 column(const Matrix4& matrix, int index)
{
    auto& m = matrix.m[index];
    return {m[0], m[1], m[2]};
}

/// Where the ray meets the plane of the object.
static std::optional<Vector3> meet(const Matrix4& place, const Ray& ray)
{
    Vector3 forward = cross(column(place, 0), column(place, 1));
    float slope = dot(forward, ray.direction);
    // Compared with the normal's own length, so the object's scale makes no difference. A ray
    // along the plane finds nothing, and neither does an object that is scaled to zero, whose
    // normal is zero.
    if (slope * slope <= 1e-12f * dot(forward, forward))
        return {};
    return ray.origin + ray.direction * (dot(forward, column(place, 3) - ray.origin) / slope);
}

std::optional<Vector3> screenPoint::toWorld(const SceneObject& rectangle, Vector2 point,
                                            const Camera* camera)
{
    Ray ray = rayOf(point, camera);
    auto found = meet(rectangle.localToWorld(), ray);
    if (found && camera && dot(*found - ray.origin, ray.direction) < 0)
        return {}; // behind the camera
    return found;
}

std::optional<Vector2> screenPoint::toLocal(const SceneObject& rectangle, Vector2 point,
                                            const Camera* camera)
{
    auto world = toWorld(rectangle, point, camera);
    if (!world)
        return {};
    return rectangle.toLocal(*world).xy();
}

bool screenPoint::isHit(const SceneObject& rectangle, const Ray& ray)
{
    auto rect = rectangle.rect();
    auto& place = rectangle.localToWorld();
    auto world = rect ? meet(place, ray) : std::nullopt;
    if (!world)
        return false;
    Vector3 way = *world - column(place, 3), right = column(place, 0), up = column(place, 1);
    // Divided by the squared axis, which takes the scale out: 10 world units along an axis of
    // length 2 give 10 * 2 / 4 = 5 local ones.
    float x = dot(way, right) / dot(right, right), y = dot(way, up) / dot(up, up);
    Vector2 size = rect->size(), low = rect->pivot() * size * -1, high = low + size;
    constexpr float slack = 1e-3f; // units
    return size.x > 0 && size.y > 0 && x >= low.x - slack && x <= high.x + slack &&
           y >= low.y - slack && y <= high.y + slack;
}

bool screenPoint::isInside(const SceneObject& rectangle, Vector2 point, const Camera* camera)
{
    return isHit(rectangle, rayOf(point, camera));
}

template <class Mask>
static bool passes(const SceneObject& object, Vector2 point, const Camera* camera)
{
    for (auto at = &object; at; at = at->parent())
        if (auto mask = at->get<Mask>(); mask && mask->isActiveAndEnabled())
            return screenPoint::isInside(*at, point, camera);
    return true;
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
    // Edges are rounded, not sizes, so rectangles that share an edge value still share it
    // afterwards. At scale 2, 10.3 becomes 21 / 2 = 10.5.
    auto whole = [scale](float value) { return std::round(value * scale) / scale; };
    Vector2 min{whole(area.x), whole(area.y)}, max{whole(area.max().x), whole(area.max().y)};
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}
