#pragma once
#include "battle/actors/state_effect.h"
#include "engine/physics/casts.h"

class AudioSource;

namespace TQ {

/// Walks along its facing, and slides along what is in the way.
class Move : public StateBase {
public:
    virtual bool CanMove() const;
    /// One step of so many seconds; false if nothing but standing is left.
    bool UpdateDetla1(Vector2 dir, float dt);
    /// What the actor can't pass on its way; water and stone may let it.
    std::optional<RayHit> Linecast(Vector2 start, Vector2 end) const;

    static float DirToAngle(Vector2 dir); // counter-clockwise from +x
    static Vector2 AngleToDir(float angle);

    bool isCanMove = true; // the state lets it

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    REFLECT_DERIVED(Move, StateBase, isCanMove, CanMove, UpdateDetla1, DirToAngle, AngleToDir)
};

/// The hero's way of walking: with smoke, footsteps, and an eye on the nearest monster.
class LocalMove : public Move {
protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    StateEffect qiang_yanwu;
    Ref<AudioSource> audioFoot;
    REFLECT_DERIVED(LocalMove, Move)
};

} // namespace TQ
