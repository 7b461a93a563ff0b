#pragma once
#include "modules/equip/equip_data.h"

namespace TQ::UI {

/// A player as the information screens describe it.
struct PlayerInfoData {
    NetProto::Sex sex{};
    int32_t level = 0;
    std::string name;
    int64_t fight = 0; // combat power
    int64_t id = 0;    // the short one
    int32_t sect = 0;
    std::string sign; // the player's notice
    std::string rank;
    int32_t dungeon = 0;
    int32_t progress = 0;
    REFLECT(PlayerInfoData, sex, level, name, fight, id, sect, sign, rank, dungeon, progress)
};

/// What a player wears.
struct PlayerEquipData {
    int32_t level = 0;
    int32_t fight = 0;
    NetProto::Sex sex{};
    std::vector<EquipPtr> equips; // by part, null where there is nothing
    OrderedMap<NetProto::PartType, int32_t> enhanceLv;
    REFLECT(PlayerEquipData, level, fight, sex, equips, enhanceLv)
};

} // namespace TQ::UI
