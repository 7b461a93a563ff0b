/*
 * Answers 11/2 with a profile built afresh for each request. The survivor's id and level determine
 * the equipment, fashion and properties.
 */
#include "standin/world/equipment.h"
#include "standin/world/survivors.h"

namespace StandIn {

/// The higher its level, the better its things.
static OtherPlayerVo profileOf(const PlayerBaseVo& who)
{
    constexpr int32_t kinds = 9; // of equipment in each quality, the six parts first
    // Level 30 gives quality 3; from level 50 on it stays at 5.
    int32_t quality = std::clamp(who.level / 10, 0, 5);
    OtherPlayerVo other{std::make_shared<PlayerBaseVo>(who), who.id % 2 ? "活下去，明天见。" : ""};
    for (int32_t part = 0; part < 6; ++part) {
        // Ten ids per player leave room for the part number, so the six pieces get distinct ids.
        // At quality 3 the codes run from 10028 to 10033.
        auto piece = newPiece(who.id * 10 + part, who.id, 10001 + quality * kinds + part);
        other.wearEquip[PartType(part)] = std::make_shared<EquipVo>(piece);
        other.partLevel[PartType(part)] = 20 - part;
    }
    other.wearFashion[FashionType::CLOTHES] = int32_t(who.id % 4);
    other.propertyMap = {{Property::HP_MAX, who.level * 90}, {Property::MP_MAX, 100},
                         {Property::ATTACK, who.level * 14}, {Property::ALL_REDUCE, who.level},
                         {Property::EVA_RATE, 0.05},         {Property::CRIT_RATE, 0.1}};
    other.battlePet = {std::make_shared<PetVo>(PetVo{who.id, 701, 5, 2})};
    other.trainLv = quality + 1;
    other.skillInfoMap = {{401, 3}, {402, 1}, {411, 2}};
    return other;
}

void addProfiles(World& world)
{
    world.answer(11, 2, [](const Params& p) {
        return success(profileOf(survivor(p["otherId"].number<int64_t>())));
    });
}

} // namespace StandIn
