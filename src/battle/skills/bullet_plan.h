#pragma once
#include "config/records/combat/bullet_layout.h"
#include "engine/math.h"

namespace TQ {

/// A bullet of a layout, before it is fired.
struct Bullet {
    Vector2 start;
    Vector2 target; // a direction of length 1, or a point
    bool isDir = true;
};

/// Plans the bullets of one layout: where they start and whereto they fly.
///
/// Distances and angles count from the start point, the aim point and the direction between them.
struct BulletPlan {
    const Config::BulletLayoutConfigLO& row;
    Vector2 start, aim;
    float angle; // clockwise from +y
    std::vector<Bullet>& bullets;

    void Add();

private:
    void addCustom(const Config::CustomBullet& bullet);
    void addPoints(int32_t count);
    void addRound(const Config::StartBullet& layout, int32_t count);
    void addSector(const Config::StartBullet& layout, int32_t count);
    void addRoundRandom(const Config::StartBullet& layout);
    void addSectorRandom(const Config::StartBullet& layout);
    void addSectorSortRandom(const Config::StartBullet& layout, int32_t count);
};

} // namespace TQ
