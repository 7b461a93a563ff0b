#include "config/rewards.h"

#include "engine/binary.h"
#include "engine/parse.h"
#include "foundation/csv_util.h"
#include "foundation/log.h"

namespace Config {
namespace {

namespace Util = CsvCommon::Util;
using TQ::NetProto::CodeToEnum;

std::vector<std::string> cellsOf(std::string_view text, char separator)
{
    std::vector<std::string> cells;
    Util::Split(text, cells, separator);
    return cells;
}

void checkParts(size_t count)
{
    if (count < 3)
        throw FormatError("kind, code and amount are needed");
}

RewardSO readReward(std::string_view item)
{
    auto parts = cellsOf(item, '_');
    RewardSO reward;
    Log::Guard([&] { reward.type = CodeToEnum::ToRewardType(Util::IntParse(parts.at(0))); });
    checkParts(parts.size());
    reward.code = Util::IntParse(parts[1]);
    reward.amount = Util::LongParse(parts[2]);
    if (parts.size() > 3)
        reward.binding = Util::IntParse(parts[3]);
    if (parts.size() > 4)
        reward.dealStarLine = Util::LongParse(parts[4]);
    if (parts.size() > 5)
        reward.contentType = Util::IntParse(parts[5]);
    if (parts.size() > 6)
        reward.content = parts[6];
    return reward;
}

/// The first three parts, which every cost has.
CostSO costOf(const std::vector<std::string>& parts)
{
    CostSO cost;
    cost.type = CodeToEnum::ToCostType(Util::IntParse(parts[0]));
    cost.code = Util::IntParse(parts[1]);
    cost.amount = Util::LongParse(parts[2]);
    return cost;
}

CostSO readCost(std::string_view item)
{
    auto parts = cellsOf(item, '_');
    if (parts.size() < 3)
        Log::Error(item);
    checkParts(parts.size());
    CostSO cost = costOf(parts);
    if (parts.size() > 3)
        cost.contentType = Util::IntParse(parts[3]);
    if (parts.size() > 4)
        cost.content = parts[4];
    return cost;
}

template <class T>
std::vector<T> readAll(std::string_view text, T (*read)(std::string_view), const char* fault)
{
    try {
        std::vector<T> all;
        for (auto& item : cellsOf(text, ','))
            all.push_back(read(item));
        return all;
    } catch (const std::exception& error) {
        Log::Error(fault + std::string(text));
        Log::Exception(error);
        return {};
    }
}

} // namespace

std::vector<RewardSO> RewardSO::ReadRewardSOs(std::string_view text)
{
    return readAll(text, readReward, "text:");
}

std::vector<CostSO> CostSO::ReadCostSOs(std::string_view text)
{
    return readAll(text, readCost, "ReadCostSOs:");
}

std::optional<CostSO> CostSO::Create(std::string_view text)
{
    auto parts = cellsOf(text, '_');
    return parts.size() < 3 ? std::nullopt : std::optional(costOf(parts));
}

CostSO CostSO::Clone() const
{
    CostSO copy = *this;
    copy.hotValue = {};
    return copy;
}

ProfessionRewardCust ProfessionRewardCust::Init(std::string_view text)
{
    ProfessionRewardCust all;
    if (text.empty())
        return all;
    for (auto entry : split(text, "#")) {
        auto halves = split(entry, ":");
        if (halves.size() < 2)
            throw FormatError(filled("no rewards of a profession: {0}", entry));
        auto [list, isNew] = all.value.emplace(std::string(halves[0]), std::vector<RewardSO>());
        if (!isNew)
            dictionary::failRepeated(halves[0]);
        for (auto item : split(halves[1], ",")) {
            auto parts = split(item, "_");
            checkParts(parts.size());
            list.value().emplace_back(CodeToEnum::ToRewardType(Util::IntParse(parts[0])),
                                      Util::IntParse(parts[1]), Util::LongParse(parts[2]));
        }
    }
    return all;
}

std::vector<std::pair<std::string_view, std::string_view>>
dictionary::pairsOf(std::string_view text)
{
    std::vector<std::pair<std::string_view, std::string_view>> pairs;
    for (auto pair : split(text, ",")) {
        auto halves = split(pair, ":");
        std::erase(halves, std::string_view());
        if (halves.size() >= 2)
            pairs.emplace_back(halves[0], halves[1]);
    }
    return pairs;
}

void dictionary::logMisfit(std::string_view text, std::string_view type)
{
    Log::Error("{0}转{1}失败", text, type);
}

void dictionary::failRepeated(std::string_view key)
{
    throw FormatError(filled("the key {0} is there twice", key));
}

} // namespace Config
