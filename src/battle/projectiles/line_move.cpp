/*
 * Shows a bolt as a line whose far end runs out to a target, and then calls back. Move loads the
 * template, places its object and hands over to Init, which starts grow, or goes straight to OnEnd
 * when there is no line to draw. OnEnd hides the object and then runs the callback. Growth is
 * counted in battle time, so a pause holds it.
 */
#include "battle/projectiles/line_move.h"

#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "engine/draw/line_renderer.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

static constexpr float depth = -50, totalTime = 0.1f;

void LineMove::Move(const std::string& asset, Vector2 start, Ptr<IObject> target,
                    std::function<void()> onend)
{
    HOTFIX_STATIC(Move, asset, start, target, onend);
    BattleMgr::instance->assetCache.LoadTemplate(
        asset, [start, target = Ref(target), onend = std::move(onend)](Ptr<SceneObject> object) {
            if (!object)
                return;
            object->setPosition({0, 0, depth});
            auto& line = object->getOrAdd<LineMove>();
            line.setEnabled(true);
            line.Init(start, target.get(), onend);
        });
}

void LineMove::Init(Vector2 start, Ptr<IObject> target, std::function<void()> onend)
{
    HOTFIX(Init, start, target, onend);
    if (!lineRenderer)
        lineRenderer = object().inChildren<LineRenderer>();
    if (lineRenderer)
        Component::start(grow(start, target, std::move(onend)));
    else
        OnEnd(onend);
}

/// It moves on every other frame.
Routine LineMove::grow(Vector2 start, Ref<IObject> target, std::function<void()> onend)
{
    // Both points begin at the start, so the line has no length until the tip first moves.
    lineRenderer->setPoints({start, start});
    float elapsed = 0;
    co_await nextFrame;
    while (true) {
        while (FightTime::isPause)
            co_await nextFrame;
        elapsed += FightTime::deltaTime;
        if (!target || elapsed >= totalTime)
            break;
        // The tip aims at where the target is now: at 0.05 of 0.1 seconds it is halfway there,
        // even if the target has moved.
        lineRenderer->setPoint(1, lerp(start, target->position(), elapsed / totalTime));
        co_await nextFrame;
        co_await nextFrame;
    }
    // The loop ends before it draws the full length, so the tip is put on the target here. Without
    // a target it stays where it was last drawn.
    if (target)
        lineRenderer->setPoint(1, target->position());
    do
        co_await nextFrame;
    while (FightTime::isPause); // it hurts whom it has reached
    OnEnd(onend);
}

void LineMove::OnEnd(const std::function<void()>& onend)
{
    HOTFIX(OnEnd, onend);
    setEnabled(false);
    object().setActive(false);
    if (onend)
        onend();
}

} // namespace TQ
