#include "engine/physics/colliders.h"

Bounds Solid::bounds() const
{
    Vector3 reach;
    for (auto& [axis, size] : {std::pair(axes[0], half.x), {axes[1], half.y}, {axes[2], half.z}})
        reach += Vector3(std::abs(axis.x), std::abs(axis.y), std::abs(axis.z)) * size;
    return {center, reach * 2};
}

void Collider::onEnabled()
{
    Colliders::add(*this);
}

void Collider::onDisabled()
{
    Colliders::remove(*this);
}

void Collider::changed()
{
    isChanged = true;
    ++Transform::watchedMoves;
}

Colliders& Colliders::all()
{
    static Colliders colliders;
    return colliders;
}

const Colliders& Colliders::current()
{
    if (all().moves != Transform::watchedMoves)
        all().refresh();
    return all();
}

void Colliders::add(Collider& collider)
{
    collider.transform().isWatched = true;
    collider.changed();
    all().known.push_back({collider.instanceId(), &collider});
    all().boxes.emplace_back();
}

void Colliders::remove(Collider& collider)
{
    auto& boxes = all().boxes;
    auto& known = all().known;
    auto at = std::ranges::find(known, collider.instanceId(), &Known::id);
    if (at == known.end())
        return;
    boxes.erase(boxes.begin() + (at - known.begin()));
    known.erase(at);
}

void Colliders::refresh()
{
    for (size_t i = 0; i < known.size(); ++i) {
        auto& [id, collider, solid, place] = known[i];
        if (!collider)
            continue;
        uint32_t now = collider->transform().placeVersion();
        if (now == place && !collider->isChanged)
            continue;
        place = now;
        collider->isChanged = false;
        solid = collider->solid();
        Bounds bounds = solid.bounds();
        boxes[i] = {bounds.min(), bounds.max()};
    }
    moves = Transform::watchedMoves; // looking at a place may have counted, too
}

/// Size 1 along the object's axes, with their directions in the world.
static Solid unit(const Collider& collider, const Vector3& center)
{
    auto& world = collider.transform().localToWorld();
    Solid solid{world.point(center)};
    Vector3 sides[] = {world.direction({1, 0, 0}), world.direction({0, 1, 0}),
                       world.direction({0, 0, 1})};
    solid.half = {length(sides[0]), length(sides[1]), length(sides[2])};
    Quaternion turned = collider.transform().rotation();
    solid.axes = {turned * Vector3(1, 0, 0), turned * Vector3(0, 1, 0), turned * Vector3(0, 0, 1)};
    return solid;
}

void BoxCollider::set(const Vector3& center, const Vector3& size)
{
    if (center == center_ && size == size_)
        return;
    center_ = center;
    size_ = size;
    changed();
}

Solid BoxCollider::solid() const
{
    Solid solid = unit(*this, center_);
    Vector3 half = size_ / 2;
    solid.half = solid.half * Vector3(std::abs(half.x), std::abs(half.y), std::abs(half.z));
    return solid;
}
