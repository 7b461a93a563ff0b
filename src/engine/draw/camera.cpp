/*
 * Keeps a register of cameras and turns a camera's settings into matrices, a pixel rectangle and
 * conversions between screen and world. Cameras enter the register when constructed and leave it
 * when destroyed; whether they are enabled is asked anew at each query. The conversions share
 * pixelRect() and halfHeight(), so both directions agree.
 */
#include "engine/draw/camera.h"

#include "engine/draw/screen.h"
#include "engine/scene/object.h"

static std::vector<Camera*>& cameras()
{
    static std::vector<Camera*> all;
    return all;
}

Camera::Camera()
{
    cameras().push_back(this);
}

Camera::~Camera()
{
    std::erase(cameras(), this);
}

std::vector<Camera*> Camera::inOrder()
{
    std::vector<Camera*> active;
    for (Camera* camera : cameras())
        if (camera->isActiveAndEnabled())
            active.push_back(camera);
    // False sorts before true, so a camera with a target at depth 5 still precedes a window camera
    // at depth -1. Equal ones keep their order of construction.
    std::ranges::stable_sort(
        active, {}, [](Camera* camera) { return std::pair(!camera->target, camera->depth); });
    return active;
}

Ptr<Camera> Camera::main()
{
    for (Camera* camera : cameras())
        if (!camera->target && camera->isActiveAndEnabled())
            return camera;
    return nullptr;
}

Rect Camera::pixelRect() const
{
    Vector2 size = target ? target->size() : screen::size();
    return {viewport.x * size.x, viewport.y * size.y, viewport.width * size.x,
            viewport.height * size.y};
}

float Camera::aspect() const
{
    Vector2 size = pixelRect().size();
    return size.y > 0 ? size.x / size.y : 1;
}

Matrix4 Camera::view() const
{
    // The object's scale is left out, or a scaled object would stretch the picture.
    return Matrix4::placement(transform().position(), transform().rotation(), {1, 1, 1}).inverse();
}

Matrix4 Camera::projection() const
{
    // Each inner list is a column. Depth runs from -1 at the near plane to 1 at the far one; in
    // perspective, w becomes the distance z.
    float span = farPlane - nearPlane, both = farPlane + nearPlane;
    if (orthographic) {
        float h = orthographicSize, w = h * aspect();
        return {{{1 / w, 0, 0, 0}, {0, 1 / h, 0, 0}, {0, 0, 2 / span, 0}, {0, 0, -both / span, 1}}};
    }
    float scale = 1 / std::tan(fieldOfView * degrees / 2);
    return {{{scale / aspect(), 0, 0, 0},
             {0, scale, 0, 0},
             {0, 0, both / span, 1},
             {0, 0, -2 * farPlane * nearPlane / span, 0}}};
}

/// The half height of the view, in a perspective one at distance 1.
static float halfHeight(const Camera& camera)
{
    return camera.orthographic ? camera.orthographicSize
                               : std::tan(camera.fieldOfView * degrees / 2);
}

/// On the plane at distance 1 of a perspective camera, or anywhere on the way of an orthographic.
static Vector2 acrossView(const Camera& camera, Vector2 point)
{
    Rect area = camera.pixelRect();
    if (area.width <= 0 || area.height <= 0)
        return {};
    float half = halfHeight(camera);
    // Pixel 600 of 800 gives 0.5; with a half height of 5 and an aspect of 4/3 that is 3.33 units
    // to the right.
    return {((point.x - area.x) / area.width * 2 - 1) * half * camera.aspect(),
            ((point.y - area.y) / area.height * 2 - 1) * half};
}

Vector3 Camera::screenToWorld(const Vector3& point) const
{
    Vector2 across = acrossView(*this, point.xy()) * (orthographic ? 1 : point.z);
    return transform().position() + transform().rotation() * Vector3(across, point.z);
}

Ray Camera::screenPointToRay(Vector2 point) const
{
    Vector3 origin = screenToWorld({point, nearPlane});
    if (orthographic)
        return {origin, transform().forward()};
    return {origin, normalized(transform().rotation() * Vector3(acrossView(*this, point), 1))};
}

Vector3 Camera::worldToScreen(const Vector3& point) const
{
    Vector3 seen = transform().rotation().inverse() * (point - transform().position());
    Rect area = pixelRect();
    // Zero would divide by zero. Behind the camera this is negative and mirrors x and y, so
    // callers must look at z.
    float away = orthographic ? 1 : seen.z == 0 ? 1e-6f : seen.z;
    float pixels = area.height / 2 / halfHeight(*this) / away; // for each unit there
    return {area.center() + seen.xy() * pixels, seen.z};
}

DESCRIBE(Camera);
DESCRIBE(Ref<Camera>);
