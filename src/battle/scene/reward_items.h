#pragma once
#include "engine/animation/animator.h"
#include "engine/draw/sprite_renderer.h"
#include "foundation/values/netreward.h"

namespace TQ {

/// A reward that lies on the ground, in pictures only, until it flies to the hero.
class RewardItemBase : public Component {
public:
    void Set(int32_t value, const std::optional<NetProto::Reward>& reward);
    /// Flies to the hero. Once is enough.
    void To();

    void onStart() override;

    std::optional<NetProto::Reward> reward; // a heal: the hero gets it on arrival
    int32_t value = 0;                      // an id or an amount

    // How far it flies in a frame: startSpeed * t + 0.8 * accel * t * t
    float startSpeed = 1;
    float accel = 2;
    float delay = 1.5f; // seconds until it starts

protected:
    virtual void UpdateData() {}
    /// Jumps out of the dead monster.
    virtual void popOut();
    virtual void takeOff();
    virtual void onStep(float) {} // of the flight

    Vector3 landing() const;
    Routine fly(float wait);

private:
    void arrive();

    bool isFlying = false;

    REFLECT_DERIVED(RewardItemBase, Component, value, reward, startSpeed, accel, delay, Set, To)
};

using IRewardItem = RewardItemBase;

class GodsItem : public RewardItemBase {
public:
    float scale = 1;
    Ref<SceneObject> god; // the coin
    Ref<Animator> anim;   // turns it

protected:
    void UpdateData() override;
    void popOut() override;
    void takeOff() override;
    void onStep(float step) override;

private:
    void hop(size_t step);

    REFLECT_DERIVED(GodsItem, RewardItemBase, scale, god, anim)
};

class GreenLeafItem : public RewardItemBase {
public:
    Ref<SpriteRenderer> icon;
    float scale = 1;

protected:
    void UpdateData() override;
    REFLECT_DERIVED(GreenLeafItem, RewardItemBase, icon, scale)
};

/// A picture with a frame around it.
class FramedItem : public RewardItemBase {
public:
    Ref<SpriteRenderer> frame, icon;

protected:
    void show(const std::string& frameName, const std::string& iconName);
    REFLECT_DERIVED(FramedItem, RewardItemBase, frame, icon)
};

/// An item or a piece of equipment.
class PropsItem : public FramedItem {
protected:
    void UpdateData() override;
    REFLECT_DERIVED(PropsItem, FramedItem)
};

class BarrackCardItem : public FramedItem {
protected:
    void UpdateData() override;
    REFLECT_DERIVED(BarrackCardItem, FramedItem)
};

class ScenePetItem : public RewardItemBase {
public:
    Ref<SpriteRenderer> icon;

protected:
    void UpdateData() override;
    REFLECT_DERIVED(ScenePetItem, RewardItemBase, icon)
};

class BuffEffectItem : public RewardItemBase {
public:
    Ref<SpriteRenderer> icon;

protected:
    void UpdateData() override;
    REFLECT_DERIVED(BuffEffectItem, RewardItemBase, icon)
};

} // namespace TQ
