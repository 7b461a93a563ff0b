#pragma once
#include "battle/skills/skill_base.h"
#include "config/records/combat/bullet_layout.h"

namespace TQ {

/// Plans the bullets of one layout: where they start and whereto they fly.
///
/// Distances and angles count from the start point, the aim point and the direction between them.
struct BulletPlan {
    const Config::BulletLayoutConfigLO& row;
    Vector2 start, aim;
    float angle; // clockwise from +y
    std::vector<SkillBase::Bullet>& bullets;

    void Add();

private:
    void addRound(const Config::StartBullet& layout, int32_t count);
    void addSector(const Config::StartBullet& layout, int32_t count);
    void addRoundRandom(const Config::StartBullet& layout);
    void addSectorRandom(const Config::StartBullet& layout);
    void addSectorSortRandom(const Config::StartBullet& layout, int32_t count);
};

} // namespace TQ
