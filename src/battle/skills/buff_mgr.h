#pragma once
#include "battle/skills/buff.h"

namespace TQ {

/// An actor's buffs, in the order in which they came. None is ever merged or taken out.
class BuffMgr : public Referable {
public:
    explicit BuffMgr(Ptr<IObject> owner) : owner(owner) {}
    BuffMgr(const BuffMgr&) = delete;

    Ptr<IObject> const owner;

    /// The hero's pets get what is made for pets. `isInit`: gives back the buff of a battle that
    /// goes on, which heals nobody.
    void AddBuff(int32_t id, bool isInit);
    void Addbuff(Shared<IBuff> buff, bool isInit);
    /// What an enemy's hit leaves on the owner; begins again what is there already.
    void AddDeBuff(int32_t id);
    void Clear();

    /// The first one with that id.
    bool HasBuff(int32_t id, Ptr<IBuff>& buff) const;
    int32_t BuffCount(int32_t id) const;
    /// Hands out the first one of the kind that is not used up, and answers whether that one is on.
    bool CheckBuffAvailable(Config::BuffType type, Ptr<IBuff>& buff) const;
    void ForEach(const std::function<void(Ptr<IBuff>)>& action) const;

    void SceneStartUpdate();
    void OnKillMonster(Ptr<Monster> monster);
    /// Sums up what the buffs add to the owner's attributes.
    void UpdateBuffAtt();
    void SetAtts(Config::AttributeMap& table) const;

    /// The effect that follows the owner's projectiles; 0 for none.
    int32_t GetAppentBuffFly() const { return appentBuffFlyId; }
    bool HasImpactBuffAppend() const { return hasImpactAppend; }
    /// How often the owner's projectiles leap on to other enemies.
    int32_t GetExplodeBuff() const;
    /// Until the next call.
    const std::vector<Ptr<IBuff>>& GetPropertyDamageBuffs() const;
    /// What the owner's hits leave on the target.
    void AttachPropertyBuff(Ptr<IObject> target) const;

private:
    void UpdateAppentBuffFly(Ptr<IBuff> buff);
    Ptr<IBuff> first(auto&& matches) const;

    std::vector<Shared<IBuff>> buffs;
    mutable std::vector<Ptr<IBuff>> tempList;
    int32_t appentBuffFlyId = 0;
    bool hasImpactAppend = false;

public:
    REFLECT(BuffMgr, AddBuff, Addbuff, AddDeBuff, Clear, HasBuff, BuffCount, CheckBuffAvailable,
            ForEach, SceneStartUpdate, UpdateBuffAtt, GetAppentBuffFly, HasImpactBuffAppend,
            GetExplodeBuff, owner)
};

} // namespace TQ
