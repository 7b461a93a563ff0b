#pragma once
#include "config/iconfig.h"
#include "engine/text/parse.h"
#include "foundation/values/netenums.h"

/// What the player gets and pays, as tables write it: "2_1001_5,0_1_300".
namespace Config {

/// Something that the player gets.
struct RewardSO : IConfig {
    TQ::NetProto::RewardType type{};
    int32_t code = 0; // which one of its kind
    int64_t amount = 0;
    int32_t binding = 0;
    int64_t dealStarLine = 0;
    int32_t contentType = 0;
    std::string content;

    RewardSO() = default;
    RewardSO(TQ::NetProto::RewardType type, int32_t code, int64_t amount)
        : type(type), code(code), amount(amount)
    {
    }
    void SetAmount(int64_t value) { amount = value; }
    void AddAmount(int64_t value) { amount += value; }

    /// A reward of an unknown kind stays in the list as EXP; one with too few parts empties it.
    static std::vector<RewardSO> ReadRewardSOs(std::string_view text);
    REFLECT(RewardSO, type, code, amount, binding, dealStarLine, contentType, content, SetAmount,
            AddAmount)
};

namespace RewardSOCommon {

/// Kind, code and amount; the rest is not copied.
inline RewardSO Clone(const RewardSO& reward)
{
    return {reward.type, reward.code, reward.amount};
}

} // namespace RewardSOCommon

/// Something that the player pays.
struct CostSO : IConfig {
    TQ::NetProto::CostType type{};
    int32_t code = 0; // which one of its kind
    int64_t amount = 0;
    int32_t contentType = 0;
    std::string content;

    void SetAmount(int64_t value) { amount = value; }
    CostSO Clone() const;

    /// One bad cost empties the list.
    static std::vector<CostSO> ReadCostSOs(std::string_view text);
    /// None for fewer than three parts; an unknown kind throws.
    static std::optional<CostSO> Create(std::string_view text);
    REFLECT(CostSO, type, code, amount, contentType, content, SetAmount, Clone, Create)
};

/// Rewards for each profession: "1:2_1001_5,0_1_300#2:0_1_300".
struct ProfessionRewardCust {
    OrderedMap<std::string, std::vector<RewardSO>> value;

    /// Whatever is wrong in the text throws.
    static ProfessionRewardCust Init(std::string_view text);
    static ProfessionRewardCust ReaderBinary(std::string_view text) { return Init(text); }
    REFLECT(ProfessionRewardCust, value)
};

namespace dictionary {

/// The pairs of "ATTACK:10,HP:5.5", without those that are none.
std::vector<std::pair<std::string_view, std::string_view>> pairsOf(std::string_view text);
void logMisfit(std::string_view text, std::string_view type);
[[noreturn]] void failRepeated(std::string_view key);

template <class T>
std::optional<T> convert(std::string_view text)
{
    if constexpr (std::same_as<T, std::string>) {
        return std::string(text);
    } else {
        auto number = parseNumber<T>(text);
        if (!number)
            logMisfit(text, typeName<T>());
        return number;
    }
}

} // namespace dictionary

/// A dictionary that tables write as "ATTACK:10,HP:5.5". Its entries stand in one piece of memory,
/// for there are many small ones; an insertion may move them.
template <class Key, class Value>
struct ConfigDictionary
    : tsl::ordered_map<Key, Value, Hasher, std::equal_to<>, std::allocator<std::pair<Key, Value>>,
                       std::vector<std::pair<Key, Value>>> {
    using ConfigDictionary::ordered_map::ordered_map;

    /// A pair that does not fit is logged and left out; a repeated key throws.
    static ConfigDictionary Init(std::string_view text)
    {
        ConfigDictionary all;
        for (auto [keyText, valueText] : dictionary::pairsOf(text)) {
            auto key = dictionary::convert<Key>(keyText);
            auto value = dictionary::convert<Value>(valueText);
            if (key && value && !all.emplace(*key, *value).second)
                dictionary::failRepeated(keyText);
        }
        return all;
    }
    static ConfigDictionary ReaderBinary(std::string_view text) { return Init(text); }
};

/// An actor's attributes by name, or factors for them.
using AttributeMap = ConfigDictionary<std::string, float>;
/// Throws for a repeated name, as reading them does.
void CheckAttributes(std::string_view text);
// For who writes tables: throw for what reading would log and leave out.
void CheckRewards(std::string_view text);
void CheckCosts(std::string_view text);

} // namespace Config

DESCRIBED_ONCE(Config::RewardSO);
DESCRIBED_ONCE(Config::CostSO);
DESCRIBED_ONCE(std::vector<Config::RewardSO>);
DESCRIBED_ONCE(Config::AttributeMap);
