#pragma once
#include "config/records/growth/equip.h"

namespace TQ {
class EquipData;
namespace NetProto {
struct EquipVo;
}
} // namespace TQ

namespace Config {

/// What the tables say of a piece of equipment. Its slot's enhancement counts whether or not the
/// piece is worn.
class EquipCommon {
    using EquipVo = TQ::NetProto::EquipVo;
    using EquipData = TQ::EquipData;

public:
    static int32_t GetQuality(const EquipConfigLO& config);
    static int32_t GetGrade(const EquipConfigLO& config);
    static TQ::NetProto::PartType GetPartType(const EquipVo& vo);
    /// In its colour: for text elements, or for rich texts.
    static std::string GetNameWithQuality(const EquipData& equip, bool useText);

    /// What the slot's level, or its next one, adds to an attribute.
    static float GetEnhanceValue(const EquipData& equip, std::string_view attribute, bool getNext);
    static AttributeMap GetBasicAttrs(const EquipVo& vo); // with the enhancement
    /// Sorts the record's additions first.
    static AttributeMap GetAdditionAttrs(EquipVo& vo);
    static AttributeMap GetAllAttributes(EquipVo& vo);
    /// One for each slot; 0 where it is empty.
    static std::vector<int32_t> GetGems(const EquipData& equip);

    static float GetNextRecastBasic(const EquipData& equip, std::string_view attribute);
    static AttributeMap GetNextRecastAddition(const EquipData& equip);
    /// Null for a piece that can't be recast any more.
    static Ptr<const CostSO> GetRecastCost(const EquipVo& vo);
    /// Of a new piece, however often it was recast.
    static std::vector<RewardSO> GetDecomposeReward(const EquipConfigLO& config);
    static std::vector<Ptr<const EquipSuitAttrsConfigLO>> GetSuitAttrs(const EquipConfigLO& config);

    REFLECT(EquipCommon)
};

} // namespace Config
