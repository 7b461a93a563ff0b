#pragma once
#include <cstdint>

/// The named failures of the server's modules. Numbers that are missing here do not exist.

namespace TQ::NetProto {

struct AccountResult {
    enum : int32_t {
        ACCOUNT_ALREADY_EXISTS = -12001,
        PLAYER_ALREADY_EXISTS = -12002,
        PLAYER_NAME_ILLEGAL = -12003,
        LOGIN_KEY_ILLEGAL = -12004,
        ACCOUNT_NOT_FOUND = -12005,
        RELOGIN_FAIL = -12006,
        INVAILD_ACCOUNT_NAME = -12007,
        INIT_REWARD_ERROR = -12008,
        ACCOUNT_IS_BLOCK = -12009,
        UNREGISTABLE = -12010,
        RANDOM_NAME_NOT_EXISTS = -12011,
        ROLE_NOT_EXISTS = -12012,
        PARAM_ERROR = -12013,
    };
};

struct ActivityResultCode {
    enum : int32_t {
        ARGUMENT_ILLEGAL = -42001,
        ACTIVITY_NOT_OPEN = -42002,
        REWARD_HAS_DRAW = -42003,
        CAN_NOT_DRAW_REWARD = -42004,
        NOT_REWARD_STATE = -42005,
        UNSUPPORTED_OPERATION = -42006,
        VIP_LEVEL_LIMIT = -42007,
        CONFIG_NOT_FOUND = -42008,
        REWARD_ITEM_NOT_FOUND = -42009,
        LEVEL_LIMIT = -42011,
        HAD_BOUGHT_ITEM = -42012,
        ACTIVITY_NOT_FOUND = -42013,
        GOODS_NOT_FOUND = -42015,
        BUY_TOO_MUCH = -42017,
        NOT_BUY_STATE = -42018,
        TIME_BUY_STAGE_ERROR = -42028,
        TIME_BUY_STAGE_NOT_BUY = -42029,
        GLOBAL_COUNT_LIMIT = -42030,
        PLAYER_COUNT_LIMIT = -42031,
        ACTIVITY_NOT_ENOUGH = -42032,
        NOT_LEVEL_EXCHANGE_GOODS = -42033,
        EXCHANGE_SCORE_NOT_ENOUGH = -42034,
        DAY_ONLINE_TIME_NOT_TIME = -42035,
        NOT_IN_ACTIVITY = -420033,
        DAILY_SHARE_DRAW = -420034,
    };
};

struct AdventureResultCode {
    enum : int32_t {
        PARAM_EXCEPTION = -43001,
        EXCEL_ERROR = -43002,
        CHALLENGE_LEVEL_ERROR = -43003,
        CHALLENGE_TIMES_LIMIT = -43004,
    };
};

struct ArmorResultCode {
    enum : int32_t {
        CONFIG_NOT_FOUND = -48001,
        MAX_LEVEL = -48002,
        NOT_HAD_ARMOR = -48003,
        NOT_ENHANCE = -48004,
    };
};

struct BarrackResultCode {
    enum : int32_t {
        EXCEL_NOT_EXIST = -34001,
        CARD_NOT_ENOUGH = -34002,
        HAD_ACTIVATION = -34003,
        NOT_PASS_DUNGEON = -34004,
        FUNCTION_NOT_OPEN = -34005,
    };
};

struct BoxResultCode {
    enum : int32_t {
        CONFIG_NOT_FOUND = -32001,
        PARAM_ERROR = -32002,
    };
};

struct ChatResultCode {
    enum : int32_t {
        PARAM_UNLAWFUL = -23001,
        INVALID_CHANNEL = -23002,
        BLOCK_COOLDOWN_TIME = -23003,
        CONDITION_NOT_ENOUGH = -23004,
        NOT_EXIST_PLAYER = -23005,
        SEND_TO_OWNER = -23006,
        RECORD_FAIL = -23007,
        MESSAGE_TOO_LONG = -23008,
        BLACK = -23009,
        MESSAGE_EMPTY = -23010,
        BAN_CHAT = -23011,
    };
};

struct CostResult {
    enum : int32_t {
        AMOUNT_NOT_ENOUGH = -301,
        MANAGE_NOT_EXIT = -302,
        COST_ITEM_NOT_FOUND = -303,
        CURRENCY_NOT_ENOUGH = -304,
        COST_INVALID_AMOUNT = -305,
        NOT_SUPPORT = -306,
        ITEM_NOT_ENOUGH = -307,
        PET_FORMAT_INVALID = -308,
        COST_IS_NULL = -309,
        CORPS_DEVOTE_NOT_ENOUGH = -310,
        EXP_COST_NOT_MINUS = -311,
        TREASURE_MAP_COST_CONTENT_NULL = -312,
    };
};

struct CrusadeResultCode {
    enum : int32_t {
        MAX_BUY_TIMES = -44001,
        NOT_CHALLENGE_TIMES = -44002,
        ALL_BOSS_KILL = -44003,
        CHALLENGE_REWARD_NOT_FOUND = -44004,
        NOT_IN_FIGHT = -44005,
        TOO_LONG_TIME = -44006,
        HARM_EXCEPTION = -44007,
        PARAMS_ERROR = -44008,
    };
};

struct CurrencyResultCode {
    enum : int32_t {
        JADE_REWARD_NOT_ALLOW = -101,
        COST_INVALID_TYPE = -102,
        COST_INVALID_VALUE = -103,
        JADE_NOT_ENOUGH = -104,
        GOLD_NOT_ENOUGH = -105,
        DEVOTE_NOT_ENOUGH = -106,
        EXCHANGE_CONFIG_NOT_FOUND = -107,
        SOUL_IRON_NOT_ENOUGH = -108,
        TRADE_EXP_NOT_ENOUGH = -109,
        COMMISSION_NOT_ENOUGH = -110,
        CRUSADE_NOT_ENOUGH = -111,
    };
};

struct DungeonResultCode {
    enum : int32_t {
        NOT_PASS_PRE_CONDITION = -22001,
        PASS_INVALID = -22002,
        NOT_PASS_CHAPTER = -22003,
        TARGET_NOT_SAME = -22004,
        MEMBER_NOT_ENOUGH_COST = -22005,
        NOT_TEAM = -22006,
        SWEEP_TIMES_LIMIT = -22007,
    };
};

struct EmailResultCode {
    enum : int32_t {
        PARAM_UNLAWFUL = -24001,
        EMAIL_NOT_EXIST = -24002,
        NOT_REWARD_TO_DRAW = -24003,
        NOT_EXIST_EMAIL_TEMPLATE = -24005,
    };
};

struct EquipResultCode {
    enum : int32_t {
        CONFIG_NOT_EXIST = -21001,
        EQUIP_NOT_EXIST = -21002,
        EQUIP_AMOUNT_NOT_ENOUGH = -21003,
        EQUIP_NOT_COST = -21004,
        EQUIP_NOT_WEAR = -21005,
        NOT_ALLOW_MOSAIC = -21006,
        HAD_MOSAIC_SAME_GEM = -21007,
        NOT_HOLE = -21008,
        ENHANCE_LEVEL_LIMIT = -21009,
        ENHANCE_MAX_LEVEL = -21010,
        NOT_CONTAINS_GEM = -21011,
        MAX_QUALITY = -21012,
        EQUIP_LEVEL_LIMIT = -21013,
        DEATH_CYCLE = -21014,
        GEM_MAX_LEVEL = -21015,
        COST_CONTENT_EXP = -21016,
        NOT_CAN_DECOMPOSITION = -21017,
    };
};

struct FashionResultCode {
    enum : int32_t {
        FASHION_CONFIG_EXIST = -31001,
        NOT_HAD_FASHION = -31002,
        HAD_WEAR = -31003,
        FASHION_NOT_ENOUGH = -31004,
        FUNCTION_NOT_OPEN = -31005,
    };
};

struct FightResultCode {
    enum : int32_t {
        NOT_IN_FIGHTING = -13001,
        REVIVE_LIMIT = -13002,
        REVIVE_COST_ERROR = -13003,
        NOT_MEMBER = -13004,
        FIGHT_ID_ERROR = -13005,
        MODULE_RESULT_CHECK_FAIL = -13006,
        REWARDS_CHECK_FAIL = -13007,
        MONSTER_SOURCE_FAIL = -13008,
    };
};

struct FirstChargeResultCode {
    enum : int32_t {
        ARGS_ERROR = -41001,
        HAD_DRAW = -41002,
        TIME_NOT_UP = -41003,
        NOT_FIRST_CHARGE = -41004,
    };
};

struct FriendResultCode {
    enum : int32_t {
        NOT_FIND_PLAYER = -20001,
        FRIEND_MAX_AMOUNT = -20002,
        OTHER_FRIEND_MAX_AMOUNT = -20003,
        OTHER_IS_FRIEND = -20004,
        APPLICANT_NOT_EXIST = -20005,
        BLACK_LIMIT = -20006,
        PRESENT_LIMIT = -20007,
        DRAW_TIMES_LIMIT = -20008,
        QUERY_LIMIT = -20009,
        REFRESH_LIMIT = -20010,
        NOT_VITALITY_DRAW = -20011,
        PARAMETER_EXCEPTION = -20012,
        CREATE_FRIEND_EXCEPTION = -20013,
        FUNCTION_NOT_OPEN = -20014,
    };
};

struct GiftResultCode {
    enum : int32_t {
        GIFT_CODE_NOT_EXIST = -40001,
        HAD_DRAW_CODE = -40002,
        CODE_IS_INVALID = -40003,
    };
};

struct GmResultCode {
    enum : int32_t {
        PARAM_ILLEGAL = -999001,
    };
};

struct GoogleAchievementResultCode {
    enum : int32_t {
        CONFIG_NOT_FOUND = -46001,
    };
};

struct ItemResultCode {
    enum : int32_t {
        ARGUMENT_ILLEGAL = -19002,
        NOT_EXIST_ITEM = -19003,
        ITEM_NOT_ENOUGH = -19004,
        ITEM_NOT_USE = -19005,
        ITEM_NOT_IN_BACKPACK = -19006,
        ITEM_USE_TYPE_ILLEGAL = -19007,
        ITEM_USE_LEVEL_LIMIT = -19009,
        ITEM_USE_LIMIT = -19010,
        PARAM_ERROR = -19011,
        REWARD_ITEM_NOT_EXIST = -19012,
        NOT_SELECT_REWARD = -19013,
    };
};

struct OrderResultCode {
    enum : int32_t {
        GOODS_NOT_EXIST = -47001,
    };
};

struct PackResultCode {
    enum : int32_t {
        PACK_FULL = -17001,
    };
};

struct PartnerResultCode {
    enum : int32_t {
        CONFIG_EXCEPTION = -28001,
        ILLEGAL_CALLS = -28002,
        CHAT_LIMIT = -28003,
        GIFTS_LIMIT = -28004,
        TIMES_NOT_ENOUGH = -28005,
        NOT_CATCH = -28006,
        NOT_BE_MATE = -28007,
        MATE_NUM_LIMIT = -28008,
        NOT_EXIST_PARTNER = -28009,
        NOT_MATE = -28010,
        IN_ADVENTURE = -28012,
        ADVENTURE_NOT_FINISH = -28013,
        PARTNER_NOT_ADVENTURE = -28014,
    };
};

struct PetResultCode {
    enum : int32_t {
        PET_CAN_NOT_INBATTLE = -36001,
        PET_NUM_FULL = -36002,
        PET_LEVEL_MAX = -36003,
        PET_QUALITY_MAX = -36004,
        LEVEL_NOT_ENOUGH = -36005,
        CONFIG_EXCEPTION = -36006,
        NOT_NEED_RESET = -36007,
    };
};

struct PlayerResult {
    enum : int32_t {
        ARGUMENT_ILLEGAL = -11001,
        INVAILD_NAME = -11002,
        DUPLICATE_NAME = -11003,
        NOTICE_TOO_LONG = -11004,
        GENERATE_SHORT_ID_FAIL = -11005,
        PARAM_ERROR = -11006,
        NOT_FIND = -11007,
    };
};

struct RankingResultCode {
    enum : int32_t {
        ILLEGAL_ARGUMENT = -35001,
    };
};

struct RewardResults {
    enum : int32_t {
        CONFIG_NOT_EXIST = -201,
        HANDLE_NOT_EXIST = -202,
        RANDOM_PROCESSOR_NOT_EXIST = -203,
        SPACE_NOT_ENOUGH = -204,
        INVALID_REWARD = -205,
        REWARD_NOT_EXIST = -206,
        TWO_REWARD_TYPE_SAME = -207,
        REWARD_CONFIG_FAULT = -208,
        REWARD_AMOUNT_INVALID = -209,
        PET_SPACE_NOT_ENOUGH = -210,
        CONFIG_NOT_FLOOR = -211,
        PET_CONTENT_NOT_RIGHT = -212,
        REWARDS_IS_EMPTY = -213,
    };
};

struct SectResultCode {
    enum : int32_t {
        NO_UNLOCK_CAMP = -27001,
        EXIST_CAMP = -27002,
        CONFIG_EXCEPTION = -27003,
        ILLEGAL_CALLS = -27004,
        TIMES_NOT_ENOUGH = -27005,
        MAX_JOB = -27006,
        DRAW_WAGED = -27007,
        NOT_EXIST_TASK = -27008,
        NOT_FINISH = -27009,
        EXIST_EXERCISE = -27010,
        NOT_EXIST_EXERCISE = -27011,
        JOB_NOT_CONFORM = -27012,
    };
};

struct SignResultCode {
    enum : int32_t {
        EXCEL_NOT_EXIST = -33001,
        HAD_DRAW = -33002,
        CONDITION_LIMIT = -33003,
        REWARD_IN_FUTURE = -33004,
    };
};

struct SkillResultCode {
    enum : int32_t {
        CONFIG_EXCEPTION = -29001,
        SKILL_NOT_LEARN = -29002,
        SKILL_MAX_LEVEL = -29003,
        PLAYER_LEVEL_NOT_ENOUGH = -29004,
        SKILL_NOT_ACTIVE = -29005,
        SKILL_EXIST = -29006,
        CAMP_NOT_CONSISTENT = -29007,
        NOT_LEARN = -29008,
        NOT_WEAR = -29009,
    };
};

struct StoreResultCode {
    enum : int32_t {
        NOT_REFRESH = -25001,
        NOT_EXIST_GOODS = -25002,
        BUY_LIMIT = -25003,
        STORE_NOT_EXIST = -25004,
        GOODS_OPEN_LEVEL = -25005,
        NOT_REFRESH_GOODS = -25006,
        NOT_IN_SECT = -25007,
        NOT_PASS_CHAPTER = -25008,
        LIMIT_REFRESH = -25009,
    };
};

struct StoreScoreResultCode {
    enum : int32_t {
        NOT_OPEN = -45001,
        EXCEL_NOT = -45002,
        HAD_COMMIT = -45003,
    };
};

struct TaskResult {
    enum : int32_t {
        INVALID_TASK_ID = -14001,
        TASK_HAS_BEEN_FINISHED = -14002,
        TASK_HAS_BEEN_ACCEPTED = -14003,
        ACCEPT_MISMATCH = -14004,
        TASK_IS_NOT_ACCEPTED = -14005,
        TASK_IS_NOT_COMPLETED = -14006,
        INVALID_TASK_TYPE = -14007,
        TASK_NOT_CANCEL = -14008,
        TASK_FINISHED = -14009,
        GIVE_REWARD_FAIL = -14010,
        INIT_TASK_ERROR = -14011,
        SPACE_NOT_ENOUGH = -14012,
        TASK_IS_COMPLETED = -14013,
        CURRENCY_LACK = -14014,
        CAN_NOT_HAND_IN_WITH_STATE = -14015,
        NOT_SUPPORT_HAND_IN = -14016,
        CONFIG_NOT_FOUND = -14017,
        HAND_IN_ITEM_ERROR = -14018,
        INVALID_TASK = -14019,
        TASK_IS_AUTO_RECEIVE = -14020,
        IN_CONFIRM = -14021,
    };
};

struct TeamResultCode {
    enum : int32_t {
        PLAYER_IN_FIGHT = -26001,
        PLAYER_IN_TEAM = -26002,
        NOT_BE_INVITED = -26003,
        INVITED_IS_EXPIRED = -26004,
        NOT_IN_TEAM = -26005,
        CAPTAIN_CAN_NOT_UGRE = -26006,
        CAPTAIN_CAN_NOT_QUIT = -26007,
        TEAM_MEMBER_CAN_NOT_OP = -26008,
        TEAM_TARGET_PARAM_ERROR = -26009,
        TEAM_TARGET_NULL = -260010,
        TARGET_IS_NULL = -260011,
        TARGET_IS_OFFLINE = -260012,
    };
};

struct TrainResultCode {
    enum : int32_t {
        EXCEL_ERROR = -30001,
        MAX_LEVEL = -30002,
        FUNCTION_NOT_OPEN = -30003,
    };
};

struct TravelResultCode {
    enum : int32_t {
        TRAVEL_IN_CD = -37001,
        VITALITY_POOL_NOT_ENOUGH = -37002,
    };
};

struct VerifyResultCode {
    enum : int32_t {
        FUNCTION_LOCKED = -401,
    };
};

struct VitalityResultCode {
    enum : int32_t {
        VITALITY_NOT_ENOUGH = -16001,
        VITALITY_IS_FULL = -16002,
        CONFIG_NOT_FOUND = -16003,
        BUY_COUNT_LIMIT = -16004,
    };
};

struct WelfareCardResultCode {
    enum : int32_t {
        LEVEL_NOT_ENOUGH = -38001,
        HAD_DRAW = -38002,
        NOT_BUY_WELFARE_CARD = -38003,
        HAD_WELFARE_CARD = -38004,
        NOT_WELFARE_CARD_REWARD = -38005,
    };
};

struct CountResultCode {};

} // namespace TQ::NetProto
