/*
 * Defines how a player travels in messages, from a short list entry to a full profile.
 * OtherPlayerVo does not repeat the list fields but points to a PlayerBaseVo, while PlayerVo
 * spells out its own. A field must stand both in the struct and in its REFLECT list to be part of
 * the description.
 */
#pragma once
#include "config/player_text.h"
#include "engine/reflection/any.h"
#include "foundation/values/netenums.h"
#include "net/messages/equip.h"
#include "net/messages/pet.h"

namespace TQ::NetProto {

/// The player's experience after a gain.
struct CurrentInfo {
    int64_t exp = 0;
    int32_t oldLevel = 0;
    int32_t level = 0;
    REFLECT(CurrentInfo, exp, oldLevel, level)
};

/// What every list shows of a player.
struct PlayerBaseVo {
    int64_t id = 0;
    int64_t shortId = 0;
    PlayerName name;
    Sex sex{};
    int32_t level = 0;
    int32_t fight = 0;
    int32_t sect = 0;
    REFLECT(PlayerBaseVo, id, shortId, name, sex, level, fight, sect)
};

/// Another player's profile.
struct OtherPlayerVo {
    Shared<PlayerBaseVo> baseInfo;
    PlayerNotice notice;
    int32_t chapterId = 0;
    OrderedMap<PartType, Shared<EquipVo>> wearEquip;
    OrderedMap<PartType, int32_t> partLevel;
    OrderedMap<FashionType, int32_t> wearFashion;
    OrderedMap<Property, double> propertyMap;
    std::vector<Shared<PetVo>> battlePet;
    int32_t trainLv = 0;
    OrderedMap<int32_t, int32_t> skillInfoMap;
    REFLECT(OtherPlayerVo, baseInfo, notice, chapterId, wearEquip, partLevel, wearFashion,
            propertyMap, battlePet, trainLv, skillInfoMap)
};

/// The player's own character.
struct PlayerVo {
    int64_t id = 0;
    int64_t shortId = 0;
    // Declared as a plain string, as is notice below, where the records of other players use
    // PlayerName and PlayerNotice.
    std::string name;
    Sex sex{};
    int32_t level = 0;
    int64_t exp = 0;
    int32_t fight = 0;
    std::string notice;
    int32_t state = 0;
    bool block = false;
    DateTime createDate;
    REFLECT(PlayerVo, id, shortId, name, sex, level, exp, fight, notice, state, block, createDate)
};

} // namespace TQ::NetProto

// Each of these two lines needs its DESCRIBE in player.cpp.
DESCRIBED_ONCE(TQ::NetProto::PlayerBaseVo);
DESCRIBED_ONCE(TQ::NetProto::OtherPlayerVo);
