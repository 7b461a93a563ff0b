/*
 * Walks an actor along a list of points at its own speed, on battle time. SetPoints turns it to
 * the first point; each Update spends the frame's time on one leg after another, and OnNextTarget
 * picks the following point or runs onend behind the last.
 */
#include "battle/actors/move_to.h"

#include "battle/fight_time.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

MoveTo::MoveTo(Ptr<IObject> obj, std::function<void()> onend, Arrival OnArrivalPoint)
    : obj(obj), onend(std::move(onend)), OnArrivalPoint(std::move(OnArrivalPoint))
{
    HOTFIX_CTOR(obj, this->onend, this->OnArrivalPoint);
}

void MoveTo::SetPoints(std::vector<Vector2> route)
{
    HOTFIX(SetPoints, route);
    targetPosList = std::move(route);
    currentIndex = 0;
    // at() throws on an empty route.
    Move(targetPosList.at(0));
}

void MoveTo::Move(Vector2 point)
{
    HOTFIX(Move, point);
    targetPos = point;
    obj->RotTo(point);
}

void MoveTo::OnNextTarget()
{
    HOTFIX(OnNextTarget);
    ++currentIndex;
    // At the last arrival the index equals the route's size, so the callback must not read the
    // route there unchecked.
    if (OnArrivalPoint)
        OnArrivalPoint(targetPosList, currentIndex);
    if (currentIndex >= targetPosList.size())
        return onend();
    Move(targetPosList[currentIndex]);
}

void MoveTo::Update()
{
    HOTFIX(Update);
    float t = FightTime::deltaTime;
    if (t <= 0 || targetPosList.empty())
        return;
    if (currentIndex >= targetPosList.size()) // not back to the last point: its end may move on
        return onend();
    do // what is left of the frame belongs to the next leg
        Update(t);
    while (t > 0 && currentIndex < targetPosList.size());
}

void MoveTo::Update(float& t)
{
    HOTFIX(Update, t);
    Vector2 cur = obj->position(), way = targetPos - cur;
    float left = length(way), reach = std::max(obj->speed, 0.0f) * t;
    // Also keeps a speed of 0 away from the division below.
    if (reach <= 0 || left > reach) {
        t = 0;
        return obj->setPosition(cur + normalized(way) * reach);
    }
    // At speed 4 with 0.1 s left, a point 0.1 away costs 0.025 s and leaves 0.075 s for the next
    // leg.
    t -= left / obj->speed;
    obj->setPosition(targetPos);
    OnNextTarget();
}

} // namespace TQ
