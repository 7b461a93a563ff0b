#pragma once
#include "battle/actors/object_id.h"
#include "engine/math.h"

class SceneObject;

namespace TQ {

/// What something is aimed at or fired from: an actor, a point, or an actor that stood at a point.
///
/// It keeps the actor's memory: the projectiles of a dead monster still hit as it did.
class SkillTarget {
public:
    SkillTarget(Ptr<IObject> target, Vector2 position);
    explicit SkillTarget(Ptr<IObject> target); // where it stands now
    explicit SkillTarget(Vector2 position) : position(position) {}

    const Shared<IObject> target; // none for a point; may be destroyed
    const Vector2 position;
    std::vector<Ref<IObject>> struck; // by the projectile that has ended at this point

    /// Of the actor while there is one.
    Vector2 currentPosition() const;
    /// A point is everybody's enemy.
    bool isEnemy(Ptr<const IObject> obj) const;
    bool isVaild() const;
    /// Where the actor looks, turned clockwise by so many degrees; (1, 1) without an actor.
    Vector2 GetDir(float angle = 0) const;
    /// Of the actor's model, its root for a name that it lacks. Null without a name or a model.
    Ptr<SceneObject> GetBone(const std::string& name) const;

    static Vector2 AngleToDir(float angle); // clockwise from +y
    static float DirToAngle(Vector2 dir);   // counter-clockwise from +x

    REFLECT(SkillTarget, target, position, struck, currentPosition, isEnemy, isVaild, GetBone,
            AngleToDir, DirToAngle)
};

} // namespace TQ
