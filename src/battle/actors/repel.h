#pragma once
#include "battle/actors/state_mgr.h"

namespace TQ {

/// Knocked back, until something is in the way.
class Repel : public StateBase {
public:
    struct Data {
        Vector2 dir; // of length 1
        float distance = 5;
        float time = 0.5f;
        REFLECT(Data, dir, distance, time)
    };

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    bool UpdateTime(Vector2 dir, float speed, float dt);

    Data data;
    float currentTime = 0;
    REFLECT_DERIVED(Repel, StateBase)
};

} // namespace TQ
