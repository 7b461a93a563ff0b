#pragma once
#include "battle/actors/object_base.h"

class Animator;
namespace Config {
struct ArtilleryConfigLO;
}
namespace TQ {

class SceneLogic;
class SkillBase;
class SkillTarget;

/// A battery that fires at the enemies around a target, one after the other, at moments of its
/// animation. After that it removes itself.
class ArtilleryFire : public Component {
public:
    void Play(Shared<SkillBase> skill, Shared<SkillTarget> fire, Shared<SkillTarget> target,
              Ptr<const Config::ArtilleryConfigLO> config);

    void onCreated() override;
    void onUpdate() override;
    void onDisabled() override;

    // Of the template:
    Ref<Animator> animator;
    std::vector<float> timers;           // when a muzzle fires, in seconds of the clip
    std::vector<Ref<SceneObject>> fires; // the muzzles
    std::string animName;                // the clip
    float delayTime = 0.5f;              // it stays at least so long after its last shot

private:
    void OnFire(size_t muzzle);
    void finish();

    Ptr<const Config::ArtilleryConfigLO> config = nullptr;
    Ref<SceneLogic> room; // it goes with it
    Shared<SkillBase> skill;
    Shared<SkillTarget> fire;
    std::vector<Ref<IObject>> targets;
    int32_t currentCount = 0;  // moments so far
    int32_t currentIndex = -1; // the last target
    float endTime = 0;         // battle time
    bool isEnd = false;

    REFLECT_DERIVED(ArtilleryFire, Component, animator, timers, fires, animName, delayTime)
};

} // namespace TQ
