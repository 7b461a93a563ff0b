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
    /// Another one, up to the edge of what is in the way; for scripts.
    bool UpdateDetla(Vector2 dir, float dt);
    /// What the actor can't pass on its way; water and stone may let it.
    std::optional<RayHit> Linecast(Vector2 start, Vector2 end) const;

    static float DirToAngle(Vector2 dir); // counter-clockwise from +x
    static Vector2 AngleToDir(float angle);
    static float CheckAngle(float angle); // within a full turn

    bool isCanMove = true;  // the state lets it
    bool isBoxCheck = true; // it is as wide as a box, else as a line
    Vector2 currentDir;     // of the last step

protected:
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    bool StepTo(Vector2 target);
    GoesPast passes() const;
    REFLECT_DERIVED(Move, StateBase, isCanMove, isBoxCheck, currentDir, CanMove, UpdateDetla1,
                    DirToAngle, AngleToDir)
};

/// The hero's way of walking: with smoke, footsteps, and an eye on the nearest monster.
class LocalMove : public Move {
public:
    // The hero's:
    Ptr<IObject> targetObj() const;
    void setTargetObj(Ptr<IObject> target);

protected:
    void OnCreate() override;
    void OnEnter(const Any& p) override;
    void OnUpdate() override;
    void OnLeave() override;

private:
    StateEffect qiang_yanwu;
    Ref<AudioSource> audioFoot;
    REFLECT_DERIVED(LocalMove, Move)
};

} // namespace TQ
