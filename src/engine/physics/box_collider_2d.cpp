#include "engine/physics/box_collider_2d.h"

static std::vector<BoxCollider2D*>& boxes()
{
    static std::vector<BoxCollider2D*> all;
    return all;
}

void BoxCollider2D::onEnabled()
{
    boxes().push_back(this);
}

void BoxCollider2D::onDisabled()
{
    std::erase(boxes(), this);
}

/// `way`: the whole ray. Both are seen from the box, where its sides are upright.
static std::optional<RayHit2D> meet(BoxCollider2D& box, Vector2 start, Vector2 way)
{
    auto& object = box.object();
    float depth = object.position().z;
    Vector2 from = object.toLocal({start, depth}).xy() - box.offset;
    Vector2 step = object.toLocal({start + way, depth}).xy() - box.offset - from;
    float enter = 0, leave = 1; // parts of the way
    Vector2 side;
    auto narrow = [&](float at, float speed, float half, Vector2 axis) {
        if (speed == 0)
            return std::abs(at) <= half;
        float sign = speed > 0 ? 1 : -1;
        float first = (-sign * half - at) / speed;
        if (first > enter) {
            enter = first;
            side = axis * -sign;
        }
        leave = std::min(leave, (sign * half - at) / speed);
        return enter <= leave;
    };
    if (!narrow(from.x, step.x, std::abs(box.size.x) / 2, {1, 0}) ||
        !narrow(from.y, step.y, std::abs(box.size.y) / 2, {0, 1}))
        return {};
    Vector2 normal = (object.rotation() * Vector3(side)).xy();
    return RayHit2D{&box, start + way * enter, normal, length(way) * enter};
}

std::vector<RayHit2D> castRay2D(Vector2 start, Vector2 direction, float length, int32_t layerMask,
                                size_t most)
{
    float size = ::length(direction);
    Vector2 way = size > 0 ? direction * (length / size) : Vector2();
    std::vector<RayHit2D> hits;
    for (auto box : boxes())
        if (uint32_t(layerMask) >> box->object().layer() & 1)
            if (auto hit = meet(*box, start, way))
                hits.push_back(*hit);
    std::ranges::stable_sort(hits, {}, &RayHit2D::distance);
    hits.resize(std::min(hits.size(), most));
    return hits;
}
