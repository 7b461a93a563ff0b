#pragma once
#include "battle/actors/companion.h"

namespace Config {
struct MonsterConfigLO;
}

namespace TQ {

class ObjectAI;

/// A monster that fights for its owner with a share of the owner's attributes, for a while.
class FriendlyObject : public Companion {
public:
    FriendlyObject(const ObjID& oid, Ptr<IObject> owner, Ptr<const Config::MonsterConfigLO> config,
                   float attrate);

    Ptr<IObject> GetEnemy() const override;

    Ptr<const Config::MonsterConfigLO> const config;
    const float attrate;

protected:
    ~FriendlyObject() override;
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    Ptr<const StateFactory> GetStateFactory() const override;
    void InitAtt() override;
    void OnLoadEnd() override;

private:
    std::unique_ptr<ObjectAI> ai_obj; // hides it as its animation says, and decides nothing

    REFLECT_DERIVED(FriendlyObject, Companion, config, attrate)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::FriendlyObject);
