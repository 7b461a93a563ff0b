/*
 * Turns the text of config cells into rewards, costs and pairs. A list is cut at commas and an
 * item at underscores into Parts, from which the fields are read: "1_20_5" is kind 1, code 20,
 * amount 5. The list readers log a failure and return an empty list, while the Check functions and
 * ProfessionRewardCust::Init let exceptions through to the caller. Parts and pairs are views, so
 * the text has to outlive them.
 */
#include "config/rewards.h"

#include "engine/files/binary.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "foundation/values/csv_util.h"

namespace Config {
namespace {

namespace Util = CsvCommon::Util;
using TQ::NetProto::CodeToEnum;

/// The cells that CsvCommon::Util::Split finds, without a copy of each: files hold many thousands.
template <class F>
void eachCell(std::string_view text, char separator, F&& visit)
{
    // A separator at the end opens no further cell, and empty text has none: "a,,b," gives "a", ""
    // and "b".
    for (auto at = text.begin(); at != text.end();) {
        auto end = std::find(at, text.end(), separator);
        visit(std::string_view(at, end));
        at = end == text.end() ? end : end + 1;
    }
}

/// What stands in a reward or cost; more is ignored.
struct Parts {
    explicit Parts(std::string_view item)
    {
        eachCell(item, '_', [this](std::string_view part) {
            // Parts past the seventh are dropped, so an underscore within a reward's content ends
            // it there.
            if (count < all.size())
                all[count++] = part;
        });
    }
    void check() const
    {
        if (count < 3)
            throw FormatError("kind, code and amount are needed");
    }
    int32_t integer(size_t i) const
    {
        int32_t plain = plainNumber(all[i]);
        return plain >= 0 ? plain : Util::IntParse(all[i]);
    }
    int64_t number(size_t i) const
    {
        // plainNumber gives an int32_t, so an amount beyond that range depends on LongParse.
        int32_t plain = plainNumber(all[i]);
        return plain >= 0 ? plain : Util::LongParse(all[i]);
    }
    std::string text(size_t i) const { return i < count ? replaced(all[i], "\\n", "\n") : ""; }

