#pragma once
#include "battle/actors/object_base.h"
#include "ui/needs.h"

namespace Config {
struct BuffEffectConfigLO;
}

namespace TQ {

class FriendlyObject;
class Monster;
class PetObject;
class PlayerAI;

/// A player's character.
class IPlayer : public ObjectBase {
public:
    explicit IPlayer(const ObjID& oid) : ObjectBase(oid) {}

    bool isMy = false; // of this client

protected:
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    REFLECT_DERIVED(IPlayer, ObjectBase, isMy)
};

/// The player's character in a battle. The joystick steers it; whenever it stands, it attacks the
/// nearest monster.
class LocalPlayer : public IPlayer, public UI::ISteered {
public:
    static inline Ref<LocalPlayer> instance; // none outside of battles

    explicit LocalPlayer(const ObjID& oid);

    void SetAngle(float stick) override;
    void BeginMove() override;
    void EndMove() override;
    bool isCanMove() const override { return ObjectBase::isCanMove(); }
    bool isDeath() const override { return ObjectBase::isDeath(); }
    bool isStanding() const override;
    float angle() const override { return ObjectBase::angle(); }
    void setAngle(float facing) override { ObjectBase::setAngle(facing); }

    Ptr<IObject> targetObj() const { return targetObj_.get(); }
    /// Marks the new one.
    void setTargetObj(Ptr<IObject> target);
    static void OpenTargetEffect(Ptr<IObject> target);
    static void CloseTargetEffect(Ptr<IObject> target);
    /// The default skill at the nearest monster.
    void FindTarget();
    /// An active skill at the target, beside what the hero does. False without a target.
    bool FireSkill(int32_t skillid);
    void AddBuff(Ptr<const Config::BuffEffectConfigLO> buff, bool isAddToBattle, bool isInit);
    bool isAutoBattle() const { return bool(playerAI); }
    void setIsAutoBattle(bool isAutoBattle);

    bool isEnemy(Ptr<const IObject> obj) const override;
    Ptr<IObject> GetEnemy() const override;
    bool IsCanRepel() const override;
    bool isCanSkill() const override;
    void Revival(float rate) override;

    std::vector<Ref<PetObject>> petObjects;
    std::vector<Ref<FriendlyObject>> friendlyObjects;

protected:
    ~LocalPlayer() override;
    Ptr<const Config::RoleSkinLO> roleSkinConfig() const override;
    Ptr<const Config::RoleSkinLO> rendererSkinConfig() const override;
    std::string GetTitleRes() const override;
    std::string GetShowName() const override;
    int32_t GetDefaultSkill() const override;
    Ptr<const StateFactory> GetStateFactory() const override;
    void OnInitModelData(ModelData& md) override;
    void OnCreateModel(const Any& data, LoadEnd fun) override;
    void InitAtt() override;
    void OnLoadEnd() override;
    void OnUpdate() override;

private:
    bool UpdateByAlpha() const;
    void UpdateByCollider();
    void PushAway(Monster& monster);

    Ptr<const Config::RoleSkinLO> rendererSkin; // of the worn fashion
    Ref<IObject> targetObj_;
    std::unique_ptr<PlayerAI> playerAI; // during auto-battle
    float lassCheckTime = 0;            // since the last look for contacts

    REFLECT_DERIVED(LocalPlayer, IPlayer, instance, FireSkill, AddBuff, isAutoBattle,
                    setIsAutoBattle, targetObj, setTargetObj, FindTarget, petObjects,
                    friendlyObjects)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::LocalPlayer);
