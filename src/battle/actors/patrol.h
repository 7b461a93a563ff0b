#pragma once
#include "battle/actors/move.h"

namespace TQ {

class AEAgent;

/// A monster wanders about; a stealthy one only while it can't be seen.
class Patrol : public Move {
public:
    Patrol();
    ~Patrol() override;

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    void ResetPatrolPoints();
    static Vector2 GetCirclePoint(int32_t radius); // any one on it
    Vector2 NextPoint();
    void CheckStuck();

    float ratio = 0; // how far around it
    std::vector<Vector2> patrolPoints;
    size_t curIndex = 0;
    Vector2 curPatrolPoint, last_position;
    float last_check_time = 0; // battle time
    std::unique_ptr<AEAgent> aeAgent;
    REFLECT_DERIVED(Patrol, Move)
};

} // namespace TQ
