#include "engine/physics/casts.h"

#include "engine/physics/colliders.h"

/// So deep things may be in each other and still just touch.
static constexpr float skin = 1e-4f;

/// A box that moves along a line; of size 0 for a ray.
struct Cast {
    Vector3 start, half, direction; // of length 1
    float length;
};

struct Touch {
    float distance = 0;
    Vector3 normal;
};

/// Both are apart as long as one of the axes shows a gap between them.
static std::optional<Touch> meetBox(const Solid& box, const Cast& cast)
{
    Vector3 way = cast.start - box.center;
    float enter = -1, leave = cast.length;
    Touch touch;
    auto narrow = [&](Vector3 axis) {
        float offset = dot(way, axis);
        if (offset < 0) {
            axis = -axis;
            offset = -offset;
        }
        float reach = std::abs(dot(box.axes[0], axis)) * box.half.x +
                      std::abs(dot(box.axes[1], axis)) * box.half.y +
                      std::abs(dot(box.axes[2], axis)) * box.half.z +
                      std::abs(axis.x) * cast.half.x + std::abs(axis.y) * cast.half.y +
                      std::abs(axis.z) * cast.half.z;
        float gap = offset - reach, approach = -dot(cast.direction, axis);
        if (gap > -skin) {
            if (approach <= 1e-6f)
                return false;
            float reached = std::max(gap, 0.0f) / approach;
            if (reached > enter) {
                enter = reached;
                touch = {reached, axis};
            }
        }
        if (approach != 0)
            leave = std::min(leave, (approach > 0 ? offset + reach : -gap) / std::abs(approach));
        return enter <= leave;
    };
    for (auto& axis : box.axes)
        if (!narrow(axis))
            return {};
    if (cast.half != Vector3())
        for (Vector3 own : {Vector3(1, 0, 0), Vector3(0, 1, 0), Vector3(0, 0, 1)}) {
            if (!narrow(own))
                return {};
            for (auto& axis : box.axes)
                if (Vector3 edges = cross(own, axis); dot(edges, edges) > 1e-6f)
                    if (!narrow(normalized(edges)))
                        return {};
        }
    if (enter < 0) // it was inside
        return {};
    return touch;
}

static bool overlap(const Colliders::Box& a, const Colliders::Box& b)
{
    return (a.min.x <= b.max.x) & (b.min.x <= a.max.x) & (a.min.y <= b.max.y) &
           (b.min.y <= a.max.y) & (a.min.z <= b.max.z) & (b.min.z <= a.max.z);
}

/// `take` answers how far the cast goes on.
template <class Take>
static void meetAll(Cast cast, int32_t layerMask, Take take)
{
    float size = length(cast.direction);
    if (!(size > 0) || !(cast.length > 0) || !std::isfinite(size))
        return;
    cast.direction = cast.direction / size;
    cast.length = std::min(cast.length, 1e6f);
    Vector3 end = cast.start + cast.direction * cast.length;
    auto around = [&](auto pick) {
        return Vector3(pick(cast.start.x, end.x), pick(cast.start.y, end.y),
                       pick(cast.start.z, end.z));
    };
    Vector3 margin = cast.half + Vector3(skin, skin, skin);
    Colliders::Box whole{around([](float a, float b) { return std::min(a, b); }) - margin,
                         around([](float a, float b) { return std::max(a, b); }) + margin};
    auto& all = Colliders::current();
    for (size_t i = 0; i < all.boxes.size(); ++i) {
        if (!overlap(all.boxes[i], whole))
            continue;
        auto& [id, collider, solid, place] = all.known[i];
        if (!collider || !(uint32_t(layerMask) >> collider->object().layer() & 1))
            continue;
        auto touch = meetBox(solid, cast);
        if (touch && touch->distance <= cast.length)
            cast.length = take(RayHit{collider, cast.start + cast.direction * touch->distance,
                                      touch->normal, touch->distance});
    }
}

static std::optional<RayHit> first(const Cast& cast, int32_t layerMask, const GoesPast& goesPast)
{
    std::optional<RayHit> nearest;
    meetAll(cast, layerMask, [&](const RayHit& hit) {
        if (!goesPast || !goesPast(hit))
            nearest = hit;
        return nearest ? nearest->distance : cast.length;
    });
    return nearest;
}

std::optional<RayHit> castRay(const Ray& ray, float length, int32_t layerMask,
                              const GoesPast& goesPast)
{
    return first({ray.origin, {}, ray.direction, length}, layerMask, goesPast);
}

void castRay(const Ray& ray, float length, std::vector<RayHit>& hits, int32_t layerMask)
{
    constexpr size_t most = 10;
    hits.clear();
    meetAll({ray.origin, {}, ray.direction, length}, layerMask, [&](const RayHit& hit) {
        auto place = std::ranges::upper_bound(hits, hit.distance, {}, &RayHit::distance);
        hits.insert(place, hit);
        if (hits.size() > most)
            hits.pop_back();
        return hits.size() == most ? hits.back().distance : length;
    });
}

std::optional<RayHit> castLine(const Vector3& start, const Vector3& end, int32_t layerMask,
                               const GoesPast& goesPast)
{
    return castRay({start, end - start}, distance(start, end), layerMask, goesPast);
}

std::optional<RayHit> castBox(const Vector3& center, const Vector3& half, const Vector3& direction,
                              float length, int32_t layerMask, const GoesPast& goesPast)
{
    return first({center, half, direction, length}, layerMask, goesPast);
}
