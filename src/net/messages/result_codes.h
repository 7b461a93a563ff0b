/*
 * Gives names to the negative numbers with which the server reports failure; they have the type of
 * IResult::code, where 0 is success. Each group is a struct of static constexpr members, so no
 * object is needed to read one, and a name such as CONFIG_NOT_FOUND can recur with another number
 * elsewhere. No number occurs twice in the whole set, so a bare code leads back to a single name.
 * Every struct but the last repeats its names in REFLECT, and a constant added to the first list
 * alone is absent from the second.
 */
#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>

/// The named failures of the server's modules. Numbers that are missing here do not exist.

namespace TQ::NetProto {

// Runs from -12001 to -12013 without a gap. PARAM_ERROR is -12013 here but -32002 in
// BoxResultCode, -19011 in ItemResultCode and -11006 in PlayerResult, so the struct name decides
// which number is meant.
struct AccountResult {
    // REFLECT uses the same spelling INVAILD_ACCOUNT_NAME, so a rename has to reach both lists.
    static constexpr int32_t ACCOUNT_ALREADY_EXISTS = -12001, PLAYER_ALREADY_EXISTS = -12002,
                             PLAYER_NAME_ILLEGAL = -12003, LOGIN_KEY_ILLEGAL = -12004,
                             ACCOUNT_NOT_FOUND = -12005, RELOGIN_FAIL = -12006,
                             INVAILD_ACCOUNT_NAME = -12007, INIT_REWARD_ERROR = -12008,
                             ACCOUNT_IS_BLOCK = -12009, UNREGISTABLE = -12010,
                             RANDOM_NAME_NOT_EXISTS = -12011, ROLE_NOT_EXISTS = -12012,
                             PARAM_ERROR = -12013;
    // Keeps the order of the declaration, which makes a forgotten name easy to spot.
    REFLECT(AccountResult, ACCOUNT_ALREADY_EXISTS, PLAYER_ALREADY_EXISTS, PLAYER_NAME_ILLEGAL,
            LOGIN_KEY_ILLEGAL, ACCOUNT_NOT_FOUND, RELOGIN_FAIL, INVAILD_ACCOUNT_NAME,
            INIT_REWARD_ERROR, ACCOUNT_IS_BLOCK, UNREGISTABLE, RANDOM_NAME_NOT_EXISTS,
            ROLE_NOT_EXISTS, PARAM_ERROR)
};

// The numbers are not dense: -42010, -42014, -42016 and -42019 to -42027 have no name. A table
// indexed by distance from -42001 would therefore have holes.
struct ActivityResultCode {
    // NOT_LEVEL_EXCHANGE_GOODS is -42033 and NOT_IN_ACTIVITY is -420033, two different codes.
    // Dividing by 1000 gives -42 for the first and -420 for the second, so the group cannot be
    // worked out that way.
    static constexpr int32_t ARGUMENT_ILLEGAL = -42001, ACTIVITY_NOT_OPEN = -42002,
                             REWARD_HAS_DRAW = -42003, CAN_NOT_DRAW_REWARD = -42004,
                             NOT_REWARD_STATE = -42005, UNSUPPORTED_OPERATION = -42006,
                             VIP_LEVEL_LIMIT = -42007, CONFIG_NOT_FOUND = -42008,
                             REWARD_ITEM_NOT_FOUND = -42009, LEVEL_LIMIT = -42011,
                             HAD_BOUGHT_ITEM = -42012, ACTIVITY_NOT_FOUND = -42013,
                             GOODS_NOT_FOUND = -42015, BUY_TOO_MUCH = -42017,
                             NOT_BUY_STATE = -42018, TIME_BUY_STAGE_ERROR = -42028,
                             TIME_BUY_STAGE_NOT_BUY = -42029, GLOBAL_COUNT_LIMIT = -42030,
                             PLAYER_COUNT_LIMIT = -42031, ACTIVITY_NOT_ENOUGH = -42032,
                             NOT_LEVEL_EXCHANGE_GOODS = -42033, EXCHANGE_SCORE_NOT_ENOUGH = -42034,
                             DAY_ONLINE_TIME_NOT_TIME = -42035, NOT_IN_ACTIVITY = -420033,
                             DAILY_SHARE_DRAW = -420034;
    REFLECT(ActivityResultCode, ARGUMENT_ILLEGAL, ACTIVITY_NOT_OPEN, REWARD_HAS_DRAW,
            CAN_NOT_DRAW_REWARD, NOT_REWARD_STATE, UNSUPPORTED_OPERATION, VIP_LEVEL_LIMIT,
            CONFIG_NOT_FOUND, REWARD_ITEM_NOT_FOUND, LEVEL_LIMIT, HAD_BOUGHT_ITEM,
            ACTIVITY_NOT_FOUND, GOODS_NOT_FOUND, BUY_TOO_MUCH, NOT_BUY_STATE, TIME_BUY_STAGE_ERROR,
            TIME_BUY_STAGE_NOT_BUY, GLOBAL_COUNT_LIMIT, PLAYER_COUNT_LIMIT, ACTIVITY_NOT_ENOUGH,
            NOT_LEVEL_EXCHANGE_GOODS, EXCHANGE_SCORE_NOT_ENOUGH, DAY_ONLINE_TIME_NOT_TIME,
            NOT_IN_ACTIVITY, DAILY_SHARE_DRAW)
};

// EXCEL_ERROR is -43002 here and -30001 in TrainResultCode. A handler for CHALLENGE_TIMES_LIMIT,
// -43004, does not cover CHALLENGE_LEVEL_ERROR, -43003.
struct AdventureResultCode {
    static constexpr int32_t PARAM_EXCEPTION = -43001, EXCEL_ERROR = -43002,
                             CHALLENGE_LEVEL_ERROR = -43003, CHALLENGE_TIMES_LIMIT = -43004;
    REFLECT(AdventureResultCode, PARAM_EXCEPTION, EXCEL_ERROR, CHALLENGE_LEVEL_ERROR,
            CHALLENGE_TIMES_LIMIT)
};

// MAX_LEVEL is -48002 here and -30002 in TrainResultCode, so a message chosen by name alone would
// be ambiguous.
struct ArmorResultCode {
    static constexpr int32_t CONFIG_NOT_FOUND = -48001, MAX_LEVEL = -48002, NOT_HAD_ARMOR = -48003,
                             NOT_ENHANCE = -48004;
    REFLECT(ArmorResultCode, CONFIG_NOT_FOUND, MAX_LEVEL, NOT_HAD_ARMOR, NOT_ENHANCE)
};

// Two names recur elsewhere. EXCEL_NOT_EXIST is also -33001 in SignResultCode, and
// FUNCTION_NOT_OPEN is also -31005 for fashion, -20014 for friends and -30003 for training.
struct BarrackResultCode {
    static constexpr int32_t EXCEL_NOT_EXIST = -34001, CARD_NOT_ENOUGH = -34002,
                             HAD_ACTIVATION = -34003, NOT_PASS_DUNGEON = -34004,
                             FUNCTION_NOT_OPEN = -34005;
    REFLECT(BarrackResultCode, EXCEL_NOT_EXIST, CARD_NOT_ENOUGH, HAD_ACTIVATION, NOT_PASS_DUNGEON,
            FUNCTION_NOT_OPEN)
};

// Both names are shared with other structs; only the -32001 and -32002 behind them belong to this
// group.
struct BoxResultCode {
    static constexpr int32_t CONFIG_NOT_FOUND = -32001, PARAM_ERROR = -32002;
    REFLECT(BoxResultCode, CONFIG_NOT_FOUND, PARAM_ERROR)
};

// MESSAGE_TOO_LONG is -23008 and MESSAGE_EMPTY is -23010, with BLACK between them. Code that
// treats both message errors alike must name them, since a range would take in BLACK too.
struct ChatResultCode {
    static constexpr int32_t PARAM_UNLAWFUL = -23001, INVALID_CHANNEL = -23002,
                             BLOCK_COOLDOWN_TIME = -23003, CONDITION_NOT_ENOUGH = -23004,
                             NOT_EXIST_PLAYER = -23005, SEND_TO_OWNER = -23006,
                             RECORD_FAIL = -23007, MESSAGE_TOO_LONG = -23008, BLACK = -23009,
                             MESSAGE_EMPTY = -23010, BAN_CHAT = -23011;
    REFLECT(ChatResultCode, PARAM_UNLAWFUL, INVALID_CHANNEL, BLOCK_COOLDOWN_TIME,
            CONDITION_NOT_ENOUGH, NOT_EXIST_PLAYER, SEND_TO_OWNER, RECORD_FAIL, MESSAGE_TOO_LONG,
            BLACK, MESSAGE_EMPTY, BAN_CHAT)
};

// Uses three digits, as do CurrencyResultCode, RewardResults and VerifyResultCode. Dividing by 100
// gives -3 for this whole group, while -14001 from TaskResult has to be divided by 1000 to give
// -14.
struct CostResult {
    // Shortages are spread out: amount -301, currency -304, item -307 and corps devote -310. One
    // test for all of them has to list the four names.
    static constexpr int32_t AMOUNT_NOT_ENOUGH = -301, MANAGE_NOT_EXIT = -302,
                             COST_ITEM_NOT_FOUND = -303, CURRENCY_NOT_ENOUGH = -304,
                             COST_INVALID_AMOUNT = -305, NOT_SUPPORT = -306, ITEM_NOT_ENOUGH = -307,
                             PET_FORMAT_INVALID = -308, COST_IS_NULL = -309,
                             CORPS_DEVOTE_NOT_ENOUGH = -310, EXP_COST_NOT_MINUS = -311,
                             TREASURE_MAP_COST_CONTENT_NULL = -312;
    REFLECT(CostResult, AMOUNT_NOT_ENOUGH, MANAGE_NOT_EXIT, COST_ITEM_NOT_FOUND,
            CURRENCY_NOT_ENOUGH, COST_INVALID_AMOUNT, NOT_SUPPORT, ITEM_NOT_ENOUGH,
            PET_FORMAT_INVALID, COST_IS_NULL, CORPS_DEVOTE_NOT_ENOUGH, EXP_COST_NOT_MINUS,
            TREASURE_MAP_COST_CONTENT_NULL)
};

// The last name is PARAMS_ERROR, with an S, so a search for PARAM_ERROR does not find -44008.
struct CrusadeResultCode {
    static constexpr int32_t MAX_BUY_TIMES = -44001, NOT_CHALLENGE_TIMES = -44002,
                             ALL_BOSS_KILL = -44003, CHALLENGE_REWARD_NOT_FOUND = -44004,
                             NOT_IN_FIGHT = -44005, TOO_LONG_TIME = -44006, HARM_EXCEPTION = -44007,
                             PARAMS_ERROR = -44008;
    REFLECT(CrusadeResultCode, MAX_BUY_TIMES, NOT_CHALLENGE_TIMES, ALL_BOSS_KILL,
            CHALLENGE_REWARD_NOT_FOUND, NOT_IN_FIGHT, TOO_LONG_TIME, HARM_EXCEPTION, PARAMS_ERROR)
};

// The group nearest to zero, from -101 to -111. Zero itself has to stay free, because
// IResult::isSucc accepts exactly that value.
struct CurrencyResultCode {
    // The range from -104 to -111 is not made of shortages alone: EXCHANGE_CONFIG_NOT_FOUND sits
    // inside it at -107. A check for any missing currency must leave that one out.
    static constexpr int32_t JADE_REWARD_NOT_ALLOW = -101, COST_INVALID_TYPE = -102,
                             COST_INVALID_VALUE = -103, JADE_NOT_ENOUGH = -104,
                             GOLD_NOT_ENOUGH = -105, DEVOTE_NOT_ENOUGH = -106,
                             EXCHANGE_CONFIG_NOT_FOUND = -107, SOUL_IRON_NOT_ENOUGH = -108,
                             TRADE_EXP_NOT_ENOUGH = -109, COMMISSION_NOT_ENOUGH = -110,
                             CRUSADE_NOT_ENOUGH = -111;
    REFLECT(CurrencyResultCode, JADE_REWARD_NOT_ALLOW, COST_INVALID_TYPE, COST_INVALID_VALUE,
            JADE_NOT_ENOUGH, GOLD_NOT_ENOUGH, DEVOTE_NOT_ENOUGH, EXCHANGE_CONFIG_NOT_FOUND,
            SOUL_IRON_NOT_ENOUGH, TRADE_EXP_NOT_ENOUGH, COMMISSION_NOT_ENOUGH, CRUSADE_NOT_ENOUGH)
};

// NOT_PASS_CHAPTER is -22003 here and -25008 in StoreResultCode. NOT_PASS_PRE_CONDITION, -22001,
// is a code of its own, so testing one does not cover the other.
struct DungeonResultCode {
    static constexpr int32_t NOT_PASS_PRE_CONDITION = -22001, PASS_INVALID = -22002,
                             NOT_PASS_CHAPTER = -22003, TARGET_NOT_SAME = -22004,
                             MEMBER_NOT_ENOUGH_COST = -22005, NOT_TEAM = -22006,
                             SWEEP_TIMES_LIMIT = -22007;
    REFLECT(DungeonResultCode, NOT_PASS_PRE_CONDITION, PASS_INVALID, NOT_PASS_CHAPTER,
            TARGET_NOT_SAME, MEMBER_NOT_ENOUGH_COST, NOT_TEAM, SWEEP_TIMES_LIMIT)
};

// There is no -24004, so the fourth name is -24005. A number cannot be derived from a name's
// position in the list.
struct EmailResultCode {
    static constexpr int32_t PARAM_UNLAWFUL = -24001, EMAIL_NOT_EXIST = -24002,
                             NOT_REWARD_TO_DRAW = -24003, NOT_EXIST_EMAIL_TEMPLATE = -24005;
    REFLECT(EmailResultCode, PARAM_UNLAWFUL, EMAIL_NOT_EXIST, NOT_REWARD_TO_DRAW,
            NOT_EXIST_EMAIL_TEMPLATE)
};

// Fills -21001 to -21017 without a gap.
struct EquipResultCode {
    // Four codes concern levels: ENHANCE_LEVEL_LIMIT -21009, ENHANCE_MAX_LEVEL -21010,
    // EQUIP_LEVEL_LIMIT -21013 and GEM_MAX_LEVEL -21015. They are not neighbours, so handle them
    // by name and not as a range.
    static constexpr int32_t CONFIG_NOT_EXIST = -21001, EQUIP_NOT_EXIST = -21002,
                             EQUIP_AMOUNT_NOT_ENOUGH = -21003, EQUIP_NOT_COST = -21004,
                             EQUIP_NOT_WEAR = -21005, NOT_ALLOW_MOSAIC = -21006,
                             HAD_MOSAIC_SAME_GEM = -21007, NOT_HOLE = -21008,
                             ENHANCE_LEVEL_LIMIT = -21009, ENHANCE_MAX_LEVEL = -21010,
                             NOT_CONTAINS_GEM = -21011, MAX_QUALITY = -21012,
                             EQUIP_LEVEL_LIMIT = -21013, DEATH_CYCLE = -21014,
                             GEM_MAX_LEVEL = -21015, COST_CONTENT_EXP = -21016,
                             NOT_CAN_DECOMPOSITION = -21017;
    REFLECT(EquipResultCode, CONFIG_NOT_EXIST, EQUIP_NOT_EXIST, EQUIP_AMOUNT_NOT_ENOUGH,
            EQUIP_NOT_COST, EQUIP_NOT_WEAR, NOT_ALLOW_MOSAIC, HAD_MOSAIC_SAME_GEM, NOT_HOLE,
            ENHANCE_LEVEL_LIMIT, ENHANCE_MAX_LEVEL, NOT_CONTAINS_GEM, MAX_QUALITY,
            EQUIP_LEVEL_LIMIT, DEATH_CYCLE, GEM_MAX_LEVEL, COST_CONTENT_EXP, NOT_CAN_DECOMPOSITION)
};

// FASHION_CONFIG_EXIST reads like a normal state, but at -31001 it is negative like the others,
// and IResult::isError returns true for it.
struct FashionResultCode {
    static constexpr int32_t FASHION_CONFIG_EXIST = -31001, NOT_HAD_FASHION = -31002,
                             HAD_WEAR = -31003, FASHION_NOT_ENOUGH = -31004,
                             FUNCTION_NOT_OPEN = -31005;
    REFLECT(FashionResultCode, FASHION_CONFIG_EXIST, NOT_HAD_FASHION, HAD_WEAR, FASHION_NOT_ENOUGH,
            FUNCTION_NOT_OPEN)
};

// MODULE_RESULT_CHECK_FAIL, -13006, and REWARDS_CHECK_FAIL, -13007, keep two kinds of failed check
// apart. A caller that reacts to both has to test both.
struct FightResultCode {
    static constexpr int32_t NOT_IN_FIGHTING = -13001, REVIVE_LIMIT = -13002,
                             REVIVE_COST_ERROR = -13003, NOT_MEMBER = -13004,
                             FIGHT_ID_ERROR = -13005, MODULE_RESULT_CHECK_FAIL = -13006,
                             REWARDS_CHECK_FAIL = -13007, MONSTER_SOURCE_FAIL = -13008;
    REFLECT(FightResultCode, NOT_IN_FIGHTING, REVIVE_LIMIT, REVIVE_COST_ERROR, NOT_MEMBER,
            FIGHT_ID_ERROR, MODULE_RESULT_CHECK_FAIL, REWARDS_CHECK_FAIL, MONSTER_SOURCE_FAIL)
};

// HAD_DRAW is -41002 here, -33002 in SignResultCode and -38002 in WelfareCardResultCode. A shared
// reaction to it needs all three numbers.
struct FirstChargeResultCode {
    static constexpr int32_t ARGS_ERROR = -41001, HAD_DRAW = -41002, TIME_NOT_UP = -41003,
                             NOT_FIRST_CHARGE = -41004;
    REFLECT(FirstChargeResultCode, ARGS_ERROR, HAD_DRAW, TIME_NOT_UP, NOT_FIRST_CHARGE)
};

// FRIEND_MAX_AMOUNT, -20002, and OTHER_FRIEND_MAX_AMOUNT, -20003, are separate, so a caller can
// tell whose list is meant. The group runs to -20014 without a gap.
struct FriendResultCode {
    static constexpr int32_t NOT_FIND_PLAYER = -20001, FRIEND_MAX_AMOUNT = -20002,
                             OTHER_FRIEND_MAX_AMOUNT = -20003, OTHER_IS_FRIEND = -20004,
                             APPLICANT_NOT_EXIST = -20005, BLACK_LIMIT = -20006,
                             PRESENT_LIMIT = -20007, DRAW_TIMES_LIMIT = -20008,
                             QUERY_LIMIT = -20009, REFRESH_LIMIT = -20010,
                             NOT_VITALITY_DRAW = -20011, PARAMETER_EXCEPTION = -20012,
                             CREATE_FRIEND_EXCEPTION = -20013, FUNCTION_NOT_OPEN = -20014;
    REFLECT(FriendResultCode, NOT_FIND_PLAYER, FRIEND_MAX_AMOUNT, OTHER_FRIEND_MAX_AMOUNT,
            OTHER_IS_FRIEND, APPLICANT_NOT_EXIST, BLACK_LIMIT, PRESENT_LIMIT, DRAW_TIMES_LIMIT,
            QUERY_LIMIT, REFRESH_LIMIT, NOT_VITALITY_DRAW, PARAMETER_EXCEPTION,
            CREATE_FRIEND_EXCEPTION, FUNCTION_NOT_OPEN)
};

// CODE_IS_INVALID, -40003, is distinct from GIFT_CODE_NOT_EXIST, -40001. Code that shows one text
// for both must compare with each.
struct GiftResultCode {
    static constexpr int32_t GIFT_CODE_NOT_EXIST = -40001, HAD_DRAW_CODE = -40002,
                             CODE_IS_INVALID = -40003;
    REFLECT(GiftResultCode, GIFT_CODE_NOT_EXIST, HAD_DRAW_CODE, CODE_IS_INVALID)
};

// At -999001 this is the lowest number of the whole set. It needs the int32_t: a signed 16-bit
// field ends at -32768, which even -33001 from SignResultCode exceeds.
struct GmResultCode {
    static constexpr int32_t PARAM_ILLEGAL = -999001;
    REFLECT(GmResultCode, PARAM_ILLEGAL)
};

// A struct for a single constant keeps this CONFIG_NOT_FOUND, -46001, apart from those of the
// activity, armor, box, task and vitality groups.
struct GoogleAchievementResultCode {
    static constexpr int32_t CONFIG_NOT_FOUND = -46001;
    REFLECT(GoogleAchievementResultCode, CONFIG_NOT_FOUND)
};

// Begins at -19002 and leaves out -19008, so eleven names are spread over the twelve numbers down
// to -19013.
struct ItemResultCode {
    // ITEM_NOT_ENOUGH is -19004 here, while CostResult has the same name at -307. A check for too
    // few items has to consider which of the two a reply can carry.
    static constexpr int32_t ARGUMENT_ILLEGAL = -19002, NOT_EXIST_ITEM = -19003,
                             ITEM_NOT_ENOUGH = -19004, ITEM_NOT_USE = -19005,
                             ITEM_NOT_IN_BACKPACK = -19006, ITEM_USE_TYPE_ILLEGAL = -19007,
                             ITEM_USE_LEVEL_LIMIT = -19009, ITEM_USE_LIMIT = -19010,
                             PARAM_ERROR = -19011, REWARD_ITEM_NOT_EXIST = -19012,
                             NOT_SELECT_REWARD = -19013;
    REFLECT(ItemResultCode, ARGUMENT_ILLEGAL, NOT_EXIST_ITEM, ITEM_NOT_ENOUGH, ITEM_NOT_USE,
            ITEM_NOT_IN_BACKPACK, ITEM_USE_TYPE_ILLEGAL, ITEM_USE_LEVEL_LIMIT, ITEM_USE_LIMIT,
            PARAM_ERROR, REWARD_ITEM_NOT_EXIST, NOT_SELECT_REWARD)
};

// Three groups have similar names for goods: GOODS_NOT_EXIST -47001 here, NOT_EXIST_GOODS -25002
// in StoreResultCode and GOODS_NOT_FOUND -42015 in ActivityResultCode. They do not stand in for
// one another.
struct OrderResultCode {
    static constexpr int32_t GOODS_NOT_EXIST = -47001;
    REFLECT(OrderResultCode, GOODS_NOT_EXIST)
};

// Testing for PACK_FULL does not catch SPACE_NOT_ENOUGH, which is -204 in RewardResults and -14012
// in TaskResult.
struct PackResultCode {
    static constexpr int32_t PACK_FULL = -17001;
    REFLECT(PackResultCode, PACK_FULL)
};

// Leaves out -28011: NOT_MATE is -28010 and IN_ADVENTURE follows at -28012.
struct PartnerResultCode {
    // CONFIG_EXCEPTION, ILLEGAL_CALLS and TIMES_NOT_ENOUGH also exist in SectResultCode, as
    // -27003, -27004 and -27005. Only the first digits of the number tell the two groups apart.
    static constexpr int32_t CONFIG_EXCEPTION = -28001, ILLEGAL_CALLS = -28002, CHAT_LIMIT = -28003,
                             GIFTS_LIMIT = -28004, TIMES_NOT_ENOUGH = -28005, NOT_CATCH = -28006,
                             NOT_BE_MATE = -28007, MATE_NUM_LIMIT = -28008,
                             NOT_EXIST_PARTNER = -28009, NOT_MATE = -28010, IN_ADVENTURE = -28012,
                             ADVENTURE_NOT_FINISH = -28013, PARTNER_NOT_ADVENTURE = -28014;
    REFLECT(PartnerResultCode, CONFIG_EXCEPTION, ILLEGAL_CALLS, CHAT_LIMIT, GIFTS_LIMIT,
            TIMES_NOT_ENOUGH, NOT_CATCH, NOT_BE_MATE, MATE_NUM_LIMIT, NOT_EXIST_PARTNER, NOT_MATE,
            IN_ADVENTURE, ADVENTURE_NOT_FINISH, PARTNER_NOT_ADVENTURE)
};

// Some names lack the PET prefix and recur elsewhere: LEVEL_NOT_ENOUGH is -36005 here and -38001
// in WelfareCardResultCode, and CONFIG_EXCEPTION is -36006 here.
struct PetResultCode {
    static constexpr int32_t PET_CAN_NOT_INBATTLE = -36001, PET_NUM_FULL = -36002,
                             PET_LEVEL_MAX = -36003, PET_QUALITY_MAX = -36004,
                             LEVEL_NOT_ENOUGH = -36005, CONFIG_EXCEPTION = -36006,
                             NOT_NEED_RESET = -36007;
    REFLECT(PetResultCode, PET_CAN_NOT_INBATTLE, PET_NUM_FULL, PET_LEVEL_MAX, PET_QUALITY_MAX,
            LEVEL_NOT_ENOUGH, CONFIG_EXCEPTION, NOT_NEED_RESET)
};

// The name has no Code at its end, and neither have AccountResult, CostResult, RewardResults and
// TaskResult. A search for ResultCode therefore passes over these five.
struct PlayerResult {
    static constexpr int32_t ARGUMENT_ILLEGAL = -11001, INVAILD_NAME = -11002,
                             DUPLICATE_NAME = -11003, NOTICE_TOO_LONG = -11004,
                             GENERATE_SHORT_ID_FAIL = -11005, PARAM_ERROR = -11006,
                             NOT_FIND = -11007;
    REFLECT(PlayerResult, ARGUMENT_ILLEGAL, INVAILD_NAME, DUPLICATE_NAME, NOTICE_TOO_LONG,
            GENERATE_SHORT_ID_FAIL, PARAM_ERROR, NOT_FIND)
};

// ILLEGAL_ARGUMENT has the reverse word order of the ARGUMENT_ILLEGAL in the activity, item and
// player groups, so look for both forms when searching.
struct RankingResultCode {
    static constexpr int32_t ILLEGAL_ARGUMENT = -35001;
    REFLECT(RankingResultCode, ILLEGAL_ARGUMENT)
};

// One letter separates this list of failures from RewardResult in reward.h, which is a received
// reward and has a code field of its own.
struct RewardResults {
    // SPACE_NOT_ENOUGH, -204, and PET_SPACE_NOT_ENOUGH, -210, are separate codes, so a check for
    // lack of room has to name both.
    static constexpr int32_t CONFIG_NOT_EXIST = -201, HANDLE_NOT_EXIST = -202,
                             RANDOM_PROCESSOR_NOT_EXIST = -203, SPACE_NOT_ENOUGH = -204,
                             INVALID_REWARD = -205, REWARD_NOT_EXIST = -206,
                             TWO_REWARD_TYPE_SAME = -207, REWARD_CONFIG_FAULT = -208,
                             REWARD_AMOUNT_INVALID = -209, PET_SPACE_NOT_ENOUGH = -210,
                             CONFIG_NOT_FLOOR = -211, PET_CONTENT_NOT_RIGHT = -212,
                             REWARDS_IS_EMPTY = -213;
    REFLECT(RewardResults, CONFIG_NOT_EXIST, HANDLE_NOT_EXIST, RANDOM_PROCESSOR_NOT_EXIST,
            SPACE_NOT_ENOUGH, INVALID_REWARD, REWARD_NOT_EXIST, TWO_REWARD_TYPE_SAME,
            REWARD_CONFIG_FAULT, REWARD_AMOUNT_INVALID, PET_SPACE_NOT_ENOUGH, CONFIG_NOT_FLOOR,
            PET_CONTENT_NOT_RIGHT, REWARDS_IS_EMPTY)
};

// EXIST_EXERCISE, -27010, and NOT_EXIST_EXERCISE, -27011, are opposites, yet both are failures.
// EXIST_CAMP, -27002, is likewise an error and not a confirmation.
struct SectResultCode {
    static constexpr int32_t NO_UNLOCK_CAMP = -27001, EXIST_CAMP = -27002,
                             CONFIG_EXCEPTION = -27003, ILLEGAL_CALLS = -27004,
                             TIMES_NOT_ENOUGH = -27005, MAX_JOB = -27006, DRAW_WAGED = -27007,
                             NOT_EXIST_TASK = -27008, NOT_FINISH = -27009, EXIST_EXERCISE = -27010,
                             NOT_EXIST_EXERCISE = -27011, JOB_NOT_CONFORM = -27012;
    REFLECT(SectResultCode, NO_UNLOCK_CAMP, EXIST_CAMP, CONFIG_EXCEPTION, ILLEGAL_CALLS,
            TIMES_NOT_ENOUGH, MAX_JOB, DRAW_WAGED, NOT_EXIST_TASK, NOT_FINISH, EXIST_EXERCISE,
            NOT_EXIST_EXERCISE, JOB_NOT_CONFORM)
};

// REWARD_IN_FUTURE, -33004, and HAD_DRAW, -33002, are different answers, so a refused reward need
// not be one already taken.
struct SignResultCode {
    static constexpr int32_t EXCEL_NOT_EXIST = -33001, HAD_DRAW = -33002, CONDITION_LIMIT = -33003,
                             REWARD_IN_FUTURE = -33004;
    REFLECT(SignResultCode, EXCEL_NOT_EXIST, HAD_DRAW, CONDITION_LIMIT, REWARD_IN_FUTURE)
};

// SKILL_NOT_LEARN is -29002 and NOT_LEARN is -29008. They are two codes in spite of their
// likeness, and a test for one misses the other.
struct SkillResultCode {
    static constexpr int32_t CONFIG_EXCEPTION = -29001, SKILL_NOT_LEARN = -29002,
                             SKILL_MAX_LEVEL = -29003, PLAYER_LEVEL_NOT_ENOUGH = -29004,
                             SKILL_NOT_ACTIVE = -29005, SKILL_EXIST = -29006,
                             CAMP_NOT_CONSISTENT = -29007, NOT_LEARN = -29008, NOT_WEAR = -29009;
    REFLECT(SkillResultCode, CONFIG_EXCEPTION, SKILL_NOT_LEARN, SKILL_MAX_LEVEL,
            PLAYER_LEVEL_NOT_ENOUGH, SKILL_NOT_ACTIVE, SKILL_EXIST, CAMP_NOT_CONSISTENT, NOT_LEARN,
            NOT_WEAR)
};

// Three names deal with refreshing: NOT_REFRESH -25001, NOT_REFRESH_GOODS -25006 and LIMIT_REFRESH
// -25009. Other failures lie between them, so a range check would catch too much.
struct StoreResultCode {
    static constexpr int32_t NOT_REFRESH = -25001, NOT_EXIST_GOODS = -25002, BUY_LIMIT = -25003,
                             STORE_NOT_EXIST = -25004, GOODS_OPEN_LEVEL = -25005,
                             NOT_REFRESH_GOODS = -25006, NOT_IN_SECT = -25007,
                             NOT_PASS_CHAPTER = -25008, LIMIT_REFRESH = -25009;
    REFLECT(StoreResultCode, NOT_REFRESH, NOT_EXIST_GOODS, BUY_LIMIT, STORE_NOT_EXIST,
            GOODS_OPEN_LEVEL, NOT_REFRESH_GOODS, NOT_IN_SECT, NOT_PASS_CHAPTER, LIMIT_REFRESH)
};

// Shares the start of its name with StoreResultCode but not its numbers: -45001 to -45003 here,
// -25001 to -25009 there.
struct StoreScoreResultCode {
    static constexpr int32_t NOT_OPEN = -45001, EXCEL_NOT = -45002, HAD_COMMIT = -45003;
    REFLECT(StoreScoreResultCode, NOT_OPEN, EXCEL_NOT, HAD_COMMIT)
};

// The longest unbroken run of the set, from -14001 to -14021.
struct TaskResult {
    // TASK_HAS_BEEN_FINISHED is -14002 and TASK_FINISHED is -14009, two distinct codes.
    // TASK_IS_NOT_COMPLETED, -14006, and TASK_IS_COMPLETED, -14013, are both errors, so neither
    // may be read as good news.
    static constexpr int32_t INVALID_TASK_ID = -14001, TASK_HAS_BEEN_FINISHED = -14002,
                             TASK_HAS_BEEN_ACCEPTED = -14003, ACCEPT_MISMATCH = -14004,
                             TASK_IS_NOT_ACCEPTED = -14005, TASK_IS_NOT_COMPLETED = -14006,
                             INVALID_TASK_TYPE = -14007, TASK_NOT_CANCEL = -14008,
                             TASK_FINISHED = -14009, GIVE_REWARD_FAIL = -14010,
                             INIT_TASK_ERROR = -14011, SPACE_NOT_ENOUGH = -14012,
                             TASK_IS_COMPLETED = -14013, CURRENCY_LACK = -14014,
                             CAN_NOT_HAND_IN_WITH_STATE = -14015, NOT_SUPPORT_HAND_IN = -14016,
                             CONFIG_NOT_FOUND = -14017, HAND_IN_ITEM_ERROR = -14018,
                             INVALID_TASK = -14019, TASK_IS_AUTO_RECEIVE = -14020,
                             IN_CONFIRM = -14021;
    REFLECT(TaskResult, INVALID_TASK_ID, TASK_HAS_BEEN_FINISHED, TASK_HAS_BEEN_ACCEPTED,
            ACCEPT_MISMATCH, TASK_IS_NOT_ACCEPTED, TASK_IS_NOT_COMPLETED, INVALID_TASK_TYPE,
            TASK_NOT_CANCEL, TASK_FINISHED, GIVE_REWARD_FAIL, INIT_TASK_ERROR, SPACE_NOT_ENOUGH,
            TASK_IS_COMPLETED, CURRENCY_LACK, CAN_NOT_HAND_IN_WITH_STATE, NOT_SUPPORT_HAND_IN,
            CONFIG_NOT_FOUND, HAND_IN_ITEM_ERROR, INVALID_TASK, TASK_IS_AUTO_RECEIVE, IN_CONFIRM)
};

// Nine codes run from -26001 to -26009, and the other three from -260010 to -260012. A check
// limited to five digits does not see those three.
struct TeamResultCode {
    // TEAM_TARGET_NULL, -260010, and TARGET_IS_NULL, -260011, are separate codes with nearly the
    // same name; take care which one a test uses.
    static constexpr int32_t PLAYER_IN_FIGHT = -26001, PLAYER_IN_TEAM = -26002,
                             NOT_BE_INVITED = -26003, INVITED_IS_EXPIRED = -26004,
                             NOT_IN_TEAM = -26005, CAPTAIN_CAN_NOT_UGRE = -26006,
                             CAPTAIN_CAN_NOT_QUIT = -26007, TEAM_MEMBER_CAN_NOT_OP = -26008,
                             TEAM_TARGET_PARAM_ERROR = -26009, TEAM_TARGET_NULL = -260010,
                             TARGET_IS_NULL = -260011, TARGET_IS_OFFLINE = -260012;
    REFLECT(TeamResultCode, PLAYER_IN_FIGHT, PLAYER_IN_TEAM, NOT_BE_INVITED, INVITED_IS_EXPIRED,
            NOT_IN_TEAM, CAPTAIN_CAN_NOT_UGRE, CAPTAIN_CAN_NOT_QUIT, TEAM_MEMBER_CAN_NOT_OP,
            TEAM_TARGET_PARAM_ERROR, TEAM_TARGET_NULL, TARGET_IS_NULL, TARGET_IS_OFFLINE)
};

// All three names also occur in other groups, so here the struct name alone tells -30001 to -30003
// apart from the rest.
struct TrainResultCode {
    static constexpr int32_t EXCEL_ERROR = -30001, MAX_LEVEL = -30002, FUNCTION_NOT_OPEN = -30003;
    REFLECT(TrainResultCode, EXCEL_ERROR, MAX_LEVEL, FUNCTION_NOT_OPEN)
};

// VITALITY_POOL_NOT_ENOUGH, -37002, is not VITALITY_NOT_ENOUGH, which is -16001 in
// VitalityResultCode.
struct TravelResultCode {
    static constexpr int32_t TRAVEL_IN_CD = -37001, VITALITY_POOL_NOT_ENOUGH = -37002;
    REFLECT(TravelResultCode, TRAVEL_IN_CD, VITALITY_POOL_NOT_ENOUGH)
};

// FUNCTION_LOCKED is -401, apart from the FUNCTION_NOT_OPEN codes that several modules define for
// themselves.
struct VerifyResultCode {
    static constexpr int32_t FUNCTION_LOCKED = -401;
    REFLECT(VerifyResultCode, FUNCTION_LOCKED)
};

// VITALITY_NOT_ENOUGH, -16001, and VITALITY_IS_FULL, -16002, mark opposite ends, and both count as
// failures.
struct VitalityResultCode {
    static constexpr int32_t VITALITY_NOT_ENOUGH = -16001, VITALITY_IS_FULL = -16002,
                             CONFIG_NOT_FOUND = -16003, BUY_COUNT_LIMIT = -16004;
    REFLECT(VitalityResultCode, VITALITY_NOT_ENOUGH, VITALITY_IS_FULL, CONFIG_NOT_FOUND,
            BUY_COUNT_LIMIT)
};

// NOT_BUY_WELFARE_CARD, -38003, and HAD_WELFARE_CARD, -38004, are opposite conditions, each an
// error of its own.
struct WelfareCardResultCode {
    static constexpr int32_t LEVEL_NOT_ENOUGH = -38001, HAD_DRAW = -38002,
                             NOT_BUY_WELFARE_CARD = -38003, HAD_WELFARE_CARD = -38004,
                             NOT_WELFARE_CARD_REWARD = -38005;
    REFLECT(WelfareCardResultCode, LEVEL_NOT_ENOUGH, HAD_DRAW, NOT_BUY_WELFARE_CARD,
            HAD_WELFARE_CARD, NOT_WELFARE_CARD_REWARD)
};

// Has no constants and no REFLECT list, so it adds no number to the set.
struct CountResultCode {};

} // namespace TQ::NetProto
