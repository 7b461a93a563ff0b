#pragma once
#include "battle/actors/object_base.h"

namespace TQ {

/// Leads an actor along a route, from point to point.
class MoveTo {
public:
    using Arrival = std::function<bool(const std::vector<Vector2>& route, size_t index)>;

    MoveTo(Ptr<IObject> obj, std::function<void()> onend, Arrival OnArrivalPoint = {});

    /// At least one point.
    void SetPoints(std::vector<Vector2> route);
    /// Once a frame. Behind the last point, each call runs the end again.
    void Update();
    void Move(Vector2 point);

    const Ref<IObject> obj;

private:
    void Update(float& t);
    void OnNextTarget();

    std::function<void()> onend;
    Arrival OnArrivalPoint; // may be none; the index of the next point
    std::vector<Vector2> targetPosList;
    size_t currentIndex = 0;
    Vector2 targetPos;
};

} // namespace TQ
