/*
 * Changes a drawn object a little with each update: one effect steps its opacity, the other moves
 * its rectangle. The first goes by the real-time clock and ignores `deltaTime`; the second hands
 * `deltaTime` to a tweener, whose callback turns a value into an offset. `Release` restores the
 * starting values, so ends chosen before it must be set again.
 */
#include "ui/richtext/draw_effects.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "ui/richtext/draw_object.h"

namespace QEL {

void AlphaEffect::UpdateEffect(DrawObject& draw, float deltaTime)
{
    HOTFIX(UpdateEffect, draw, deltaTime);
    constexpr float step = 0.05f;
    float now = Clock::realtimeSinceStartup();
    // The first call only starts the clock, as no time has passed since `now`.
    if (last_update_time < 0)
        last_update_time = now;
    if (now - last_update_time <= space_timer)
        return;
    last_update_time = now;
    space_timer = 0.05f;
    alpha += isFoward ? step : -step;
    if (alpha > 1) {
        alpha = 1;
        isFoward = false;
        space_timer = 0.5f;
    } else if (alpha < 0) {
        // Mirrored at zero, so -0.02 becomes 0.02 and the fade turns without the half second of
        // rest that it takes at 1.
        alpha = -alpha;
        isFoward = true;
    }
    draw.renderer().setAlpha(alpha);
}

OffsetEffect::OffsetEffect()
{
    // The callback holds `this`, so the effect must stay where it was made.
    tweener.OnUpdate = [this](float value, bool isFinished) { UpdateOffset(value, isFinished); };
    Release();
}

void OffsetEffect::UpdateEffect(DrawObject& draw, float deltaTime)
{
    HOTFIX(UpdateEffect, draw, deltaTime);
    // Set only for this call: a callback at any other time stores the offset but moves nothing.
    current = &draw;
    tweener.Update(deltaTime);
    current = nullptr;
}

void OffsetEffect::UpdateOffset(float value, bool isFinished)
{
    HOTFIX(UpdateOffset, value, isFinished);
    offset = lerp(Vector2(xMin, yMin), Vector2(xMax, yMax), value);
    if (current)
        Tools::UpdateRect(current->object(), offset);
}

void OffsetEffect::Release()
{
    HOTFIX(Release);
    tweener.method = Tweener::Method::EaseInOut;
    tweener.style = Tweener::Style::PingPong;
    tweener.duration = 1;
    xMin = yMin = -5;
    xMax = yMax = 5;
    offset = {};
}

} // namespace QEL
