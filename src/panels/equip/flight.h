#pragma once
#include "engine/animation/tween.h"
#include "engine/content/clone.h"

namespace TQ::UI {

inline constexpr float flightTime = 1;

/// A copy of the spark flies from a place in the world to the goal, and is gone.
inline void sendSpark(const SceneObject& spark, const Vector3& from, const SceneObject& goal)
{
    auto& copy = clone(spark, spark.parent());
    copy.setPosition(from);
    copy.setActive(true);
    tween::position(copy, goal.position(), flightTime).onEnd([copy = Ref(&copy)] {
        copy->destroy();
    });
}

} // namespace TQ::UI
