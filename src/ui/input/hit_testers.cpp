/*
 * Finds what a pointer meets through a camera. ColliderHitTester casts a ray from its camera
 * through the pointer, filters it by the camera's culling mask, and adds a Hit for each box
 * collider whose graphic has a canvas.
 */
#include "ui/input/hit_testers.h"

#include "engine/physics/box_collider_2d.h"
#include "engine/reflection/hotfix.h"

Ptr<Camera> TQ::UI::GraphicHitTester::eventCamera() const
{
    HOTFIX(eventCamera);
    auto canvas = get<Canvas>();
    if (!canvas)
        return nullptr;
    return canvas->mode() == Canvas::Mode::World ? Camera::main() : canvas->camera();
}

int32_t UI::ColliderHitTester::depth() const
{
    HOTFIX(depth);
    auto camera = eventCamera();
    // Without a camera the depth is 16777215.
    return camera ? saturate<int32_t>(camera->depth) : 0xFFFFFF;
}

int32_t UI::ColliderHitTester::finalEventMask() const
{
    HOTFIX(finalEventMask);
    auto camera = eventCamera();
    return camera ? int32_t(camera->cullingMask) : 0;
}

void UI::ColliderHitTester::hitTest(PointerEvent& pointer, std::vector<Hit>& hits)
{
    HOTFIX(hitTest, pointer, hits);
    Ptr<Camera> camera = eventCamera();
    if (!camera)
        return;
    Ray ray = camera->screenPointToRay(pointer.position);
    // The cast is as long as the camera's visible range: planes at 1 and 100 give 99.
    float length = camera->farPlane - camera->nearPlane;
    for (auto& found : castRay2D(ray.origin.xy(), ray.direction.xy(), length, finalEventMask())) {
        auto graphic = found.box->get<Graphic>();
        auto canvas = graphic ? graphic->canvas() : nullptr;
        if (!canvas)
            continue;
        auto& object = found.box->object();
        // The list's size before the push becomes the hit's index, so entries already in it count:
        // after three hits the next gets 3.
        Hit hit{&object, this, distance(camera->transform().position(), object.position()),
                int32_t(hits.size()), graphic->drawDepth()};
        hit.sortingOrder = canvas->currentOrder();
        hit.worldPosition = {found.point, 0};
        hit.worldNormal = {found.normal, 0};
        hit.screenPosition = pointer.position;
        hits.push_back(hit);
    }
}
