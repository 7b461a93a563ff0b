/*
 * Answers where a target is, where it looks and whether it is an enemy, for an actor as well as
 * for a bare point. The actor is asked while it exists; otherwise the stored position or a fixed
 * answer takes its place.
 */
#include "battle/skills/skill_target.h"

#include "battle/actors/object_base.h"
#include "battle/models/model_base.h"
#include "engine/reflection/hotfix.h"
#include "foundation/utility/direction.h"
#include "ui/input/joystick.h"

namespace TQ {

// The actor must already be owned by a shared pointer, as shared_from_this requires.
SkillTarget::SkillTarget(Ptr<IObject> target, Vector2 position)
    : target(target ? target->shared_from_this() : nullptr), position(position)
{
    HOTFIX_CTOR(target, position);
}

SkillTarget::SkillTarget(Ptr<IObject> target)
    : SkillTarget(target, target ? target->position() : Vector2())
{
}

Vector2 SkillTarget::currentPosition() const
{
    HOTFIX(currentPosition);
    return target && !target->isDestroy() ? target->position() : position;
}

bool SkillTarget::isEnemy(Ptr<const IObject> obj) const
{
    HOTFIX(isEnemy, obj);
    // The actor itself is ruled out before it is asked.
    return !target || (target.get() != obj && target->isEnemy(obj));
}

bool SkillTarget::isVaild() const
{
    HOTFIX(isVaild);
    return !target || target->initState == InitState::Inited;
}

Vector2 SkillTarget::GetDir(float angle) const
{
    HOTFIX(GetDir, angle);
    return target ? AngleToDir(target->angle() + angle) : Vector2(1, 1);
}

Ptr<SceneObject> SkillTarget::GetBone(const std::string& name) const
{
    HOTFIX(GetBone, name);
    if (name.empty() || !target || !target->model)
        return nullptr;
    auto bone = target->model->GetBone(name);
    return bone ? bone : target->model->root.get();
}

Vector2 SkillTarget::AngleToDir(float angle)
{
    HOTFIX_STATIC(AngleToDir, angle);
    return XTools::Utility::ToDir(angle);
}

float SkillTarget::DirToAngle(Vector2 dir)
{
    // Not the inverse of AngleToDir, as the two count from different axes: 90 there gives (1, 0),
    // which is 0 here.
    HOTFIX_STATIC(DirToAngle, dir);
    return UI::Joystick::Angle(dir);
}

} // namespace TQ
