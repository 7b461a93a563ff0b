#pragma once
#include "modules/equip/equip_data.h"
#include "modules/equip/equip_facade.h"

namespace TQ {

/// What the player wears on six parts of the body, the pieces in the bag, and the levels to which
/// the parts are enhanced.
class EquipModule : public EquipFacade {
public:
    using PartType = NetProto::PartType;
    using QualityRow = Config::EquipQualityAttrsConfigLO;
    static constexpr size_t PARTS = 6;

    /// The bonus for a set of one quality that the player has, and the next one. Either may be
    /// none.
    struct QualityStages {
        Ptr<const QualityRow> current;
        Ptr<const QualityRow> next;
        REFLECT(QualityStages, current, next)
    };

    static inline Shared<EquipModule> instance;

    void OnAwake() override;
    void OnServerSync(const Any& data) override;
    void OnStart(const Any& data) override;

    void SendGetAllEquipInfo();
    void SendWearEquip(EquipPtr equip);
    void SendTakeOffEquip(EquipPtr equip);
    void SendLockOrUnlockEquip(EquipPtr equip, Action onDone);
    void SendDecomposition(const std::vector<EquipPtr>& equips, Action onDone);
    void SendSynthesisGem(int32_t gemId, Action onDone);
    /// Once, or ten times.
    void SendEquipEnhance(PartType part, bool isSuper, Action onDone);
    void SendEquipRecast(EquipPtr equip, Action onDone = {}); // which never runs
    void SendMosaic(EquipPtr equip, int32_t gemId, int32_t index, Action onDone);
    void SendDismountGem(EquipPtr equip, int32_t index, Action onDone);
    /// Shows a piece of any player.
    void SendViewEquip(int64_t equipId);

    int32_t GetEnhanceLv(PartType part) const;
    /// Null at the highest level.
    Ptr<const Config::CostSO> GetEnhanceCost(PartType part) const;
    float GetAttrValue(std::string_view name) const;
    /// What is worn there; null for nothing.
    EquipPtr HasEquipOnPart(PartType part) const;
    int32_t GetArmSkillId() const; // of the weapon or its look; 0 for bare hands
    int32_t GetCountInSuit(int32_t suitType) const;
    /// The bag, the best first; or the bag as it is and then what is worn.
    std::vector<EquipPtr> GetAll(bool excludeWeared);
    std::vector<EquipPtr> GetResloveEquips() const; // that may be taken apart
    int32_t GetEquipAmount(int32_t baseId) const;
    /// Three entries of the bag make one gem of the next level.
    bool HasGemCanSynthesis() const;
    bool CanSynthesis(int32_t gemId) const;
    QualityStages GetQualityAttrs() const;

    std::vector<EquipPtr> allEquips;                                   // in the bag
    std::vector<EquipPtr> WearedEquips = std::vector<EquipPtr>(PARTS); // by part, maybe null
    OrderedMap<PartType, int32_t> WearedLvs;
    Config::AttributeMap AttrDict; // of all that is worn
    int64_t DecompositionAmount = 0;

private:
    void CostEquip(const NetProto::CostItemResult& cost);
    void RewardEquip(const NetProto::RewardResult& reward);
    void AddToBag(EquipPtr equip);
    void RemoveFromBag(int64_t id);
    void SetLock(NetProto::EquipVo& equip, bool isLocked);
    void UpdateAttribute();
    /// What is worn has changed.
    void OnGrown(std::string_view notice = {}, const Action& onDone = {});

    REFLECT_DERIVED(EquipModule, EquipFacade, instance, allEquips, WearedEquips, WearedLvs,
                    AttrDict, DecompositionAmount, PARTS)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::EquipModule);
