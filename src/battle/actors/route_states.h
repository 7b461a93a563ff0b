#pragma once
#include "battle/actors/move_to.h"
#include "battle/actors/state_mgr.h"

namespace TQ {

/// A monster goes after its enemy, by a way that it looks up again and again.
class Chase : public StateBase {
protected:
    void OnCreate() override;
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    Ptr<IObject> FindEnemy();
    void ResetFindPath();
    void OnEnd();

    std::optional<MoveTo> moveTo;
    Ref<IObject> enemy;
    float delayTime = 0; // between two looks
    float lastFindTime = 0;
    REFLECT_DERIVED(Chase, StateBase)
};

/// A companion goes to where its owner is now.
class Follow : public StateBase {
protected:
    void OnCreate() override;
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    void ResetFindPath();
    void OnEnd();

    std::optional<MoveTo> moveTo;
    Ref<IObject> target;
    REFLECT_DERIVED(Follow, StateBase)
};

/// The hero goes to a point by itself.
class FindPath : public StateBase {
protected:
    void OnCreate() override;
    void OnEnter(const Any& p) override;
    void OnUpdate() override;

private:
    void OnEnd();

    std::optional<MoveTo> moveTo;
    REFLECT_DERIVED(FindPath, StateBase)
};

} // namespace TQ
