#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterAIConfigLO;
}

namespace TQ {

class AEAgent;

/// Decides when a monster patrols, chases and casts.
class ObjectAI {
public:
    ObjectAI(IObject& obj, const Config::MonsterAIConfigLO& config);
    ~ObjectAI();

    void Update(); // each frame of its actor

    IObject& obj;
    const Config::MonsterAIConfigLO& config;

private:
    void OnIdle();
    void PlaySkill();
    bool isCanFireSkill() const;

    // On battle time:
    const float interval_skill;
    const float delayTime; // before it begins
    float taTime = 0;      // since its birth
    float last_skill_time = -INFINITY;
    std::unique_ptr<AEAgent> aeAgent;
};

} // namespace TQ
