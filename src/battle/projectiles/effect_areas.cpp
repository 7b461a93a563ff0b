/*
 * Tests whether a box comes within reach of a round area, and turns two things around a common
 * point by battle time, standing still while the fight is paused.
 */
#include "battle/projectiles/effect_areas.h"

#include "battle/fight_time.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

bool RoundCollider::isInArea(const Bounds& bounds)
{
    HOTFIX(isInArea, bounds);
    Vector3 away = bounds.center - transform().position(), reach = bounds.size / 2;
    return std::abs(away.x) <= reach.x + radius && std::abs(away.y) <= reach.y + radius;
}

void RotEffectCombine::Reset()
{
    HOTFIX(Reset);
    angle = 0;
    root->setLocalRotation({});
}

void RotEffectCombine::onUpdate()
{
    HOTFIX(onUpdate);
    if (FightTime::isPause)
        return;
    left->setLocalPosition({0, -distance, 0});
    right->setLocalPosition({0, distance, 0});
    // Kept within one full turn so that it does not grow without end: 350 plus 20 gives 10.
    angle = std::fmod(angle + FightTime::deltaTime * speed, 360.0f);
    root->setLocalEulerAngles({0, 0, angle});
}

} // namespace TQ
