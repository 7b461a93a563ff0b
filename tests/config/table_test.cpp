/*
 * Follows config tables from JSON rows through WriteTables into a compressed file, and from there
 * through Packs and ConfigUtility back into rows. The file holds one block for each name in
 * CsvLoadAll::names, in that order, and a block holds named variants of its table. The tests cover
 * the bytes of each column kind, rows the writer refuses, the choice of variant and file,
 * reloading, translation and damaged input. Rows, the language, packType, isReview and configName
 * are static state shared by the tests, so tests set wasLoaded back to false where a first load
 * matters and restore the settings they change.
 */
#include "config/block_type.h"
#include "config/column.h"
#include "config/config_value.h"
#include "config/lang.h"
#include "config/nested_records.h"
#include "config/packs.h"
#include "config/rewards.h"
#include "config/table_writer.h"
#include "engine/files/json.h"
#include "engine/files/quicklz.h"
#include "engine/math.h"
#include "foundation/codes/varints.h"
#include "foundation/values/flag.h"
#include "hex.h"
#include "log_guard.h"
#include "resources/packs/archive.h"
#include "resources/update/program_config.h"

#include <gtest/gtest.h>
#include <random>
#include <sys/resource.h>

namespace TableTest { // has tables of its own

using namespace Config;
using TQ::NetProto::FightType;

namespace {

/// Read from "3;4"; a text without a number gives none, one without ';' fails.
struct Point {
    int32_t x = 0, y = 0;
    static std::optional<Point> ReaderBinary(std::string_view text)
    {
        if (text.empty())
            return {};
        auto parts = split(text, ";");
        // value() throws when a part is no number and at(1) when there is no second part. The
        // column reader turns this exception into a logged error and an empty entry.
        return Point{parseNumber<int32_t>(parts.at(0)).value(),
                     parseNumber<int32_t>(parts.at(1)).value()};
    }
    REFLECT(Point, x, y)
};

// Covers many kinds of column in one row and records its load hooks. Its name must be one of
// CsvLoadAll::names, since blocks are found by their place in that list.
struct ItemConfigLO : Table<ItemConfigLO, int32_t> {
    int32_t id = 0;
    LangText name;
    std::vector<RewardSO> rewards;
    std::optional<CostAndRewardLO> cost;
    OrderedMap<int32_t, std::vector<int32_t>> levels;
    FightType type{};
    std::optional<int32_t> limit;
    float rate = 0;
    bool isOpen = false;
    std::vector<std::optional<Point>> points;
    // The order here is the order of the columns in the file.
    REFLECT(ItemConfigLO, id, name, rewards, cost, levels, type, limit, rate, isOpen, points)

