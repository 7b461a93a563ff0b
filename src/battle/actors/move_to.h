#pragma once
#include "battle/actors/object_base.h"

namespace TQ {

/// Leads an actor along a route, from point to point.
class MoveTo {
public:
    MoveTo(IObject& obj, std::function<void()> onend) : obj(obj), onend(std::move(onend)) {}

    /// At least one point.
    void SetPoints(std::vector<Vector2> route);
    /// Once a frame. Behind the last point, each call runs the end again.
    void Update();

private:
    void Update(float& t);
    void OnNextTarget();

    IObject& obj;
    std::function<void()> onend;
    std::vector<Vector2> targetPosList;
    size_t currentIndex = 0;
    Vector2 targetPos;
};

} // namespace TQ
