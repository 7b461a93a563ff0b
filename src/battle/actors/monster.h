#pragma once
#include "battle/actors/object_base.h"

namespace Config {
struct MonsterAIConfigLO;
struct MonsterConfigLO;
} // namespace Config

namespace TQ {

class ObjectAI;

/// An enemy of the hero. `Init` takes its SceneLogicConfig::Npc.
class Monster : public ObjectBase {
public:
    Monster(const ObjID& oid, Ptr<const Config::MonsterConfigLO> config);

    /// Not while it sneaks about unseen.
    bool isCanSelect() const;
    /// A projectile has hit it.
    void OnHitHpEffect();
    bool IsCanRepel() const override;
    bool isEnemy(Ptr<const IObject> obj) const override;

    Ptr<const Config::MonsterConfigLO> const config;
    Ptr<const Config::MonsterAIConfigLO> const aiConfig; // none: it does nothing of its own
    Any data; // the Npc; none for what no room has placed

protected:
    ~Monster() override;
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    std::string GetTitleRes() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    void OnCreateModel(const Any& data, LoadEnd fun) override;
    void InitAtt() override;
    void OnLoadEnd() override;
    void OnUpdate() override;

private:
    void UpdateAttProperty();

    std::unique_ptr<ObjectAI> ai_obj;

    REFLECT_DERIVED(Monster, ObjectBase, config, aiConfig, data, isCanSelect)
};

// For all that is built from a row of the monster table:
int32_t drawSkill(const Config::MonsterConfigLO& config); // 0 if it names none
/// None, with an error in the log, if there is no such skin.
Ptr<const Config::RoleSkinLO> skinOf(const Config::MonsterConfigLO& config, std::string_view kind);

} // namespace TQ

DESCRIBED_ONCE(TQ::Monster);
