/*
 * Works out what a piece of equipment is worth from the config tables and its server record: name,
 * attributes, gems, recast steps and rewards. The functions hold no state of their own.
 * Enhancement belongs to the slot, so the attribute functions read its level from
 * EquipModule::instance, which must exist by then. EquipModule in turn sums GetAllAttributes over
 * the worn pieces. Missing table rows mostly lead to a neutral result, such as zero, an empty map
 * or null.
 */
#include "modules/equip/equip_common.h"

#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/attributes.h"
#include "modules/equip/equip_data.h"
#include "modules/equip/equip_module.h"

namespace Config {

using TQ::EquipModule;
using TQ::NetProto::PartType;

// A level without a row gives 0, which makes the whole enhancement 0.
static int32_t coefficientOf(int32_t level)
{
    auto row = EquipEnhanceConfigLO::TryGetValue(level);
    return row ? row->coefficient : 0;
}

static float enhancementOf(PartType part, int32_t equipLv, std::string_view attribute,
                           int32_t coefficient)
{
    // The factor is looked up by slot, equipment level and attribute together. Widening the
    // coefficient keeps the product out of 32-bit integer arithmetic.
    auto row =
        EquipEnhanceFactorConfigLO::TryGetValue(filled("{0}_{1}_{2}", part, equipLv, attribute));
    return row ? float(int64_t{coefficient} * row->factor) : 0;
}

int32_t EquipCommon::GetQuality(const EquipConfigLO& config)
{
    HOTFIX_STATIC(GetQuality, config);
    return config.color;
}

int32_t EquipCommon::GetGrade(const EquipConfigLO& config)
{
    HOTFIX_STATIC(GetGrade, config);
    // Integer division puts ten levels in a grade: 9 gives 1, 10 gives 2 and 35 gives 4.
    return config.equipLv / 10 + 1;
}

PartType EquipCommon::GetPartType(const EquipVo& vo)
{
    HOTFIX_STATIC(GetPartType, vo);
    auto row = EquipConfigLO::Get(vo.baseId);
    // Works from the record alone, without an EquipData. An unknown baseId counts as a weapon.
    return row ? row->part : PartType::ARMS;
}

std::string EquipCommon::GetNameWithQuality(const EquipData& equip, bool useText)
{
    HOTFIX_STATIC(GetNameWithQuality, equip, useText);
    auto& config = *equip.equipConfigLO;
    auto base = EquipBaseAttrsConfigLO::TryGetValue(equip.Vo->baseAttrsId);
    auto colorRow = EquipBasicConfigLO::TryGetValue(filled("COLOR_{0}", GetQuality(config)));
    // The grade shown here comes from the base attributes row, which a recast replaces, and not
    // from GetGrade. Without a row it is 1.
    auto gradeRow = EquipBasicConfigLO::TryGetValue(filled("GRADE_{0}", base ? base->grade : 1));
    auto suitRow = EquipSuitNameConfigLO::TryGetValue(config.suitType);
    std::string color = colorRow ? colorRow->content.text() : "ffffff";
    std::string name = gradeRow ? gradeRow->content.text() : "";
    name += config.name.text();
    if (suitRow)
        name += suitRow->name.text();
    if (useText)
        return "<color=#" + color + ">" + name + "</color>";
    if (color.size() == 6)
        color += "ff"; // or a name such as "Bow" would lend it letters
    return "#c" + color + name;
}

float EquipCommon::GetEnhanceValue(const EquipData& equip, std::string_view attribute, bool getNext)
{
    HOTFIX_STATIC(GetEnhanceValue, equip, attribute, getNext);
    auto part = equip.GetPartType();
    // getNext adds 1 to the level. Past the last row of the table the coefficient is 0, so the
    // result is 0 and not the present value.
    int32_t level = plus(EquipModule::instance->GetEnhanceLv(part), int(getNext));
    return enhancementOf(part, equip.equipConfigLO->equipLv, attribute, coefficientOf(level));
}

AttributeMap EquipCommon::GetBasicAttrs(const EquipVo& vo)
{
    HOTFIX_STATIC(GetBasicAttrs, vo);
    AttributeMap all;
    auto base = EquipBaseAttrsConfigLO::TryGetValue(vo.baseAttrsId);
    if (!base)
        return all;
    auto part = GetPartType(vo);
    auto config = EquipConfigLO::TryGetValue(vo.baseId);
    // Depends on the slot's level alone, so one lookup serves all the attributes below.
    int32_t coefficient = coefficientOf(EquipModule::instance->GetEnhanceLv(part));
    // Only attributes that the base row lists are enhanced; a factor for another attribute adds
    // nothing.
    for (auto& [name, value] : base->property)
        all[name] = value + enhancementOf(part, config ? config->equipLv : 1, name, coefficient);
    return all;
}

AttributeMap EquipCommon::GetAdditionAttrs(EquipVo& vo)
{
    HOTFIX_STATIC(GetAdditionAttrs, vo);
    // Reorders the caller's record itself, which is why it isn't const. An id that occurs twice is
    // added twice.
    std::ranges::sort(vo.additionAttrs);
    AttributeMap all;
    for (int32_t id : vo.additionAttrs)
        if (auto row = EquipAdditionAttrsConfigLO::TryGetValue(id))
            all += row->property;
    return all;
}

AttributeMap EquipCommon::GetAllAttributes(EquipVo& vo)
{
    HOTFIX_STATIC(GetAllAttributes, vo);
    AttributeMap all = GetBasicAttrs(vo);
    return all += GetAdditionAttrs(vo);
}

std::vector<int32_t> EquipCommon::GetGems(const EquipData& equip)
{
    HOTFIX_STATIC(GetGems, equip);
    std::vector<int32_t> all(size_t(bounded(equip.equipConfigLO->gemHoleAmount, 100, "gem holes")));
    // Slots count from 0. The cast turns a negative slot into a huge one, so the test drops it
    // along with those past the last hole. With three holes, gems at 0 and 2 fill the first and
    // third entries and leave 0 between them.
    for (auto [slot, gem] : equip.Vo->gems)
        if (size_t(slot) < all.size())
            all[size_t(slot)] = gem;
    return all;
}

float EquipCommon::GetNextRecastBasic(const EquipData& equip, std::string_view attribute)
{
    HOTFIX_STATIC(GetNextRecastBasic, equip, attribute);
    auto row = EquipBaseAttrsConfigLO::Get(equip.Vo->baseAttrsId);
    // A nextId of 0 marks the last recast step.
    bool isLast = !row || row->nextId == 0;
    auto next = isLast ? nullptr : EquipBaseAttrsConfigLO::TryGetValue(row->nextId);
    if (!next || !next->property.contains(attribute))
        return 0;
    // The enhancement is that of the present level, since a recast leaves the slot's level alone.
    return valueOf(next->property, attribute) + GetEnhanceValue(equip, attribute, false);
}

AttributeMap EquipCommon::GetNextRecastAddition(const EquipData& equip)
{
    HOTFIX_STATIC(GetNextRecastAddition, equip);
    // The piece is const but its record is shared, so this sorts it for everyone who holds it. The
    // order then matches GetAdditionAttrs.
    std::ranges::sort(equip.Vo->additionAttrs);
    AttributeMap all;
    for (int32_t id : equip.Vo->additionAttrs) {
        auto row = EquipAdditionAttrsConfigLO::Get(id);
        if (auto next = row ? EquipAdditionAttrsConfigLO::TryGetValue(row->nextId) : nullptr)
            all += next->property;
    }
    return all;
}

Ptr<const CostSO> EquipCommon::GetRecastCost(const EquipVo& vo)
{
    HOTFIX_STATIC(GetRecastCost, vo);
    auto row = EquipBaseAttrsConfigLO::TryGetValue(vo.baseAttrsId);
    // Points into the table row, not to a copy, and only at the first cost listed.
    return row && row->nextId != 0 && !row->cost.empty() ? &row->cost[0] : nullptr;
}

std::vector<RewardSO> EquipCommon::GetDecomposeReward(const EquipConfigLO& config)
{
    HOTFIX_STATIC(GetDecomposeReward, config);
    auto row = EquipBaseAttrsConfigLO::TryGetValue(config.baseAttrsId);
    return row ? row->decomposeReward : std::vector<RewardSO>();
}

std::vector<Ptr<const EquipSuitAttrsConfigLO>>
EquipCommon::GetSuitAttrs(const EquipConfigLO& config)
{
    HOTFIX_STATIC(GetSuitAttrs, config);
    std::vector<Ptr<const EquipSuitAttrsConfigLO>> all;
    for (auto& [id, row] : EquipSuitAttrsConfigLO::GetAll())
        if (row->type == config.suitType)
            all.push_back(row);
    return all;
}

} // namespace Config
