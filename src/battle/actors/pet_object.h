#pragma once
#include "battle/actors/companion.h"

namespace Config {
struct PetConfigLO;
}

namespace TQ {

/// A pet of the player: follows its owner and shoots the nearest monster.
class PetObject : public Companion {
public:
    PetObject(const ObjID& oid, Ptr<IObject> owner, Ptr<const Config::PetConfigLO> config);

    Ptr<const Config::PetConfigLO> const config;

protected:
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    void OnLoadEnd() override;

    REFLECT_DERIVED(PetObject, Companion, config)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::PetObject);