    std::array<std::string_view, 7> all;
    size_t count = 0;
};

void read(std::string_view item, RewardSO& reward)
{
    Parts parts(item);
    // Only the kind is read under Log::Guard. An exception from the code or the amount leaves this
    // function and costs readAll the whole list.
    Log::Guard([&] { reward.type = CodeToEnum::ToRewardType(parts.integer(0)); });
    parts.check();
    reward.code = parts.integer(1);
    reward.amount = parts.number(2);
    // The short form keeps the defaults of the remaining fields. With four or five parts, the
    // absent numbers are parsed from empty views.
    if (parts.count == 3)
        return;
    reward.binding = parts.integer(3);
    reward.dealStarLine = parts.number(4);
    reward.contentType = parts.integer(5);
    reward.content = parts.text(6);
}

/// The first three parts, which every cost has.
CostSO costOf(const Parts& parts)
{
    CostSO cost;
    cost.type = CodeToEnum::ToCostType(parts.integer(0));
    cost.code = parts.integer(1);
    cost.amount = parts.number(2);
    return cost;
}

void read(std::string_view item, CostSO& cost)
{
    Parts parts(item);
    if (parts.count < 3)
        Log::Error(item);
    parts.check();
    cost = costOf(parts);
    cost.contentType = parts.integer(3);
    cost.content = parts.text(4);
}

// The argument numbers says how many leading parts must be numeric; an empty part passes. The
// result of kindOf is dropped, so only an exception from it matters here.
template <class Kind>
void checkAll(std::string_view text, Kind (*kindOf)(int32_t code), size_t numbers)
{
    eachCell(text, ',', [&](std::string_view item) {
        Parts parts(item);
        parts.check();
        for (size_t i = 0; i < std::min(parts.count, numbers); ++i)
            if (!parts.all[i].empty() && !parseNumber<int64_t>(parts.all[i]))
                throw FormatError(filled("{0} is no number", parts.all[i]));
        kindOf(parts.integer(0));
    });
}

template <class T>
std::vector<T> readAll(std::string_view text, const char* fault)
{
    std::vector<T> all;
    if (text.empty())
        return all;
    try {
        all.reserve(size_t(std::ranges::count(text, ',')) + 1);
        eachCell(text, ',', [&](std::string_view item) { read(item, all.emplace_back()); });
        return all;
    } catch (const std::exception& error) {
        Log::Error(fault + std::string(text));
        Log::Exception(error);
        // Items read before the fault are dropped too.
        return {};
    }
}

} // namespace

std::vector<RewardSO> RewardSO::ReadRewardSOs(std::string_view text)
{
    HOTFIX_STATIC(ReadRewardSOs, text);
    return readAll<RewardSO>(text, "text:");
}

std::vector<CostSO> CostSO::ReadCostSOs(std::string_view text)
{
    HOTFIX_STATIC(ReadCostSOs, text);
    return readAll<CostSO>(text, "ReadCostSOs:");
}

void CheckRewards(std::string_view text)
{
    // The first six parts are numbers; the seventh, the content, is free text.
    checkAll(text, &CodeToEnum::ToRewardType, 6);
}

void CheckCosts(std::string_view text)
{
    checkAll(text, &CodeToEnum::ToCostType, 4);
}

std::optional<CostSO> CostSO::Create(std::string_view text)
{
    HOTFIX_STATIC(Create, text);
    Parts parts(text);
    // Reads a single cost and leaves contentType and content at their defaults, even if the text
    // has them. Too few parts give nullopt, but an exception from parsing reaches the caller.
    return parts.count < 3 ? std::nullopt : std::optional(costOf(parts));
}

CostSO CostSO::Clone() const
{
    HOTFIX(Clone);
    CostSO copy = *this;
    copy.hotValue = {};
    return copy;
}

// Reads "A:1_20_5,1_21_2#B:1_20_9" as two rewards for A and one for B, using three parts of each
// reward. A profession without a list, or one that is repeated, throws.
ProfessionRewardCust ProfessionRewardCust::Init(std::string_view text)
{
    HOTFIX_STATIC(Init, text);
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
            Parts parts(item);
            parts.check();
            list.value().emplace_back(CodeToEnum::ToRewardType(parts.integer(0)), parts.integer(1),
                                      parts.number(2));
        }
    }
    return all;
}

// Empty halves are skipped and a third is ignored: "a:1,b,c::3:4" gives a with 1 and c with 3. The
// lone b vanishes without a message.
std::vector<std::pair<std::string_view, std::string_view>>
dictionary::pairsOf(std::string_view text)
{
    std::vector<std::pair<std::string_view, std::string_view>> pairs;
    eachCell(text, ',', [&](std::string_view pair) {
        std::array<std::string_view, 2> halves;
        size_t count = 0;
        eachCell(pair, ':', [&](std::string_view half) {
            if (!half.empty() && count < halves.size())
                halves[count++] = half;
        });
        if (count == halves.size())
            pairs.emplace_back(halves[0], halves[1]);
    });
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

// Looks for an empty or repeated name without building a map. "A:1,AB:2" hashes to 65 and 65 * 33
// + 66 = 2211, which differ, so the scan is enough. Equal hashes, a hash of 0 or a seventeenth
// name end it, and AttributeMap::Init reads the whole text instead.
void CheckAttributes(std::string_view text)
{
    std::array<uint32_t, 16> names; // their hashes: where two are equal, the reader decides
    size_t count = 0;
    bool isPlain = true;
    for (size_t at = 0; isPlain && at < text.size(); ++at) {
        uint32_t name = 0;
        for (; at < text.size() && text[at] != ':' && text[at] != ','; ++at)
            name = name * 33 + uint8_t(text[at]);
        while (at < text.size() && text[at] != ',')
            ++at;
        // The size test has to come before names[count], which lies past the array once count is
        // 16.
        isPlain = name && count < names.size() && !std::count(names.data(), &names[count], name);
        if (isPlain)
            names[count++] = name;
    }
    if (!isPlain)
        AttributeMap::Init(text);
}

} // namespace Config

DESCRIBE(Config::RewardSO);
DESCRIBE(Config::CostSO);
DESCRIBE(std::vector<Config::RewardSO>);
DESCRIBE(Config::AttributeMap);
