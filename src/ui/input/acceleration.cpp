/*
 * Moves each element from its resting position towards an offset taken from the device's
 * acceleration. onStart records the resting positions; each onUpdate then moves the elements first
 * and reads a new offset afterwards, at most about ten times a second, so a sample takes effect
 * from the next frame on.
 */
#include "ui/input/acceleration.h"

#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ::UI {

void Acceleration::Element::Init()
{
    HOTFIX(Init);
    if (trans)
        startPosition = trans->addRect().anchoredPosition3D();
    offsetPosition = {};
}

void Acceleration::Element::Update(float delta)
{
    HOTFIX(Update, delta);
    if (!trans)
        return;
    Vector3 way;
    // Compares the squared length: an offset of (0.3, 0) gives 0.09 and skips the lerp, (0.4, 0)
    // gives 0.16 and moves.
    if (dot(offsetPosition, offsetPosition) > 0.1f) {
        way = trans->rect()->anchoredPosition3D() - startPosition;
        // delta already holds the component's Speed: with 3 there, 2 here and a frame of 0.02
        // seconds, the step is 0.12 of the way that is left.
        way = lerp(way, Vector3(offsetPosition), Speed * delta);
    }
    trans->rect()->setAnchoredPosition3D(startPosition + way);
}

void Acceleration::onStart()
{
    HOTFIX(onStart);
    if (elements.empty())
        setEnabled(false);
    for (auto& element : elements)
        element.Init();
}

void Acceleration::UpdateByPosition()
{
    HOTFIX(UpdateByPosition);
    float delta = Clock::unscaledDeltaTime() * Speed;
    for (auto& element : elements)
        element.Update(delta);
}

void Acceleration::onUpdate()
{
    HOTFIX(onUpdate);
    UpdateByPosition();
    float now = Clock::realtimeSinceStartup();
    // The initial -1 lets the first update take a sample at once.
    if (last_update_time >= 0 && now - last_update_time <= 0.1f)
        return;
    last_update_time = now;
    Vector2 tilt = input::acceleration().xy();
    for (auto& element : elements)
        element.offsetPosition = tilt * Shaft;
}

} // namespace TQ::UI
