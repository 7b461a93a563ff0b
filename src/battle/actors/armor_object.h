#pragma once
#include "battle/actors/companion.h"

namespace Config {
struct ArmorConfigLO;
}

namespace TQ {

/// The worn armour as a companion that follows its owner and never fights.
class ArmorObject : public Companion {
public:
    ArmorObject(const ObjID& oid, Ptr<IObject> owner, Ptr<const Config::ArmorConfigLO> config);

    Ptr<const Config::ArmorConfigLO> const config;

protected:
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    void OnLoadEnd() override;
    float followDistance() const override { return 1.5f; }
    void OnNear() override;

    REFLECT_DERIVED(ArmorObject, Companion, config)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ArmorObject);
