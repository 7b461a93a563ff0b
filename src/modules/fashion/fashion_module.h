#pragma once
#include "app/module/module_base.h"
#include "config/records/combat/role.h"
#include "config/records/growth/fashion.h"
#include "modules/reply.h"
#include "net/messages/fashion.h"

namespace TQ {

/// The requests about fashions.
class FashionFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 31;
    enum : int16_t { WEAR_AND_TAKEOFF = 1, TAKEOFF };

    void send_wearAndTakeOff(int32_t fashionId, OnCode onReply);
    void send_takeoff(NetProto::FashionType fashionType, OnCode onReply);

    REFLECT_DERIVED(FashionFacade, ModuleBase)
};

/// A fashion in the list of the wardrobe.
struct FashionItemData {
    Ptr<const Config::FashionConfigLO> FashionConfigLO;
    bool CanActive = false;
    bool HasActive = false; // the player owns it
    bool Select = false;
    REFLECT(FashionItemData, FashionConfigLO, CanActive, HasActive, Select)
};

/// What a player looks like, in clothes and with a weapon.
struct HeroLook {
    int32_t skinId = 1; // of RoleSkinLO
    std::vector<ModelPart> parts;
    REFLECT(HeroLook, skinId, parts)
};

/// The wardrobe: clothes that change the hero's body, looks that change the weapon, and what both
/// add to the player's attributes.
class FashionModule : public FashionFacade {
public:
    using FashionType = NetProto::FashionType;
    using Rows = std::vector<Ptr<const Config::FashionConfigLO>>;
    using Worn = OrderedMap<FashionType, int32_t>;
    static constexpr int32_t NONE = -1;

    static inline Shared<FashionModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;

    /// In place of the one of its type.
    void SendWearAndTakeOff(int32_t fashionId, Action onDone);
    void SendTakeoff(FashionType type, Action onDone);
    void SendBuy(int32_t goodsId, Action onDone);

    bool HasActiveFashion(int32_t fashionId) const;
    bool CanActiveFashion(int32_t fashionId) const;
    bool HasWearFashion(int32_t fashionId) const;
    int32_t GetWorn(FashionType type) const; // or NONE
    /// Of the worn look, if it fits that kind of weapon; else NONE.
    int32_t GetFashionSkillId(int32_t subType) const;
    const OrderedMap<int32_t, Rows>& FashionConfigDic() const; // by their fashionGetType
    /// Of clothes (0) or a kind of weapon: the player's own first, then the better ones.
    std::vector<FashionItemData> GetFashionDataList(int32_t category) const;

    /// The hero as it is dressed. A look shows only on a weapon that it fits.
    HeroLook GetRoleModelInfo() const;
    /// The hero trying these on.
    HeroLook GetRoleModelInfo(int32_t clothes, int32_t arms) const;
    /// Any player, with a weapon of EquipConfigLO.
    HeroLook GetRoleModelInfo(const Worn& worn, NetProto::Sex sex, int32_t weapon) const;

    Config::AttributeMap FashionPropertyMergeAttributesDic() const;       // of all that are owned
    Config::AttributeMap FashionTalentPropertyMergeAttributesDic() const; // of those worn
    bool IsOpen() const;                                                  // at the player's level
    // 0 until then:
    float GetAttrValue(std::string_view name) const;
    float GetTalntAttrValue(std::string_view name) const;

    NetProto::FashionLoginInfo fashionLoginInfo;
    // What the player tries on and has last chosen, while the wardrobe is shown:
    int32_t clothsId = NONE, armsId = NONE, selectId = NONE;

private:
    void OnChanged(const Action& onDone);

    mutable OrderedMap<int32_t, Rows> fashionConfigDic;

    REFLECT_DERIVED(FashionModule, FashionFacade, instance, fashionLoginInfo, clothsId, armsId,
                    selectId, NONE)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::FashionModule);