    static void OnReload() { calls += "reload:" + std::to_string(Alls.size()) + " "; }
    static void OnAllLoadEnd()
    {
        calls += "end:" + std::to_string(Alls.size()) + " ";
        // Id 13 makes the hook fail, after it has noted the call.
        if (Has(13))
            throw std::runtime_error("a hook that fails");
    }
    // Grows with each load, so a test that compares it must clear it first.
    static inline std::string calls;
};

struct PortalLO : Table<PortalLO, int32_t> {
    int32_t id = 0;
    REFLECT(PortalLO, id)
};

// Has an enum as its key, so that lookups and their error messages by name can be checked.
struct FightConfigLO : Table<FightConfigLO, FightType> {
    FightType id{};
    REFLECT(FightConfigLO, id)
};

// Its second column can throw after the id has been read, which leaves a row half read.
struct HalfConfigLO : Table<HalfConfigLO, int32_t> {
    int32_t id = 0;
    AttributeMap attributes;
    REFLECT(HalfConfigLO, id, attributes)
};

// ConfigValueLO and FormulaLO must stay in front, because one test takes just the first two as
// known tables.
const std::vector<TableEntry> records = {table<ConfigValueLO>(), table<FormulaLO>(),
                                         table<ItemConfigLO>(), table<FightConfigLO>(),
                                         table<PortalLO>()};

void load(const Bytes& file)
{
    Packs packs;
    packs.write("AllConfig.bytes", file);
    ConfigUtility::Init(CsvLoadAll::GetInitAction(records));
}

// Rows pass through the writer as well as the reader, so a row that the writer refuses throws
// BadTable before anything is loaded.
void load(std::vector<TableRows> rows)
{
    load(WriteTables(rows, records));
}

// Reads one column and returns it as JSON. It also checks that no byte is left over, since a
// column read too short would shift those after it.
template <class T>
std::string read(Bytes bytes)
{
    BinaryReader reader(bytes);
    std::string json = toJson(readColumn<T>(reader));
    EXPECT_EQ(reader.left(), 0u) << json;
    return json;
}

// Builds a text as the file stores it: its length in bytes as a 7-bit encoded number, then the
// bytes without an end mark.
Bytes column(std::string_view text)
{
    BinaryWriter writer;
    BinaryWRExtensions::Write7BitEncodedUInt(writer, uint32_t(text.size()));
    writer.writeText(text);
    return writer.bytes;
}

// One CostAndRewardLO: 01 says it is there, AC 02 is 300 (44 + 2 * 128), and FF FF FF FF 0F is -1.
// Then come the conditions {1: "a"}, empty content and hybirds, the range 2, 3 and the type "x".
// It serves to check both the reader and the writer.
const char* const cost = "01 AC 02 FF FF FF FF 0F 01 01 01 61 00 00 02 02 03 01 78";

} // namespace

TEST(Tables, ReadEveryKindOfColumn)
{
    // Whole numbers carry 7 bits a byte, lowest first, so 80 80 80 80 10 is 16 << 28 = 4294967296.
    // Floats take four bytes, and any byte but 0 tried here is true. Enums accept names in any
    // case as well as numbers, and the number in a text need not be the enum's value: "4" gives
    // the RewardType 7. A byte that is not UTF-8 becomes a replacement character.
    struct {
        std::string json;
        const char* expected;
    } cases[] = {
        {read<int32_t>(unhex("FF FF FF FF 0F")), "-1"},
        {read<int64_t>(unhex("80 80 80 80 10")), "4294967296"},
        {read<float>(unhex("00 00 C0 3F")), "1.5"},
        {read<bool>(unhex("02")), "true"},
        {read<std::string>(column("a中\xFF")), "\"a中\uFFFD\""},
        {read<FightType>(column("crusade")), "2"},
        {read<FightType>(column("7")), "7"},
        {read<TQ::NetProto::RewardType>(column("4")), "7"},
        {read<TQ::BlockType>(column("12")), "3"},
        {read<TQ::BlockType>(column("3x")), "0"},
        {read<Vector3>(column("1_-2.5_3")), R"({"x":1.0,"y":-2.5,"z":3.0})"},
        {read<Vector2>(column("")), R"({"x":0.0,"y":0.0})"},
        {read<ConfigDictionary<std::string, float>>(column("HP:1.5")), R"({"HP":1.5})"},
        {read<std::vector<int32_t>>(unhex("02 01 AC 02")), "[1,300]"},
        {read<std::vector<std::string>>(unhex("02 01 61 00")), R"(["a",""])"},
        {read<std::vector<Flag>>(unhex("03 00 02 01")), "[false,true,true]"},
        {read<OrderedMap<std::string, int32_t>>(unhex("01 01 61 05")), R"({"a":5})"},
        {read<std::optional<int32_t>>(unhex("00")), "null"},
        {read<std::optional<int32_t>>(unhex("01 05")), "5"},
        {read<std::optional<IdValueLO>>(unhex("01 01 61 05")), R"({"id":"a","value":5})"},
        {read<std::vector<std::optional<IdValueLO>>>(unhex("02 00 01 00 01")),
         R"([null,{"id":"","value":1}])"},
        {read<std::optional<Point>>(column("3;4")), R"({"x":3,"y":4})"},
        {read<std::optional<Point>>(column("")), "null"},
        {read<std::optional<CostAndRewardLO>>(unhex(cost)),
         R"({"amount":300,"code":-1,"conditions":{"1":"a"},"content":"","hybirds":[],)"
         R"("range":[2,3],"type":"x"})"},
    };
    for (auto& [json, expected] : cases)
        EXPECT_EQ(json, expected);

    expectError("type:Point Read Error!");
    allowError("vector::_M_range_check");
    // The entries are "7", an empty text and "3;4". The first fails for want of a ';' but costs
    // only itself, because its length tells where the next one begins.
    EXPECT_EQ(read<std::vector<std::optional<Point>>>(unhex("03 01 37 00 03 33 3B 34")),
              R"([null,null,{"x":3,"y":4}])");
}

TEST(Tables, RefuseColumnsThatCannotBeRead)
{
    EXPECT_THROW(read<std::string>(unhex("05 61")), EndOfStream);
    // The count has all 32 bits set but a single element follows, so reading must end at the end
    // of the data and not first make room for the whole count.
    EXPECT_THROW(read<std::vector<int32_t>>(unhex("FF FF FF FF 0F 01")), EndOfStream);
    EXPECT_THROW(read<Vector3>(column("1_2")), FormatError);
    EXPECT_THROW(read<Vector2>(column("1_x")), FormatError);
    EXPECT_ANY_THROW(read<TQ::NetProto::RewardType>(column("99")));
    EXPECT_THROW(read<TQ::NetProto::RewardType>(column("x")), FormatError);
    // The key 1 comes twice; a repeated key makes the column unreadable instead of replacing the
    // first value.
    EXPECT_THROW((read<OrderedMap<int32_t, bool>>(unhex("02 01 00 01 00"))), FormatError);
    EXPECT_ANY_THROW((read<ConfigDictionary<std::string, float>>(column("A:1,A:2"))));

    // A record in a record in a record, each beginning with amount, code, conditions and content.
    auto nested = [](int levels) {
        std::string bytes;
        // Each level has four empty fields, then the count of its hybirds: 01 leads into the next
        // level and 00 ends the innermost.
        for (int i = 0; i < levels; ++i)
            bytes += "01 00 00 00 00 " + std::string(i + 1 < levels ? "01 " : "00 ");
        // Once the innermost level is reached, every level still owes its empty range and type.
        for (int i = 0; i < levels; ++i)
            bytes += "00 00 ";
        return unhex(bytes);
    };
    // Records may nest 64 deep. The limit keeps the recursion bounded, whatever a file claims.
    EXPECT_NO_THROW(read<std::optional<CostAndRewardLO>>(nested(64)));
    EXPECT_THROW(read<std::optional<CostAndRewardLO>>(nested(65)), FormatError);
}

TEST(Tables, LoadFromPacksAndFindTheirRows)
{
    Packs packs;
    TableRows rows{"ConfigValueLO", R"([{"id":"A","content":"1"}])"};
    packs.write("AllConfig.bytes", WriteTables({&rows, 1}));
    ConfigUtility::LoadAllConfig();
    EXPECT_EQ(ConfigValueLO::Get("A")->content, "1");
    EXPECT_FALSE(ConfigValueLO::Has("B"));
    // TryGetValue returns null without an error being expected, while Get below also logs the
    // missing id.
    EXPECT_EQ(ConfigValueLO::TryGetValue(""), nullptr);
    expectError("ConfigValueLO 不存在id:B");
    EXPECT_EQ(ConfigValueLO::Get("B"), nullptr);
    expectError("FightConfigLO 不存在id:CRUSADE");
    EXPECT_EQ(FightConfigLO::Get(FightType::CRUSADE), nullptr);
}

TEST(Tables, SkipBlocksWithoutRecords)
{
    // A fixed seed gives the same blocks in each run, so a failure can be repeated.
    std::mt19937 random(1);
    BinaryWriter file;
    for (auto name : CsvLoadAll::names) {
        // Sizes stay below 50 and so fit one byte of the 7-bit encoding, which is why writeByte is
        // enough for the length below.
        Bytes block(random() % 50);
        for (auto& byte : block)
            byte = uint8_t(random());
        // One variant, 00 for its empty name, 05 for its length, then one row with "A" and "1".
        if (name == "ConfigValueLO")
            block = unhex("01 00 05 01 01 41 01 31");
        if (name == "FormulaLO")
            block = unhex("00");
        file.writeByte(uint8_t(block.size()));
        file.writeBytes(block);
    }
    file.writeText("whatever follows");
    Packs packs;
    packs.write("AllConfig.bytes", quicklz::compress(file.bytes));
    // Tables outside the first two have no reader, and their random bytes must be passed over by
    // length alone.
    ConfigUtility::Init(CsvLoadAll::GetInitAction(std::span(records).first(2)));
    EXPECT_EQ(ConfigValueLO::Get("A")->content, "1");
}

TEST(Tables, AreWrittenAsTheyAreRead)
{
    // content and hybirds are left out of the cost, so the writer has to fill in their defaults to
    // produce the bytes expected below.
    const char* json =
        R"([{"id":5,"name":"剑","rewards":"2_1001_5","levels":{"1":[2,3]},"type":"CRUSADE",)"
        R"("limit":0,"rate":1.5,"isOpen":true,"points":["3;4",""],"cost":{"amount":300,"code":-1,)"
        R"("conditions":{"1":"a"},"range":[2,3],"type":"x"}},{"id":6}])";
    TableRows rows{"ItemConfigLO", json};
    Bytes file = quicklz::decompress(WriteTables({&rows, 1}, records), 10000);
    EXPECT_NE(hex(file).find(cost), std::string::npos);

    load({rows});
    auto item = ItemConfigLO::Get(5);
    EXPECT_EQ(item->name, "剑");
    EXPECT_EQ(item->rewards.at(0).amount, 5);
    EXPECT_EQ(item->levels.at(1), (std::vector{2, 3}));
    EXPECT_EQ(item->type, FightType::CRUSADE);
    // A limit of 0 is a value of its own and differs from the missing limit of row 6.
    EXPECT_EQ(item->limit, 0);
    EXPECT_EQ(item->rate, 1.5f);
    EXPECT_TRUE(item->isOpen);
    EXPECT_EQ(item->points.at(0)->y, 4);
    EXPECT_FALSE(item->points.at(1));
    EXPECT_EQ(item->cost->range, (std::vector{2, 3}));
    EXPECT_FALSE(ItemConfigLO::Get(6)->limit);
    EXPECT_FALSE(ItemConfigLO::Get(6)->cost);
}

TEST(Tables, RefuseRowsThatDoNotFit)
{
    // A message names the table, the row counted from 1, the path of the column and the reason.
    // The writer is stricter than the client: it refuses 99_1_1 and 2_1_x, which ReadRewardSOs
    // would read as EXP and as amount 0.
    struct {
        const char* json;
        const char* message;
    } cases[] = {
        {R"([{"id":1},{"id":2,"nmae":"x"}])", "ItemConfigLO row 2 nmae: there is no such column"},
        {R"([{"id":"1"}])", "ItemConfigLO row 1 id: a whole number is needed"},
        {R"([{"id":4294967296}])", "ItemConfigLO row 1 id: the number is too large"},
        {R"([{"name":7}])", "ItemConfigLO row 1 name: a text is needed"},
        {R"([{"cost":{"range":[true]}}])", "ItemConfigLO row 1 cost.range: a whole number"},
        {R"([{"type":"DUNGOEN"}])", "ItemConfigLO row 1 type: no such name"},
        {R"([{"levels":{"x":[]}}])", "ItemConfigLO row 1 levels: a key is no number"},
        {R"([{"id":1},{"id":1}])", "ItemConfigLO row 2 id: the key is there already"},
        {R"([{"rewards":"2_1001"}])", "ItemConfigLO row 1 rewards: 2_1001: kind, code and"},
        {R"([{"rewards":"99_1_1"}])", "ItemConfigLO row 1 rewards: 99_1_1: 99 not to RewardType"},
        {R"([{"rewards":"2_1_x"}])", "ItemConfigLO row 1 rewards: 2_1_x: x is no number"},
        {R"([5])", "ItemConfigLO row 1 : an object is needed"},
        {R"([{)", "ItemConfigLO: "},
    };
    auto messageOf = [](TableRows rows) -> std::string {
        try {
            WriteTables({&rows, 1}, records);
            return "it was written";
        } catch (const BadTable& error) {
            return error.what();
        }
    };
    // Finding the expected text at position 0 means that the message begins with it; the rest may
    // differ.
    for (auto& [json, message] : cases)
        EXPECT_EQ(messageOf({"ItemConfigLO", json}).find(message), 0u)
            << messageOf({"ItemConfigLO", json});
    EXPECT_EQ(messageOf({"ItmeConfigLO", "[]"}), "ItmeConfigLO: there is no such table");
}

TEST(Tables, RefuseFormulasThatTheClientCouldNotWorkOut)
{
    auto messageOf = [](const char* formula) -> std::string {
        // The first row is always good, so the message must name row 2, where the tried formula
        // stands.
        TableRows rows{
            "ExchangeGoldConfigLO",
            filled(R"([{"rewardGold":"level*2"},{"id":2,"rewardGold":"{0}"}])", formula)};
        try {
            WriteTables({&rows, 1});
            return "it was written";
        } catch (const BadTable& error) {
            return error.what();
        }
    };
    // Trying out a formula may log these before the writer reports it, so they are allowed and not
    // required.
    for (auto error : {"解析出错!", "Config.BadFormula", "fun:", "std.out_of_range"})
        allowError(error);
    EXPECT_EQ(messageOf("max(level,50)"), "it was written");
    // max takes plain arguments: max(level,50) is written, but max(level*2,50) is refused.
    for (auto formula : {"max(level*2,50)", "level*", "level=2", "max(level)", "sum(level,2)"})
        EXPECT_TRUE(messageOf(formula).starts_with(
            filled("ExchangeGoldConfigLO row 2 rewardGold: {0}: ", formula)))
            << messageOf(formula);
    EXPECT_EQ(messageOf("lvl*2"),
              "ExchangeGoldConfigLO row 2 rewardGold: a formula knows nothing but the level");
}

TEST(Tables, ChooseTheVariantOfTheChannel)
{
    // Each variant's content is its own name, which shows the one chosen. In review cn_forcheck
    // wins, otherwise android+cn comes before cn. Where no variant suits, as with tw, the rows of
    // the earlier load stay.
    struct {
        const char* packType;
        bool isReview;
        std::vector<std::string> variants;
        const char* chosen;
    } cases[] = {
        {"", false, {"", "cn", "cn_forcheck"}, ""},
        {"cn", false, {"", "cn", "cn_forcheck", "android+cn"}, "android+cn"},
        {"cn", true, {"", "cn", "cn_forcheck", "android+cn"}, "cn_forcheck"},
        {"c", false, {"", "cn"}, ""},
        {"c", false, {"android+cn", ""}, "android+cn"},
        {"cn", false, {"_forcheck"}, "_forcheck"},
        {"cn", true, {"_forcheck"}, "_forcheck"},
        {"tw", false, {"cn"}, "untouched"},
        {"tw", false, {}, "untouched"},
    };
    for (auto& [packType, isReview, variants, chosen] : cases) {
        // Gives the table known rows first, so that "untouched" can be told from an empty table.
        load({{"ConfigValueLO", R"([{"id":"A","content":"untouched"}])"}});
        // This row must arrive whatever happens to the variants, which shows that the reader still
        // finds the other block after skipping some.
        std::vector<TableRows> rows = {{"FormulaLO", R"([{"id":"next"}])"}};
        for (auto& name : variants)
            rows.push_back(
                {"ConfigValueLO", filled(R"([{"id":"A","content":"{0}"}])", name), name});
        ConfigUtility::packType = packType;
        ConfigUtility::isReview = isReview;
        load(rows);
        // Both settings are static and would otherwise decide which variants later loads take.
        ConfigUtility::packType = "";
        ConfigUtility::isReview = false;
        EXPECT_EQ(ConfigValueLO::Get("A")->content, chosen) << packType << isReview;
        EXPECT_TRUE(FormulaLO::Has("next"));
    }
}

TEST(Tables, AreReplacedByTheNextLoad)
{
    ItemConfigLO::calls.clear();
    ItemConfigLO::Alls.rows.wasLoaded = false;
    // The address is kept to show that a reload changes the contents of the index and not its
    // place, so a reference to it stays good.
    auto index = &ItemConfigLO::GetAll();
    load({{"ItemConfigLO", R"([{"id":1,"name":"old"},{"id":2}])"}});
    // Holds on to a row of the first load, which must stay readable after the table has dropped
    // it.
    auto old = ItemConfigLO::Get(1);
    // A hook that throws is logged, and the load still counts as done.
    expectError("InvokeMethodReturn type:ItemConfigLO name:OnAllLoadEnd");
    expectError("a hook that fails");
    load({{"ItemConfigLO", R"([{"id":13}])"}});
    // The first load calls OnAllLoadEnd alone. The second calls OnReload while the two old rows
    // are still there, then OnAllLoadEnd with the single new one.
    EXPECT_EQ(ItemConfigLO::calls, "end:2 reload:2 end:1 ");
    EXPECT_EQ(&ItemConfigLO::GetAll(), index);
    EXPECT_FALSE(ItemConfigLO::Has(1));
    EXPECT_EQ(old->name, "old");
}

TEST(Tables, ShowTheirTextsInTheCurrentLanguage)
{
    struct Reversed : CNLang {
        std::string To(std::string_view text) const override
        {
            return {text.rbegin(), text.rend()};
        }
    };
    load({{"ItemConfigLO", R"([{"id":1,"name":"abc"},{"id":2,"name":"ab"}])"}});
    auto& name = ItemConfigLO::Get(1)->name;
    Lang::SetLang(std::make_shared<Reversed>());
    // Setting a language changes no text by itself; LangTo does that.
    EXPECT_EQ(name, "abc");
    // The second pass must give "cba" again. It would give "abc" if it translated the shown text
    // and not the original kept in lang.
    for (int i = 0; i < 2; ++i) {
        CsvLoadAll::LangTo(records);
        EXPECT_EQ(name, "cba");
        EXPECT_EQ(name.lang, "abc");
    }
    EXPECT_EQ(ItemConfigLO::Get(2)->name, "ba"); // it is read only now
    load({{"ItemConfigLO", R"([{"id":1,"name":"abc"},{"id":2,"name":"ab"}])"}});
    EXPECT_EQ(ItemConfigLO::Get(1)->name, "abc"); // nobody has translated this one
    Lang::SetLang(Lang::defaultLang);
    CsvLoadAll::LangTo(records);
    EXPECT_EQ(name, "abc");

    std::unordered_set<std::string> texts;
    // GetLang returns its entries in the order of names, so the table is found by its place there.
    size_t place = std::ranges::find(CsvLoadAll::names, "ItemConfigLO") - CsvLoadAll::names.begin();
    auto all = CsvLoadAll::GetLang(records);
    all.at(place).getLang(texts);
    // The original texts are collected, not the translated ones.
    EXPECT_EQ(texts, (std::unordered_set<std::string>{"abc", "ab"}));
    // Of the tables in records, ItemConfigLO alone has a LangText, so it is the one entry with a
    // getLang to call.
    EXPECT_EQ(std::ranges::count_if(all, [](auto& one) { return bool(one.getLang); }), 1);
}

TEST(Tables, MayBeReadWhileTheyAreTranslated)
{
    struct Reading : CNLang {
        std::string To(std::string_view text) const override
        {
            // Walks through the table from inside its own translation, so LangTo must not block
            // readers meanwhile. The originals must still begin with "n" whatever has been
            // translated so far.
            for (auto& [id, row] : ItemConfigLO::GetAll())
                EXPECT_EQ(row->name.lang.substr(0, 1), "n");
            return "new " + std::string(text);
        }
    };
    std::string json;
    for (int id = 20; id < 60; ++id)
        json += filled(R"(,{"id":{0},"name":"n{0}"})", id);
    // substr drops the comma that stands before the first row.
    load({{"ItemConfigLO", "[" + json.substr(1) + "]"}});
    // Reads one row beforehand, so the translation meets a row already in use next to others not
    // yet asked for.
    ItemConfigLO::Get(27);
    Lang::SetLang(std::make_shared<Reading>());
    CsvLoadAll::LangTo(records);
    for (auto& [id, row] : ItemConfigLO::GetAll())
        EXPECT_EQ(row->name, filled("new n{0}", id));
    Lang::SetLang(Lang::defaultLang);
}

TEST(Tables, KeepTheFirstRowOfAKey)
{
    BinaryWriter file;
    // 0C is the block's length, 01 00 one variant without a name, 09 its length and 02 its rows:
    // "A" with "1", then "A" with "2". The other tables get 01 00, a block of one byte with no
    // variants.
    for (auto name : CsvLoadAll::names)
        file.writeBytes(
            unhex(name == "ConfigValueLO" ? "0C 01 00 09 02 01 41 01 31 01 41 01 32" : "01 00"));
    expectError("config: ConfigValue key:A重复了!");
    expectError("the key is there already");
    load(quicklz::compress(file.bytes));
    EXPECT_EQ(ConfigValueLO::Get("A")->content, "1");
    EXPECT_EQ(ConfigValueLO::GetAll().size(), 1u);
}

TEST(Tables, ComeFromTheNamedFileOrTheDefaultOne)
{
    // A reference to the program's own setting, so it has to be cleared again further down.
    auto& name = Tovu::ProgramConfig::Default().configName;
    TableRows rows{"ConfigValueLO", R"([{"id":"A","content":"named"}])"};
    Packs packs;
    name = "Other.bytes";
    // The named file is tried first, then AllConfig.bytes, and only when both are missing does the
    // whole load report failure.
    expectError("configName:Other.bytes config: isReview:False not find!");
    expectError("configName:AllConfig.bytes config: isReview:False not find!");
    expectError("配置表加载失败，没有查找到配置表数据!");
    ConfigUtility::Init({});
    packs.write("Other.bytes", WriteTables({&rows, 1}));
    ConfigUtility::LoadAllConfig();
    EXPECT_EQ(ConfigValueLO::Get("A")->content, "named");
    name.clear();

    rows.json = R"([{"id":"A","content":"review"}])";
    // This time the file lies in the streaming assets and not in a pack, and is read in review.
    files::write(folders().streamingAssets + "/AllConfig.bytes", WriteTables({&rows, 1}));
    ConfigUtility::isReview = true;
    ConfigUtility::LoadAllConfig();
    ConfigUtility::isReview = false;
    EXPECT_EQ(ConfigValueLO::Get("A")->content, "review");

    EXPECT_FALSE(ConfigUtility::ReadConfig("Hot.bytes", {}));
    BinaryWriter block;
    // The block has three parts before its data: length 03, 01 00 for one nameless variant, and
    // its length 01. The reader is then handed the 07.
    block.writeBytes(unhex("03 01 00 01 07"));
    packs.write("Hot.bytes", quicklz::compress(block.bytes));
    int read = 0;
    EXPECT_TRUE(ConfigUtility::ReadConfig(
        "Hot.bytes", {[&](BinaryReader& reader) { read = reader.readByte(); }}));
    EXPECT_EQ(read, 7);
}

TEST(Tables, AFailedLoadLosesNothing)
{
    expectError("config: ItemConfigLO can't be read");
    allowError("assets/Data.awb not find!"); // there is no other file
    allowError("查找内部资源包失败!");
    const TableRows good{"ItemConfigLO", R"([{"id":8}])"};
    // The keys "1" and "01" differ in JSON but are the same number, so the writer lets them pass
    // and the client fails on row 6.
    const TableRows bad{"ItemConfigLO",
                        R"([{"id":5},{"id":6,"levels":{"1":[],"01":[]}},{"id":7}])"};
    ItemConfigLO::Alls.rows.wasLoaded = false;
    ItemConfigLO::calls.clear();
    EXPECT_THROW(load({bad}), FormatError);
    // On a first load the rows before the failing one are kept, and nothing after it is read. No
    // hook runs, as the next line checks.
    EXPECT_TRUE(ItemConfigLO::Has(5) && !ItemConfigLO::Has(6) && !ItemConfigLO::Has(7));
    EXPECT_EQ(ItemConfigLO::calls, "");

    load({good, {"PortalLO", R"([{"id":1}])"}});
    // Now the tables hold rows, so the failed file changes nothing, not even PortalLO, whose own
    // block is good.
    EXPECT_THROW(load({bad, {"PortalLO", R"([{"id":2}])"}}), FormatError);
    EXPECT_TRUE(ItemConfigLO::Has(8) && !ItemConfigLO::Has(5));
    EXPECT_TRUE(PortalLO::Has(1) && !PortalLO::Has(2));
}

/// As a patch for newer programs brings them to one that has not read the table yet.
TEST(Tables, WithOtherColumnsComeFromThePackOfTheInstallation)
{
    allowError("assets/Data.awb not find!"); // but what was downloaded in its place
    expectError("config: ConfigValueLO has other columns in the file");
    expectError("config: ConfigValueLO can't be read");
    TableRows rows{"ConfigValueLO", R"([{"id":"A","content":"installed"}])"};
    // The first patch has a third text, "x", in its row, one column more than the table knows. The
    // second announces two rows but ends after the first.
    for (auto patch : {"0A 01 00 07 01 01 41 01 31 01 78", "08 01 00 05 02 01 41 01 42"}) {
        Packs packs;
        Tovu::Archive::Sources installed;
        installed.emplace_back("Data/AllConfig.bytes",
                               std::make_unique<MemoryStream>(WriteTables({&rows, 1})));
        // The installation's pack holds good rows, and the load must turn to it when the patch
        // does not fit.
        Tovu::Archive::Generate(folders().persistent + "/FullData.awb", std::move(installed));
        BinaryWriter file;
        for (auto name : CsvLoadAll::names)
            file.writeBytes(unhex(name == "ConfigValueLO" ? patch : "01 00"));
        packs.write("AllConfig.bytes", quicklz::compress(file.bytes));
        // Without this the table would count as loaded and might keep its earlier rows instead of
        // going to the other pack.
        ConfigValueLO::Alls.rows.wasLoaded = false;
        ConfigUtility::Init(CsvLoadAll::GetInitAction(records));
        EXPECT_EQ(ConfigValueLO::Get("A")->content, "installed") << patch;
    }
}

TEST(Tables, SurviveDamagedFiles)
{
    allowError("");
    TableRows rows{
        "ItemConfigLO",
        R"([{"id":5,"name":"剑","rewards":"2_1001_5","levels":{"1":[2,3]},"type":"CRUSADE",)"
        R"("limit":7,"points":["3;4",""],"cost":{"hybirds":[{"range":[2,3]}]}},{"id":6}])"};
    Bytes good = WriteTables({&rows, 1}, records), plain = quicklz::decompress(good, 10000);
    auto readers = CsvLoadAll::GetInitAction(records);
    // An exception is a proper answer to a damaged file, so it is swallowed; the test looks for
    // crashes and for memory that runs away.
    auto tryLoad = [&](const Bytes& file) {
        try {
            ConfigUtility::ReadBlocks(file, readers);
        } catch (const std::exception&) {
        }
    };
    // First the compressed bytes are cut off at each length and inverted one at a time, which
    // mostly tries the decompressor.
    for (size_t i = 0; i < good.size(); ++i) {
        tryLoad({good.begin(), good.begin() + i});
        Bytes changed = good;
        changed[i] ^= 0xFF;
        tryLoad(changed);
    }
    // Here the damage is done before compressing, so the file unpacks well and the table reader
    // itself meets the bad bytes.
    for (size_t i = 0; i < plain.size(); ++i) {
        tryLoad(quicklz::compress({plain.data(), i}));
        // 0x01 shifts a count or length by one, 0x7F changes a 7-bit number but keeps its mark for
        // more bytes, and 0xFF flips that mark too.
        for (uint8_t change : {0x01, 0x7F, 0xFF}) {
            Bytes changed = plain;
            changed[i] ^= change;
            tryLoad(quicklz::compress(changed));
        }
    }
    // After all these attempts a good file must still load and replace whatever they left.
    load(good);
    EXPECT_EQ(ItemConfigLO::Get(5)->limit, 7);
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    // Linux gives ru_maxrss in kilobytes, so the bound is 700 * 1024 of them, or 700 MB. It is the
    // peak of the whole process, and a huge damaged count that was given memory would show here.
    EXPECT_LT(usage.ru_maxrss, 700 << 10) << "kilobytes"; // a sanitizer keeps a lot
}

TEST(Tables, KeepWhatTheyHaveWhenARowCannotBeRead)
{
    // Hands bytes straight to the table, without file, block or variant, and returns "good" or the
    // message of the exception.
    auto load = [](std::string_view bytes) -> std::string {
        Bytes file = unhex(bytes);
        BinaryReader reader(file);
        try {
            table<HalfConfigLO>().InitBytes(reader);
            return "good";
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    auto ids = [] {
        std::string all;
        for (auto& [id, row] : HalfConfigLO::GetAll())
            all += filled("{0}:{1} ", id, row->attributes.size());
        return all;
    };
    // A row with id 3 and a text of 7 bytes; the repeated A makes its attributes throw.
    const char* repeated = "03 07 41 3A 31 2C 41 3A 32 "; // "A:1,A:2"
    // Three rows: id 1 with "A:1", id 2 without attributes, and the bad one. As this is the first
    // load, the two good rows stay.
    EXPECT_NE(load(std::string("03 01 03 41 3A 31 02 00 ") + repeated), "good");
    EXPECT_EQ(ids(), "1:1 2:0 ") << "those before it";
    // Row 9 is good but is not taken over, since the table already has rows and the one after it
    // fails.
    EXPECT_NE(load(std::string("02 09 00 ") + repeated), "good");
    EXPECT_EQ(ids(), "1:1 2:0 ") << "a reload comes whole or not at all";
    // The id goes on for more bytes than a 32-bit number can have, so reading it stops with an
    // error.
    EXPECT_EQ(load("01 FF FF FF FF FF FF FF FF FF FF 00"), "Format_Bad7BitInt32");
    EXPECT_EQ(load("01 04 00"), "good");
    EXPECT_EQ(ids(), "4:0 ");
    expectError("config: HalfConfigLO has other columns in the file; it is left as it was");
    // One row, id 5 without attributes, and a 07 that no column claims. Bytes left over mean that
    // the file has other columns, so row 5 is not taken.
    load("01 05 00 07");
    EXPECT_EQ(ids(), "4:0 ") << "the row has one column more";
}

TEST(Tables, TellWhetherAchievementsAreOpen)
{
    // Case and surrounding spaces do not matter. An empty text or a missing row means closed, and
    // "yes" is logged as no flag and also means closed.
    struct {
        const char* content;
        bool isOpen;
    } cases[] = {{"", false}, {"True", true}, {" true ", true}, {"false", false}, {"yes", false}};
    load({{"ConfigValueLO", "[]"}});
    EXPECT_FALSE(ConfigValue::IsGAOpen());
    expectError("no flag: yes");
    for (auto& [content, isOpen] : cases) {
        load({{"ConfigValueLO",
               filled(R"([{"id":"SYSTEM:GOOGLE_ACHIEVEMENT","content":"{0}"}])", content)}});
        EXPECT_EQ(ConfigValue::IsGAOpen(), isOpen) << content;
    }
}

} // namespace TableTest
