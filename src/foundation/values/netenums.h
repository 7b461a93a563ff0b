/*
 * Fixes the numbers by which kinds, states and properties travel between client and server, and
 * packs the two halves of a command into one key. Apart from RCVEnum, the enumerations with names
 * count from 0 in the order of declaration, so an entry put in the middle shifts all that follow
 * it. CostType and RewardType number the kinds of RCVEnum in their own ways, and CodeToEnum leads
 * from one numbering to the other.
 */
#pragma once
#include "engine/reflection/reflect.h"

/// The enumerations of the game server. Their names and numbers are part of the wire format.

namespace TQ::NetProto {

enum class AccountState : int32_t { BLOCK, GM, GUIDER };

enum class DeviceType : int32_t { ios, android, pc };

enum class IncomeRate : int32_t { FULL, HALF, EMPTY };

enum class ActivityState : int32_t { NOT_START, START, REWARD, STOP };

enum class ActivityType : int32_t {
    HAPPY_LOTTERY,
    LIMIT_BUY,
    ACCUMULATION_COST,
    FESTIVAL_ACTIVITY,
    FACEBOOK
};

enum class ChannelType : int32_t { WORLD };

enum class MsgType : int32_t { NORMAL, VOICE, SHOW_MSG, SYS_MSG };

enum class RCVEnum : int32_t {
    CURRENCY,
    EXP,
    ITEM,
    EQUIP,
    PET,
    // Without the explicit number this would become 5, which is GEM in RewardCostValue.
    EMPTY = 6,
    VITALITY,
    // Skips 8, which RewardCostValue does not use either; the entries after it go on from 10 to
    // 13.
    FASHION = 9,
    BARRACK_CARD,
    WELFARE_CARD,
    GOOGLE_ACHIEVEMENT,
    ARMOR
};

/// The same kinds as plain numbers, for texts of tables and templates. Only these know gems.
struct RewardCostValue {
    // These numbers repeat those of RCVEnum by hand, and nothing here compares the two. Change
    // both together.
    static constexpr int32_t CURRENCY = 0, EXP = 1, ITEM = 2, EQUIP = 3, PET = 4, GEM = 5,
                             EMPTY = 6, VITALITY = 7, FASHION = 9, BARRACK_CARD = 10,
                             WELFARE_CARD = 11, GOOGLE_ACHIEVEMENT = 12, ARMOR = 13;
    // A new constant has to be named in this list as well as declared above.
    REFLECT(RewardCostValue, CURRENCY, EXP, ITEM, EQUIP, PET, GEM, EMPTY, VITALITY, FASHION,
            BARRACK_CARD, WELFARE_CARD, GOOGLE_ACHIEVEMENT, ARMOR)
};

// From PLAYER to DOUBLE each single kind has its list five places further on: REWARD is 2 and
// REWARDS is 7.
enum class Key : int32_t {
    CHAPTER_ID,
    PLAYER,
    REWARD,
    INTEGER,
    STRING,
    DOUBLE,
    PLAYERS,
    REWARDS,
    INTEGERS,
    STRINGS,
    DOUBLES
};

// Not the codes of RCVEnum: ITEM is 1 here and 2 there. Convert with CodeToEnum, never with a
// cast.
enum class CostType : int32_t { CURRENCY, ITEM, VITALITY, EQUIP, FASHION, PET, BARRACK_CARD };

// Has no named values, but with its fixed underlying type it can carry any int32_t by a cast.
enum class PlusType : int32_t {};

enum class CurrencyType : int32_t {
    GOLD,
    JADE,
    BIND_JADE,
    INTER_JADE,
    DEVOTE,
    SOUL_IRON,
    TRADE_EXP,
    COMMISSION,
    CRUSADE_MEDAL
};

enum class EmailState : int32_t { NEW, READED, RECEIVER_DREW };

enum class PartType : int32_t { ARMS, CLOTHES, PANTS, SHOES, NECKLACE, RING };

enum class FashionType : int32_t { ARMS, CLOTHES };

enum class FightType : int32_t { DUNGEON, ADVENTURE, CRUSADE };

// Runs without gaps from HP_MAX = 0 to DUNGEON_SWEEP_REDUCE = 34.
enum class Property : int32_t {
    HP_MAX,
    MP_MAX,
    ATTACK,
    BULLET_REDUCE,
    CRASH_REDUCE,
    ALL_REDUCE,
    ATTACK_INTERVAL,
    EVA_RATE,
    BLOCK_RATE,
    ATTACK_SPEED,
    CURE_ADD,
    CURE_RATE,
    CRIT_RATE,
    CRIT_VALUE,
    UNHARM_RATE,
    SHOTGUN_ADD,
    CROSSBOW_ADD,
    TWOGUN_ADD,
    RPG_ADD,
    COMBAT_ADD,
    PEST_ADD,
    ICE_ADD,
    FIRE_ADD,
    IMPACT_ADD,
    TIME_INCOME,
    VITALITY_INCOME,
    UPGRADE_HEAL,
    START_PASSIVE,
    SECT_DONATION_TIMES,
    SECT_TASK_INCOME,
    SECT_EXIT_COST_REDUCE,
    BARRACK_RECRUIT_INCOME,
    BARRACK_DECOMPOSITION_INCOME,
    DUNGEON_SWEEP_INCOME,
    DUNGEON_SWEEP_REDUCE
};

enum class TalentType : int32_t { TWICE_OR_HALVE, REFUSED, INCREASE_COOLING, EXTRA_REWARD };

enum class PetPosition : int32_t { LEFT, RIGHT, PACK };

enum class Quality : int32_t { BLACK, WHITE, GREEN, BLUE, PURPLE, ORANGE, RED, GOLD, YELLOW };

enum class Sex : int32_t { FEMALE, MALE };

enum class RankingType : int32_t {
    PLAYER_LEVEL,
    DUNGEON_EASY,
    DUNGEON_ELITE,
    DUNGEON_EPIC,
    TRAIN_LEVEL,
    PLAYER_FIGHT,
    CRUSADE,
    ADVENTURE
};

enum class AdditionType : int32_t { FATIGUE, VITALITY_TRAVEL };

// EXP is 0 here, so a value-initialized RewardType is EXP, while code 0 in RCVEnum is CURRENCY.
enum class RewardType : int32_t {
    EXP,
    CURRENCY,
    ITEM,
    EMPTY,
    VITALITY,
    EQUIP,
    FASHION,
    PET,
    BARRACK_CARD,
    WELFARE_CARD,
    GOOGLE_ACHIEVEMENT,
    ARMOR
};

enum class SkillType : int32_t { ACTIVE, SPECIAL, PROPERTY };

enum class SkillWearPosition : int32_t { LEFT, RIGHT };

enum class RefreshType : int32_t { CRON, NOT_REFRESH, MANUAL_AND_CRON };

enum class TaskState : int32_t { SHOW, IN_PROGRESS, SELF_COMPLETED, COMPLETED, FINISHED };

enum class TaskType : int32_t { ACHIEVEMENT };

enum class TeamTargetType : int32_t { DUNGEON };

enum class BaseType : int32_t {
    PLAYER_LEVEL,
    PLAYER_CREATE,
    PLAYER_CREATE_FIRST,
    MANUAL,
    SYSTEM_OPEN,
    SYSTEM_OPEN_FIRST,
    SYSTEM_OPEN_FIRST_EX_MERGER,
    SYSTEM_MERGE,
    SYSTEM_MERGE_FIRST,
    SYSTEM_OPEN_CURRENT,
    MERGER_END,
    RELATIVE,
    FOREVER
};

enum class SystemOpenKey : int32_t {};

/// Converts between the kind codes of the server's texts (those of RCVEnum) and the enumerations of
/// its messages. A value without a counterpart throws.
class CodeToEnum {
public:
    // Codes that are rewards but no costs throw too, such as 1 for EXP or 6 for EMPTY.
    static CostType ToCostType(int32_t code);
    static RewardType ToRewardType(int32_t code);
    // The enumeration of the argument picks the table. A plain number fits neither overload, since
    // scoped enumerations do not convert implicitly.
    static RCVEnum ToRCV(CostType type);
    static RCVEnum ToRCV(RewardType type);
};

} // namespace TQ::NetProto

namespace TQ {

/// The key of a server command: the module above the command.
constexpr int32_t Combine(int16_t module, int16_t cmdid)
{
    // The casts to uint16_t keep a negative cmdid from spreading its sign over the module:
    // Combine(1, 2) is 65538 and Combine(1, -1) is 131071.
    return int32_t(uint32_t(uint16_t(module)) << 16 | uint16_t(cmdid));
}

} // namespace TQ

DESCRIBED_ONCE(TQ::NetProto::Sex);
