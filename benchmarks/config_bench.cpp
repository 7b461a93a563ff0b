#include "config/rewards.h"
#include "config/table_writer.h"
#include "engine/quicklz.h"
#include "foundation/varints.h"

#include "versus.h"

#include <nlohmann/json.hpp>
#include <random>
#include <zlib.h>

namespace {

using namespace BinaryWRExtensions;
using Config::CsvLoadAll;

constexpr int rowsPerTable = 441; // 59,976 in all tables

/// Stands in for every table: twelve columns in the proportions that the client's tables have.
struct ItemConfigLO : Table<ItemConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::string icon;
    std::string model;
    std::string effect;
    int32_t level = 0;
    int32_t quality = 0;
    int32_t sort = 0;
    int32_t price = 0;
    float rate = 0;
    bool isOpen = false;
    std::vector<Config::RewardSO> rewards;
    REFLECT(ItemConfigLO, id, name, icon, model, effect, level, quality, sort, price, rate, isOpen,
            rewards)
};

std::string typicalRow(int id, std::mt19937& random)
{
    const char* names[] = {"铁剑", "长弓", "皮甲", "火焰之石", "守护者的徽章"};
    return filled(R"({"id":{0},"name":"{1}{2}","icon":"item_{0}","model":"weapon/sword_{2}_{3}",)"
                  R"("effect":"{4}","level":{3},"quality":{5},)",
                  id, names[random() % 5], id % 100, random() % 90, random() % 2 ? "hit_fire" : "",
                  random() % 6) +
           filled(R"("sort":{0},"price":{1},"rate":{2},"isOpen":true,"rewards":"2_{3}_{4}"})",
                  random() % 1000, random() % 100000, float(random() % 100) / 8, id + 2,
                  random() % 20);
}

/// The same rows as the client's file and as JSON.
struct Tables {
    Tables()
    {
        std::mt19937 random(5);
        BinaryWriter file;
        int id = 0;
        for (size_t table = 0; table < CsvLoadAll::names.size(); ++table) {
            std::string rows;
            for (int i = 0; i < rowsPerTable; ++i)
                rows += (rows.empty() ? "[" : ",") + typicalRow(++id, random);
            rows += "]";
            json += (json.empty() ? "[" : ",") + rows;
            file.writeBytes(blockOf(rows));
        }
        json += "]";
        plain = std::move(file.bytes);
        packed = quicklz::compress(plain);
    }

    static Bytes blockOf(const std::string& rows)
    {
        Config::TableRows table{"ItemConfigLO", rows};
        auto entry = ::table<ItemConfigLO>();
        Bytes file = quicklz::decompress(Config::WriteTables({&table, 1}, {&entry, 1}), SIZE_MAX);
        BinaryReader reader(file);
        for (auto name : CsvLoadAll::names) {
            size_t start = reader.position(), length = Read7BitEncodedUInt(reader);
            reader.readBytes(int64_t(length));
            if (name == "ItemConfigLO")
                return {file.begin() + start, file.begin() + reader.position()};
        }
        return {};
    }

    std::string json;
    Bytes plain, packed;
};

const Tables& tables()
{
    static const Tables all;
    return all;
}

/// Each table is read into rows of its own, as if each had its own record.
std::deque<KeyedRows<int32_t>> loaded;

/// The allocator puts a part of each freeing off until the next large request.
void finishFreeing()
{
    benchmark::DoNotOptimize(std::make_unique<char[]>(1 << 16));
}

void loading(benchmark::State& state)
{
    auto entry = table<ItemConfigLO>();
    entry.rows = []() -> RowStore& { return loaded.emplace_back(); };
    std::vector<ConfigUtility::Reader> readers(
        CsvLoadAll::names.size(), [entry](BinaryReader& reader) { entry.InitBytes(reader); });
    for (auto& all = tables(); auto _ : state) {
        ConfigUtility::ReadBlocks(all.packed, readers);
        state.PauseTiming();
        if (loaded.size() != 136 || loaded.back().byKey.size() != rowsPerTable)
            state.SkipWithError("rows are missing");
        loaded.clear();
        finishFreeing();
        state.ResumeTiming();
    }
}

void parsing(benchmark::State& state)
{
    for (auto& all = tables(); auto _ : state) {
        auto json = nlohmann::json::parse(all.json);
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
    state.SetBytesProcessed(int64_t(state.iterations() * tables().plain.size()));
}

void inflating(benchmark::State& state)
{
    auto& plain = tables().plain;
    uLongf size = compressBound(plain.size());
    Bytes packed(size);
    compress(packed.data(), &size, plain.data(), plain.size());
    for (auto _ : state) {
        Bytes out(plain.size());
        uLongf length = out.size();
        uncompress(out.data(), &length, packed.data(), size);
        benchmark::DoNotOptimize(out);
    }
    state.SetBytesProcessed(int64_t(state.iterations() * plain.size()));
}

bool loads = versus("60,000 rows in 136 tables / nlohmann-json", loading, parsing, timesAsFast(10));
bool unpacks = versus("QuickLZ decompression / zlib", unpacking, inflating, timesAsFast(2));

} // namespace
