#pragma once
#include "config/rewards.h"
#include "modules/armor/armor_facade.h"

namespace TQ {

/// The companions in armour: which one the player wears, and the level, stars and enhancements
/// that they have grown to.
class ArmorModule : public ArmorFacade {
public:
    static inline Shared<ArmorModule> instance;

    void OnServerSync(const Any& data) override;
    void OnStart(const Any& data) override;

    void SendLevelUp();
    void SendWear(int32_t armorId);
    void SendTakeOff();
    void SendEnhance();
    void SendUpStar(int32_t armorId);

    /// The worn one, else one that the player owns; null without any.
    Ptr<const NetProto::ArmorInfo> GetWearedArmor() const;
    int32_t GetLevel() const { return LoginInfo ? LoginInfo->level : 0; }
    bool HasLevelUpBadge() const;
    bool HasEnhanceBadge() const;
    bool HasUpStarBadge() const;

    Shared<NetProto::ArmorLoginInfo> LoginInfo; // none before the login
    Config::AttributeMap AttrDict;              // what the armour adds to the player

private:
    void UpdateAttribute();
    void OnGrown(EventID event);

    REFLECT_DERIVED(ArmorModule, ArmorFacade, instance, LoginInfo, AttrDict, GetLevel)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::ArmorModule);
