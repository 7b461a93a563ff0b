#pragma once
#include "battle/skills/iskill.h"

namespace TQ {

/// Cooldowns by id, in real time.
class CDMgr {
public:
    void StartCD(int32_t id, float time);
    bool isEnd(int32_t id);

private:
    std::map<int32_t, float> cdTimes; // their ends
    REFLECT(CDMgr, StartCD, isEnd)
};

/// Where an actor's skills begin.
class SkillMgr : public Referable {
public:
    explicit SkillMgr(Ptr<IObject> owner) : owner(owner) {}
    SkillMgr(const SkillMgr&) = delete;

    /// As the actor's state, or beside it if the skill is a global one. False if it can't.
    bool Fire(int32_t skillid, Shared<SkillTarget> target);
    bool Fire(int32_t skillid, Vector2 target);
    /// Beside whatever the actor does.
    bool FireGlobal(int32_t skillid, Shared<SkillTarget> target);
    /// Ends the casts that run beside what the actor does.
    void Interrupt();

    Ptr<IObject> const owner;
    CDMgr cdMgr;

private:
    std::vector<std::weak_ptr<ISkill>> casts; // beside the state

    REFLECT(SkillMgr, owner, FireGlobal, cdMgr)
};

} // namespace TQ
