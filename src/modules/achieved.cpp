/*
 * Checks platform achievements against the live state of the feature modules, remembering nothing
 * itself. The condition names a dungeon for DungeonClear and is a minimum count for fashions and
 * worn equipment; other types are never achieved.
 */
#include "modules/achieved.h"

#include "modules/dungeon/dungeon_module.h"
#include "modules/equip/equip_common.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"

namespace TQ {

static constexpr int32_t GOOD_GRADE = 3;
static constexpr int32_t BEST_QUALITY = 6;

static int32_t splendidPieces()
{
    using Config::EquipCommon;
    return int32_t(std::ranges::count_if(EquipModule::instance->WearedEquips, [](auto& equip) {
        // An empty slot is null and must be ruled out before its configuration is read. Grade 3 or
        // higher passes, but quality has to be exactly 6.
        return equip && EquipCommon::GetGrade(*equip->equipConfigLO) >= GOOD_GRADE &&
               EquipCommon::GetQuality(*equip->equipConfigLO) == BEST_QUALITY;
    }));
}

bool achieved(GAType type, int32_t condition)
{
    switch (type) {
    case GAType::DungeonClear:
        return DungeonModule::instance->IsComplete(condition);
    case GAType::ActiveFashion:
        return std::ssize(FashionModule::instance->fashionLoginInfo.wardrobe) >= condition;
    case GAType::EquipWear:
        return splendidPieces() >= condition;
    default:
        return false;
    }
}

} // namespace TQ
