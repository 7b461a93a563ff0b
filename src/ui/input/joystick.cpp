/*
 * Turns a finger's drag or the keys W, A, S and D into walking and turning of the local hero. The
 * pointer handlers record the finger, its farthest distance and its angle; onUpdate() reads them
 * to start or stop the walk. The angle shown on the screen is negated on its way to the hero.
 * Init() has to run before the first touch, since it stores the place to which the base returns.
 */
#include "ui/input/joystick.h"

#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "ui/needs.h"
#include "ui/widgets/ui_tools.h"

namespace TQ::UI {

/// The hero, if it can move now.
static Ptr<ISteered> mover()
{
    auto hero = needs::localPlayer();
    return hero && hero->isCanMove() ? hero : nullptr;
}

static Vector2 towards(float angle, float distance)
{
    return Vector2{std::cos(angle * degrees), std::sin(angle * degrees)} * distance;
}

static void move(const Ref<SceneObject>& object, Vector2 position)
{
    if (object)
        object->addRect().setAnchoredPosition(position);
}

void Joystick::Init()
{
    HOTFIX(Init);
    startPosition = root->addRect().anchoredPosition();
    root->setActive(true);
    oriented_radius = oriented->addRect().anchoredPosition().y;
}

float Joystick::Angle(Vector2 offset)
{
    HOTFIX_STATIC(Angle, offset);
    auto [x, y] = offset;
    // A zero x is handled first because the ratio below divides by it.
    if (x == 0)
        return y == 0 ? 0 : y > 0 ? 90 : 270;
    // The arctangent of the absolute ratio lies between 0 and 90, and the signs then choose the
    // quadrant: (-1, 1) gives 45 and so 135. Straight right gives 360, which leaves 0 for no
    // direction.
    float a = std::atan(std::abs(y / x)) * (1 / degrees);
    if (x > 0)
        return y > 0 ? a : 360 - a;
    return y > 0 ? 180 - a : 180 + a;
}

void Joystick::SetAngle(float angle)
{
    HOTFIX(SetAngle, angle);
    this->angle = angle;
    if (oriented_radius <= 0)
        oriented_radius = 118;
    move(oriented, towards(angle, oriented_radius));
    // Straight up is 90 and gives a rotation of 0, so the pointer's picture has to point up when
    // unrotated.
    if (oriented)
        oriented->setLocalEulerAngles({0, 0, angle - 90});
}

float Joystick::CheckAngle(float value) const
{
    HOTFIX(CheckAngle, value);
    return value;
}

void Joystick::onPointerDown(PointerEvent& event)
{
    HOTFIX(onPointerDown, event);
    // While one finger is down, a second one can't take over.
    if (isPointerDown && finger != event.pointerId)
        return;
    isPointerDown = true;
    finger = event.pointerId;
    pointerDownPos = event.position;
    if (root && panel && panel->canvas)
        UITools::FollowScreenPosition(*panel->canvas, *root, event.position);
}

void Joystick::onDrag(PointerEvent& event)
{
    HOTFIX(onDrag, event);
    if (!isPointerDown || finger != event.pointerId)
        return;
    isDraging = true;
    Vector2 offset = event.position - pointerDownPos;
    float way = length(offset), a = Angle(offset);
    // The farthest distance is kept, so a finger that went 12 pixels out and came back to 3 still
    // steers with a minValue of 10.
    offsetMagnitude = std::max(offsetMagnitude, way);
    move(thumob, towards(a, std::min(way, threshold)));
    if (!isSteering())
        return;
    if (oriented)
        oriented->setActive(true);
    SetAngle(a);
    if (auto hero = mover())
        hero->SetAngle(CheckAngle(-a));
}

void Joystick::onPointerUp(PointerEvent& event)
{
    HOTFIX(onPointerUp, event);
    if (finger == event.pointerId)
        reset();
}

void Joystick::reset()
{
    offsetMagnitude = 0;
    // Only a touched base moves back, so disabling an untouched joystick leaves it in place.
    if (std::exchange(isPointerDown, false))
        move(root, startPosition);
    move(thumob, {});
    if (oriented)
        oriented->setActive(false);
    SetAngle(0);
    isDraging = false;
}

bool Joystick::isSteering() const
{
    return isPointerDown && offsetMagnitude > minValue;
}

void Joystick::onUpdate()
{
    HOTFIX(onUpdate);
    using input::Key;
    // One of the two runs at every update; isMoving keeps them from repeating their order to the
    // hero.
    if (input::isKeyHeld(Key::W) || isSteering())
        BeginMove();
    else
        EndMove();
    // At 360 degrees a second, a frame of 0.02 seconds turns the hero by 7.2.
    float turn = rotDetal * Clock::deltaTime();
    if (input::isKeyHeld(Key::A))
        AddPlayerAngle(-turn);
    if (input::isKeyHeld(Key::D))
        AddPlayerAngle(turn);
    auto hero = needs::localPlayer();
    if (input::isKeyPressed(Key::S) && hero && !hero->isDeath())
        hero->setAngle(CheckAngle(180));
}

void Joystick::onDisabled()
{
    HOTFIX(onDisabled);
    reset(); // it hears of no release
    EndMove();
}

void Joystick::BeginMove()
{
    HOTFIX(BeginMove);
    auto hero = mover();
    // Without a hero that can move this becomes false, so the walk is ordered anew once it can.
    bool wasMoving = std::exchange(isMoving, hero != nullptr);
    if (!hero || (wasMoving && !hero->isStanding())) // whoever was held has to be told again
        return;
    if (isSteering())
        hero->SetAngle(CheckAngle(-angle));
    hero->BeginMove();
}

void Joystick::EndMove()
{
    HOTFIX(EndMove);
    if (!std::exchange(isMoving, false))
        return;
    if (auto hero = mover())
        hero->EndMove();
}

void Joystick::AddPlayerAngle(float angle)
{
    HOTFIX(AddPlayerAngle, angle);
    if (auto hero = mover())
        hero->setAngle(hero->angle() + angle);
}

} // namespace TQ::UI
