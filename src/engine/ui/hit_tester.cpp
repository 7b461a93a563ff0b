/*
 * Keeps the list of enabled testers and finds the graphics of a canvas under a pointer. A canvas
 * test first gathers what the point touches, sorts it from front to back, then measures the
 * distance along the camera's ray and appends the hits.
 */
#include "engine/ui/hit_tester.h"

#include "engine/ui/screen_points.h"

static std::vector<HitTester*>& testers()
{
    static std::vector<HitTester*> all;
    return all;
}

const std::vector<HitTester*>& HitTester::all()
{
    return testers();
}

void HitTester::onEnabled()
{
    testers().push_back(this);
}

void HitTester::onDisabled()
{
    std::erase(testers(), this);
}

Ptr<Camera> CanvasHitTester::eventCamera() const
{
    auto canvas = get<Canvas>();
    return canvas ? canvas->camera() : nullptr;
}

void CanvasHitTester::hitTest(PointerEvent& pointer, std::vector<Hit>& hits)
{
    Camera* camera = eventCamera();
    if (!camera)
        return;
    Rect view = camera->pixelRect();
    Vector2 point = pointer.position;
    if (point.x < view.x || point.y < view.y || point.x > view.max().x || point.y > view.max().y)
        return;
    // Not null here, as eventCamera found the camera through it.
    auto canvas = get<Canvas>();
    Ray ray = camera->screenPointToRay(point);
    std::vector<Graphic*> found;
    // The graphic's own isHit comes last, since it may rely on the point being inside the
    // rectangle and masks.
    for (auto graphic : canvas->graphics())
        if (graphic->drawDepth() >= 0 && graphic->isHitTarget() &&
            screenPoint::isHit(graphic->object(), ray) &&
            screenPoint::passesMasks(graphic->object(), point, camera) &&
            graphic->isHit(point, camera))
            found.push_back(graphic);
    std::ranges::sort(found, std::greater(), &Graphic::drawDepth);

    for (auto graphic : found) {
        auto& object = graphic->object();
        Vector3 forward = object.forward();
        float slope = dot(forward, ray.direction);
        // A slope of 0 means the ray runs parallel to the graphic, and the division below would
        // fail.
        if (dot(forward, camera->transform().forward()) <= 0 || slope == 0)
            continue; // turned away
        // Where the ray meets the graphic's plane: straight ahead at z = 10 from an origin at 0
        // gives 10. Below 0 it lies behind the origin.
        float distance = dot(forward, object.position() - ray.origin) / slope;
        if (distance < 0)
            continue;
        Hit hit{&object, this, distance, int32_t(hits.size()), graphic->drawDepth()};
        hit.sortingOrder = canvas->currentOrder();
        hit.screenPosition = point;
        hits.push_back(hit);
    }
}
