/*
 * Compares loading the configuration tables with parsing the same rows as JSON, and QuickLZ with
 * zlib. On first use Tables makes up rows from the reflected columns and keeps them as JSON, as
 * packed tables and as the unpacked bytes. The two loading benchmarks read the packed form, one of
 * them visiting the rows as well; the two decompressors both end at the same plain bytes.
 */
#include "config/column.h"
#include "config/records/combat/skill.h"
#include "config/rewards.h"
#include "config/table_writer.h"
#include "engine/files/quicklz.h"
#include "engine/math.h"
#include "foundation/codes/varints.h"

#include "versus.h"

#include <nlohmann/json.hpp>
#include <random>
#include <zlib.h>

namespace {

using namespace BinaryWRExtensions;
using Config::CsvLoadAll;

constexpr int rowsPerTable = 441; // 59,976 in all 136 tables

/// What a designer may have written into such a column, as JSON.
std::string typicalValue(const Column& column, std::mt19937& random)
{
    const char* names[] = {"铁剑", "长弓", "皮甲", "火焰之石", "守护者的徽章"};
    const char* paths[] = {"", "hit_fire", "item_{0}", "weapon/sword_{0}_{1}"};
    // Sample texts by column type. A Parsed column whose type isn't listed gets an empty text.
    static const std::map<const Type*, const char*> parsed = {
        {&typeOf<std::vector<Config::RewardSO>>(), "2_1001_5"},
        {&typeOf<std::vector<Config::CostSO>>(), "0_1_300"},
        {&typeOf<Config::ConfigDictionary<std::string, float>>(), "ATTACK:10,HP_MAX:25.5"},
        {&typeOf<Vector3>(), "0_1.5_0"},
        {&typeOf<TQ::NetProto::RewardType>(), "2"},
    };
    switch (column.form) {
    case Column::Bool:
        return random() % 2 ? "true" : "false";
    case Column::Int32:
    case Column::Int64:
        return filled("{0}", random() % 10000);
    // Eighths such as 37 / 8 = 4.625 are exact in binary, so they print with few digits.
    case Column::Float:
        return filled("{0}", float(random() % 100) / 8);
    case Column::Text:
        return '"' + filled(paths[random() % 4], random() % 1000, random() % 10) + '"';
    case Column::LangText:
        return filled(R"("{0}{1}")", names[random() % 5], random() % 100);
    case Column::Enum: {
        auto all = column.type->enumeration();
        return filled(R"("{0}")", all[random() % all.size()].name);
    }
    case Column::Parsed: {
        auto text = parsed.find(column.type);
        return filled(R"("{0}")", text == parsed.end() ? "" : text->second);
    }
    // One item is made and written twice, so a list has two equal elements.
    case Column::List: {
        auto item = typicalValue(*column.element, random);
        return "[" + item + "," + item + "]";
    }
    default:
        return "null";
    }
}

/// Whole numbers or texts that differ; enumerations offer only so many.
std::string key(const Column& column, int id)
{
    // An empty result means that the enumeration has run out of names, which ends the table in
    // typicalRows: one with 5 names gives 5 rows. Otherwise id 7 becomes 7, or KEY:7 in a text
    // column.
    if (column.form == Column::Enum) {
        auto all = column.type->enumeration();
        return size_t(id) < all.size() ? filled(R"("{0}")", all[size_t(id)].name) : "";
    }
    return filled(column.form == Column::Text ? R"("KEY:{0}")" : "{0}", id);
}

std::string typicalRows(const TableEntry& table, std::mt19937& random)
{
    std::string rows;
    auto& columns = columnOf(table.type()).members;
    for (int id = 0; id < rowsPerTable; ++id) {
        // The first column is taken as the key, so its values must differ from row to row; the
        // other columns are random and may repeat.
        std::string value = key(*columns[0].column, id);
        if (value.empty())
            break;
        rows += filled(R"({0}{"{1}":{2})", id == 0 ? "" : ",", columns[0].name, value);
        for (size_t i = 1; i < columns.size(); ++i) {
            // These two columns get the expression level in place of a random text.
            bool isFormula = columns[i].name == "rewardGold" || columns[i].name == "expNumFormula";
            rows += filled(R"(,"{0}":{1})", columns[i].name,
                           isFormula ? R"("level")" : typicalValue(*columns[i].column, random));
        }
        rows += "}";
    }
    return "[" + rows + "]";
}

/// The same rows as the client's file and as JSON.
struct Tables {
    Tables()
    {
        // The fixed seed gives the same rows in each run, so that results can be compared.
        std::mt19937 random(5);
        std::vector<Config::TableRows> all;
        for (auto& table : CsvLoadAll::tables()) {
            all.push_back({std::string(table.name()), typicalRows(table, random)});
            // The first table opens the outer array and later ones follow a comma, so the whole is
            // one array of tables.
            json += (json.empty() ? "[" : ",") + all.back().json;
        }
        json += "]";
        packed = Config::WriteTables(all);
        plain = quicklz::decompress(packed, SIZE_MAX);
    }

