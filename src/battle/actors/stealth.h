#pragma once
#include "battle/actors/move.h"

namespace TQ {

class AEAgent;

/// A monster vanishes, strays and strikes at the hero. For state tables of scripts.
class Stealth : public Move {
public:
    Stealth();
    ~Stealth() override;

protected:
    void OnEnter(const Any& p) override;
    void OnLeave() override;

private:
    void OnTimeEnd();
    void OnChangeDir();

    std::unique_ptr<AEAgent> aeAgent;
    REFLECT_DERIVED(Stealth, Move)
};

/// A monster walks back to where it was spawned. For state tables of scripts.
class Flee : public Move {
protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    Vector2 home;
    bool isRotEnd = false;
    float last_rot_time = 0; // battle time
    REFLECT_DERIVED(Flee, Move)
};

} // namespace TQ
