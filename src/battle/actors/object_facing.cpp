/*
 * Places an actor and turns it, either at once or over several frames. Both kinds of turn end in
 * RotAngle, which stores Angle and passes it on to the model's root. Rot holds the gradual turn:
 * SetAngle fixes goal and speed, Update takes one step at a time, and OnEnd reports to the
 * callback.
 */
#include "battle/actors/object_base.h"
#include "battle/models/model_base.h"
#include "battle/scene/camera_manager.h"
#include "battle/scene/virtual_z_update.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/utility/direction.h"

/// Where an actor stands and looks.
namespace TQ {

Vector2 ObjectBase::position() const
{
    HOTFIX(position);
    return root->localPosition().xy();
}

void ObjectBase::setPosition(Vector2 position)
{
    HOTFIX(setPosition, position);
    // The depth comes from zValue, so moving in the plane doesn't undo SetZ.
    root->setLocalPosition({position, zValue});
}

void ObjectBase::SetZ(float value)
{
    HOTFIX(SetZ, value);
    if (value == zValue)
        return;
    zValue = value;
    root->setLocalPosition({position(), value});
}

void ObjectBase::UpdateVirtualZ()
{
    HOTFIX(UpdateVirtualZ);
    VirtualZ = virtualZOf(position());
}

void ObjectBase::setAngle(float angle)
{
    HOTFIX(setAngle, angle);
    RotAngle(angle);
    // Rot::Update steps through RotAngle instead of this method, or a turn would cancel itself at
    // its first step.
    rotTo.Cannel();
}

void ObjectBase::RotAngle(float angle)
{
    HOTFIX(RotAngle, angle);
    // Stored before the check for a root, so an angle set before there is one isn't lost.
    Angle = angle;
    if (!root)
        return;
    if (model->dirType == DirType::Src)
        root->setLocalEulerAngles({0, angle, 0});
    else if (model->dirType == DirType::Tilt)
        root->setEulerAngles(CameraManager::instance->ToObjectDir({0, angle}));
}

float ObjectBase::ToAngle(Vector2 target) const
{
    HOTFIX(ToAngle, target);
    Vector2 way = target - position();
    // A target on the actor's own spot gives no direction to normalize, so the present angle
    // stays.
    return way == Vector2() ? Angle : XTools::Utility::Angle(normalized(way));
}

void ObjectBase::SetRot(Vector2 target)
{
    HOTFIX(SetRot, target);
    setAngle(ToAngle(target));
}

void ObjectBase::RotTo(Vector2 target, TurnEnd isOk)
{
    HOTFIX(RotTo, target, isOk);
    rotTo.SetAngle(ToAngle(target), std::move(isOk));
}

void ObjectBase::RotTo(float angle, TurnEnd isOk)
{
    HOTFIX(RotTo, angle, isOk);
    rotTo.SetAngle(angle, std::move(isOk));
}

void ObjectBase::Rot::SetAngle(float dstAngle, TurnEnd onend)
{
    HOTFIX(SetAngle, dstAngle, onend);
    // Comes before the new callback is stored, so it can't touch that one.
    Cannel();
    this->onend = std::move(onend);
    this->dstAngle = dstAngle;
    isRuning = true;
    float way = std::abs(deltaAngle(obj.Angle, dstAngle));
    // A turn of more than 15 degrees takes 0.1 seconds: 90 degrees go at 900 a second. A smaller
    // one is done in practically one frame: 10 degrees go at 100000 a second.
    speed = way / (way > 15 ? 0.1f : 0.0001f);
}

void ObjectBase::Rot::Update()
{
    HOTFIX(Update);
    if (!isRuning)
        return;
    if (obj.Angle != dstAngle) {
        float way = deltaAngle(obj.Angle, dstAngle);
        float step = std::min(std::abs(way), speed * Clock::deltaTime());
        bool isThere = step <= 0.1f;
        // A last step longer than 0.1 degrees lands exactly on the goal but still returns below;
        // the next Update finds the angles equal and calls OnEnd.
        bool reaches = step == std::abs(way);
        obj.RotAngle(isThere || reaches ? dstAngle : obj.Angle + std::copysign(step, way));
        if (!isThere)
            return;
    }
    OnEnd(true);
}

void ObjectBase::Rot::OnEnd(bool isHit)
{
    HOTFIX(OnEnd, isHit);
    isRuning = false;
    // The callback is moved out and isRuning cleared before the call, so the callback may start a
    // new turn without its being wiped here.
    if (auto ended = std::exchange(onend, {}))
        ended(isHit);
}

void ObjectBase::SetEnableCollider(bool value)
{
    HOTFIX(SetEnableCollider, value);
    withoutCollider = value ? nullptr : std::make_unique<ModelHold>(model.get());
    if (withoutCollider)
        withoutCollider->Set({.isUntouchable = true});
}

} // namespace TQ
