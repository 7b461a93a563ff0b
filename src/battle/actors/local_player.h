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

/// The player's character in a battle. The joystick steers it; it attacks by itself.
class LocalPlayer : public ObjectBase, public UI::ISteered {
public:
    static inline Ref<LocalPlayer> instance; // none outside of battles

    explicit LocalPlayer(const ObjID& oid);

    void SetAngle(float stick) override;
    void BeginMove() override;
    void EndMove() override;
    bool isCanMove() const override { return ObjectBase::isCanMove(); }
    bool isDeath() const override { return ObjectBase::isDeath(); }
    float angle() const override { return ObjectBase::angle(); }
    void setAngle(float facing) override { ObjectBase::setAngle(facing); }

    /// Marks the new one.
    void setTarget(IObject* target);
    IObject* targetObj() const { return targetObj_.get(); }
    /// An active skill at the target, beside what the hero does. False without a target.
    bool FireSkill(int32_t skillid);
    void AddBuff(const Config::BuffEffectConfigLO* buff, bool isAddToBattle, bool isInit);
    bool isAutoBattle() const;
    void setAutoBattle(bool isAutoBattle);

    std::vector<Ref<PetObject>> petObjects;
    std::vector<Ref<FriendlyObject>> friendlyObjects;

private:
    Ref<IObject> targetObj_;
};

} // namespace TQ
