#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterConfigLO;
}

namespace TQ {

/// A chest that shows itself when the hero comes near and opens once. `Init` takes what then
/// happens, an `OnFire`.
class Treasure : public ObjectBase {
public:
    using OnFire = std::function<void(Ptr<const Config::MonsterConfigLO> config)>;

    Treasure(const ObjID& oid, Ptr<const Config::MonsterConfigLO> config);

    bool IsCanRepel() const override;
    /// Leads the player to where it will show itself.
    void ShowSign();

    Ptr<const Config::MonsterConfigLO> const config;

protected:
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetTitleRes() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    void OnCreateModel(const Any& data, LoadEnd fun) override;
    void OnLoadEnd() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void hideSign();

    Ref<SceneObject> sign;
    OnFire OnFireAction; // until it opens
    float shownTime = 0; // battle time

    REFLECT_DERIVED(Treasure, ObjectBase, config)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::Treasure);