    std::string json;
    Bytes plain, packed;
};

const Tables& tables()
{
    // Built by the first caller. The benchmarks first call it before their loops start, so the
    // building isn't timed.
    static const Tables all;
    return all;
}

/// The allocator puts a part of each freeing off until the next large request.
void finishFreeing()
{
    benchmark::DoNotOptimize(std::make_unique<char[]>(1 << 16));
}

void loading(benchmark::State& state)
{
    auto readers = CsvLoadAll::GetInitAction();
    for (auto& all = tables(); auto _ : state) {
        ConfigUtility::ReadBlocks(all.packed, readers);
        // The check stays out of the time. One table with all its 441 rows stands for the rest.
        state.PauseTiming();
        if (Config::SkillConfigLO::GetAll().size() != rowsPerTable)
            state.SkipWithError("rows are missing");
        state.ResumeTiming();
    }
}

/// The load checks and indexes every row, but makes only those that are asked for.
void loadingAndMaking(benchmark::State& state)
{
    auto readers = CsvLoadAll::GetInitAction();
    for (auto& all = tables(); auto _ : state) {
        ConfigUtility::ReadBlocks(all.packed, readers);
        // Visiting asks for the rows, so this time holds the load and the making of them together.
        for (auto& table : CsvLoadAll::tables())
            table.rows().each([](void* row) { benchmark::DoNotOptimize(row); });
    }
}

void parsing(benchmark::State& state)
{
    for (auto& all = tables(); auto _ : state) {
        auto json = nlohmann::json::parse(all.json);
        // Destroying the parsed tree and the allocator's late work stay out of the time; otherwise
        // the next parse would pay for them.
        state.PauseTiming();
        json = {};
        finishFreeing();
        state.ResumeTiming();
    }
}

void unpacking(benchmark::State& state)
{
    for (auto& all = tables(); auto _ : state)
        benchmark::DoNotOptimize(quicklz::decompress(all.packed, SIZE_MAX));
    // Counts unpacked bytes, as inflating does, so that the two rates can be compared.
    state.SetBytesProcessed(int64_t(state.iterations() * tables().plain.size()));
}

void inflating(benchmark::State& state)
{
    auto& plain = tables().plain;
    // compressBound gives the worst case for the buffer. compress then lowers size to the bytes
    // really written, which is the length uncompress has to be given.
    uLongf size = compressBound(plain.size());
    Bytes packed(size);
    compress(packed.data(), &size, plain.data(), plain.size());
    for (auto _ : state) {
        // A new buffer in each pass, since quicklz::decompress returns a new one too. length is
        // set anew because uncompress overwrites it.
        Bytes out(plain.size());
        uLongf length = out.size();
        uncompress(out.data(), &length, packed.data(), size);
        benchmark::DoNotOptimize(out);
    }
    state.SetBytesProcessed(int64_t(state.iterations() * plain.size()));
}

bool loads = versus("60,000 rows in 136 tables / nlohmann-json", loading, parsing, timesAsFast(10));
bool makes = versus("the same with all 60,000 rows asked for / nlohmann-json", loadingAndMaking,
                    parsing, timesAsFast(1));
bool unpacks = versus("QuickLZ decompression / zlib", unpacking, inflating, timesAsFast(2));

} // namespace
