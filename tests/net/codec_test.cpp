/*
 * Pins down the bytes that Transfer writes and reads, and what becomes of input that is malformed
 * or doesn't fit its target. The fixture gives a fresh Transfer a small schema, to which a test
 * may add types before it encodes or decodes, since records and enumerations travel as codes of
 * that schema. Bytes are decoded either into an Any, which takes the kind that arrives, or into a
 * typed target that may already hold values. The calendar's zone and StringProxy::autoCompress
 * outlive a Transfer, so whoever changes them sets them back.
 */
#include "hex.h"
#include "log_guard.h"

#include "engine/text/text.h"
#include "engine/time/calendar.h"
#include "foundation/values/netenums.h"
#include "net/messages/equip.h"
#include "net/messages/result.h"
#include "net/messages/store.h"
#include "net/messages/task.h"
#include "net/protocol_helper.h"

#include <gtest/gtest.h>

using namespace TQ;
using namespace TQ::NetProto;
using codec::Fit;

namespace {

struct Pair {
    int32_t a = 0;
    std::string b;
    bool operator==(const Pair&) const = default;
    REFLECT(Pair, a, b)
};

// Several fields start with values other than zero or empty, so that a test can tell a field that
// was left alone from one that was written.
struct Wide {
    int32_t number = 1;
    int64_t wide = 2;
    int8_t narrow = 3;
    double exact = 4;
    std::string text = "old";
    std::vector<int32_t> list{1};
    Array<int32_t> array{1, 2};
    OrderedMap<int16_t, int32_t> map;
    std::vector<Pair> pairs;
    Shared<Pair> pair;
    Quality quality = Quality::RED;
    Any any;
    REFLECT(Wide, number, wide, narrow, exact, text, list, array, map, pairs, pair, quality, any)
};

// Joins the type with a maker of new shared instances, needed when a record is read without a
// target. The schema keeps the address of this object, so it has to outlive the Transfer.
const ProtoType pairType{&typeOf<Pair>(), [] { return Any(std::make_shared<Pair>()); }};
const ProtoType wideType{&typeOf<Wide>(), [] { return Any(std::make_shared<Wide>()); }};

/// Pair is type 7 and Wide, without some fields and with a stranger, type 8.
struct CodecTest : testing::Test {
    CodecTest()
    {
        calendar::set({}, 2 * 3600 * calendar::ticksPerSecond);
        add(7, "a.b.Pair", {"a", "b"}, &pairType);
        // On the wire an enumeration is its code and the position in this list: GREEN, the third
        // name, becomes 50 03 02.
        transfer.desc.add(EnumDef::valueOf(3, "a.b.Quality", {"BLACK", "WHITE", "GREEN"}));
    }
    ~CodecTest() { calendar::reset(); }

    // The names in fields set the order of the values on the wire. A null client stands for a type
    // that the schema knows but no class represents.
    void add(int32_t code, std::string name, const std::vector<std::string>& fields,
             const ProtoType* client)
    {
        auto def = TypeDef::valueOf(code, std::move(name), fields);
        def.client = client;
        transfer.desc.add(std::move(def));
    }
    Any decode(std::string_view bytes)
    {
        Any value;
        transfer.Decode(unhex(bytes), typeOf<Any>(), &value);
        return value;
    }
    // The answer is about the value as a whole: a list that had to leave out an item still counts
    // as Stored.
    template <class T>
    Fit decodeInto(T& target, std::string_view bytes)
    {
        return transfer.Decode(unhex(bytes), typeOf<T>(), &target);
    }

    Transfer transfer;
};

std::string repeated(std::string_view part, int times)
{
    std::string all;
    for (int i = 0; i < times; ++i)
        all += std::string(part) + " ";
    return all;
}

} // namespace

TEST_F(CodecTest, WritesAndReadsTheBytesOfThePeer)
{
    AnyMap map;
    map["a"] = 1;
    // Seconds since the Unix epoch, as a date in the fixture's zone. Encode takes the 7200 seconds
    // off again, so local(10) is written as A0 0A.
    auto local = [](int64_t seconds) {
        return DateTime{calendar::unixEpoch + (seconds + 7200) * calendar::ticksPerSecond};
    };
    // The high half of the first byte is the kind. For integers the low half is 1 for 32 bits or 2
    // for 64, plus 8 if a negative's magnitude follows. A small magnitude is one byte; a larger
    // one has a prefix of 80 plus its number of bytes, highest first, so 300 becomes 82 01 2C.
    // Texts are numbered from 1 as they first appear, the empty one too, and E1 with that number
    // repeats one.
    struct {
        const char* what;
        Any value;
        const char* bytes;
    } cases[] = {
        {"none", {}, "01"},
        {"false", false, "20"},
        {"true", true, "21"},
        {"zero", 0, "11 00"},
        {"small", 5, "11 05"},
        {"one byte behind a prefix", 200, "11 81 C8"},
        {"two bytes", 300, "11 82 01 2C"},
        {"three bytes", 65536, "11 83 01 00 00"},
        {"largest", INT32_MAX, "11 84 7F FF FF FF"},
        {"negative", -1, "19 01"},
        {"smallest has no magnitude", INT32_MIN, "19 00"},
        {"64 bits stay 64 bits", int64_t{0}, "12 00"},
        {"beyond 32 bits", int64_t{1} << 32, "12 85 01 00 00 00 00"},
        {"smallest of 64 bits", INT64_MIN, "1A 00"},
        {"float", 1.5f, "13 3F C0 00 00"},
        {"double", 1.0, "14 3F F0 00 00 00 00 00 00"},
        {"empty text is not none", "", "E0 00"},
        {"text", "abc", "E0 03 61 62 63"},
        {"text beyond ASCII", "中", "E0 03 E4 B8 AD"},
        {"repeated text", AnyList{"abc", "", "abc", ""}, "90 04 E0 03 61 62 63 E0 00 E1 01 E1 02"},
        {"bytes", Bytes{1, 2}, "B0 02 01 02"},
        {"list", AnyList{1, 2}, "90 02 11 01 11 02"},
        {"map", map, "C0 01 E0 01 61 11 01"},
        {"date", local(10), "A0 0A"},
        {"enumeration", Quality::GREEN, "50 03 02"},
        {"record", std::make_shared<Pair>(Pair{1, "x"}), "F0 07 02 11 01 E0 01 78"},
    };
    for (auto& [what, value, bytes] : cases) {
        EXPECT_EQ(hex(transfer.Encode(value)), bytes) << what;
        Any back = decode(bytes);
        if (auto pair = value.as<Pair>())
            EXPECT_EQ(*back.as<Pair>(), *pair);
        else
            EXPECT_EQ(back, value) << what;
    }
}

TEST_F(CodecTest, WritesWhatItNeverReads)
{
    struct {
        const char* what;
        Any value;
        const char* bytes;
    } cases[] = {
        {"array", Array<int32_t>{1, 2}, "D0 02 11 01 11 02"},
        {"narrow integers", AnyList{uint8_t{200}, int16_t{-1}, uint16_t{1}, uint32_t(-1)},
         "90 04 11 81 C8 19 01 11 01 19 01"},
        {"a date before the epoch", DateTime{}, "A0 00"},
        {"a record by value, by pointer, and none", AnyList{Pair{1, "x"}, Shared<Pair>()},
         "90 02 F0 07 02 11 01 E0 01 78 01"},
    };
    for (auto& [what, value, bytes] : cases)
        EXPECT_EQ(hex(transfer.Encode(value)), bytes) << what;
}

TEST_F(CodecTest, PacksLongTextsIfAsked)
{
    // Turned off again right after Encode, or the texts of later tests would be packed as well.
    // Reading needs no switch: the text after the list's 90 02 starts with E2 instead of E0.
    codec::StringProxy::autoCompress = true;
    std::string text(100, 'a');
    Bytes bytes = transfer.Encode(AnyList{text, text});
    codec::StringProxy::autoCompress = false;
    EXPECT_EQ(bytes[2], 0xE2);
    EXPECT_LT(bytes.size(), 60u);
    EXPECT_EQ(decode(hex(bytes)), Any(AnyList{text, text}));
}

TEST_F(CodecTest, RefusesWhatIsMalformed)
{
    add(9, "a.b.Unbound", {"a"}, nullptr);
    // Numbers in the messages are decimal: 30 in hex is 48, and 63 is 99. A huge count is no error
    // by itself; the list that announces 7F FF FF FF items fails because one byte is left.
    struct {
        const char* what;
        std::string bytes;
        const char* error;
    } cases[] = {
        {"unknown kind", "30", "类型[48]无效"},
        {"kind without high half", "02", "类型[2]无效"},
        {"number without width", "10 00", "无效的标记[0]无效"},
        {"flag that is neither", "22", "BOOLEAN 类型[Boolean], 无效的标记[2]无效"},
        {"five bytes for 32 bits", "11 85 01 02 03 04 05",
         "最大的变长整数位数[4], 当前位数[5]无效"},
        {"integer cut off", "11 85 01", "the data end too early"},
        {"text cut off", "E0 05 61", "the data end too early"},
        {"huge list", "90 84 7F FF FF FF 01", "the data end too early"},
        {"huge map", "C0 84 FF FF FF FF 01", "the data end too early"},
        {"reference to nothing", "E1 00", "texts have keys from 1"},
        {"unknown record", "F0 63 00", "类型定义[99]无效"},
        {"record without a class", "F0 09 00", "type:a.b.Unbound not find!"},
        {"more fields than the schema has", "F0 07 03 01 01 01", "vector"},
        {"unknown enumeration", "50 63 00", "枚举类型[99]不存在"},
        {"enumeration value beyond the names", "50 03 03", "vector"},
        {"date beyond the calendar", "A0 88 7F FF FF FF FF FF FF FF", "a date beyond the calendar"},
        {"empty", "", "Position:1, Limit:0 Out of range!!"},
        {"too deep", repeated("90 01", 65) + "11 01", "the data end too early"},
    };
    for (auto& [what, bytes, text] : cases) {
        try {
            decode(bytes);
            ADD_FAILURE() << what << " passed";
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(text), std::string::npos)
                << what << ": " << error.what();
        }
    }
    // The limit is exact: 64 nested lists are read, the 65 in the table are not.
    EXPECT_EQ(decode(repeated("90 01", 64) + "11 01").kind(), Kind::List);
}

TEST_F(CodecTest, BoundsWhatASmallMessageUnfoldsTo)
{
    // After the first, each text is a repeat of two bytes, E1 01, that unfolds to 1000 characters.
    // So the bound must count what comes out, not what arrives.
    AnyList many(70'000, std::string(1000, 'x')); // 70 MB of 140 KB
    EXPECT_THROW(decode(hex(transfer.Encode(many))), EndOfStream);

    codec::StringProxy::autoCompress = true;
    AnyList packed; // 70 MB in 700 KB
    // A different character for each text rules out repeats, so here packing alone makes the
    // message small.
    for (char c = 0; c < 70; ++c)
        packed.push_back(std::string(1 << 20, c));
    Bytes body = transfer.Encode(packed);
    codec::StringProxy::autoCompress = false;
    // The list can't be stored here, yet reading past it still takes in the texts, so the bound
    // must hold on this path too.
    int32_t misfit = 0; // which keeps nothing but their keys
    EXPECT_ANY_THROW(transfer.Decode(body, typeOf<int32_t>(), &misfit));
}

TEST_F(CodecTest, RefusesToWriteWhatTheSchemaLacks)
{
    // Wide has no field for the second name, so it can't be written by this definition.
    add(8, "a.b.Wide", {"number", "stranger"}, &wideType);
    EXPECT_THROW(transfer.Encode(TaskVo{}), FormatError);
    EXPECT_THROW(transfer.Encode(TaskState::SHOW), FormatError);
    EXPECT_THROW(transfer.Encode(Wide{}), FormatError);
    EXPECT_THROW(transfer.Encode(int8_t{1}), FormatError);
    // A list that contains itself must end in an exception, not in endless recursion. It also owns
    // itself, so it is freed only because it is cleared below.
    auto loop = std::make_shared<AnyList>();
    loop->push_back(loop);
    EXPECT_THROW(transfer.Encode(loop), EndOfStream);
    loop->clear();
    EXPECT_EQ(hex(transfer.Encode("next")), "E0 04 6E 65 78 74"); // nothing half-written stays
}

TEST_F(CodecTest, FillsWhatIsThere)
{
    Wide target;
    target.map[5] = 6;
    // Values arrive in this order, not in that of Wide's declaration; the rows of bytes below
    // follow it.
    add(8, "a.b.Wide", {"list", "array", "map", "pair", "text", "any", "quality", "pairs"},
        &wideType);
    expectError("value:int src:"); // key 5 is there already
    expectError("Pair src:");
    auto fit = decodeInto(target, "F0 08 08 "
                                  "90 02 11 02 11 03 "             // a list grows
                                  "90 01 11 07 "                   // an array is replaced
                                  "C0 02 11 05 11 09 11 08 11 01 " // a map keeps what it has
                                  "F0 07 01 11 04 "                // a record is made and filled
                                  "01 "                            // none changes nothing
                                  "90 01 F0 07 02 11 01 E0 01 78 "
                                  "50 03 01 "
                                  "90 02 F0 07 02 11 02 E1 01 01"); // no record by value is none
    EXPECT_EQ(fit, Fit::Stored);
    EXPECT_EQ(target.list, (std::vector<int32_t>{1, 2, 3}));
    EXPECT_EQ(target.array, (Array<int32_t>{7}));
    EXPECT_EQ(target.map.size(), 2u);
    EXPECT_EQ(target.map[5], 6);
    EXPECT_EQ(target.map[8], 1);
    EXPECT_EQ(target.pair->a, 4);
    EXPECT_EQ(target.text, "old");
    EXPECT_EQ(target.any.get<AnyList>()->at(0).as<Pair>()->b, "x");
    EXPECT_EQ(target.quality, Quality::WHITE);
    // The \"x\" came as E1 01, a repeat of the text first read inside any: the numbering spans the
    // whole message.
    EXPECT_EQ(target.pairs, (std::vector<Pair>{{2, "x"}}));
}

TEST_F(CodecTest, KeepsAFieldThatTheValueDoesNotFit)
{
    struct {
        const char* field;
        const char* bytes;
        const char* error;
    } cases[] = {
        {"wide", "11 05", "name:wide type:long"}, // 32 bits are not widened
        {"narrow", "11 05", "name:narrow type:signed char"},
        {"exact", "11 05", "name:exact type:double"},
        {"number", "E0 01 61", "name:number type:int"},
        {"text", "90 01 F0 63 01 11 01", "name:text type:"}, // whatever it is, it is read past
        {"stranger", "C0 01 E0 01 61 F0 63 01 E0 01 62", "name:stranger not find field!"},
        {"pair", "90 01 11 01", "name:pair type:"},
        {"quality", "11 01", "name:quality type:"},
    };
    int32_t code = 100;
    for (auto& [field, bytes, error] : cases) {
        // Codes run from 101 to 108, so each fits the single byte written below. No class is
        // needed because the caller supplies the target.
        add(++code, filled("a.b{0}.Wide", code), {field, "array"}, nullptr);
        expectError(error);
        Wide target;
        // What follows is read as ever; the texts inside have taken their keys.
        decodeInto(target, filled("F0 {0} 02 {1} 90 01 11 09", hex(Bytes{uint8_t(code)}), bytes));
        // The array follows the misfit, so it comes out right only if exactly that field's bytes
        // were passed over.
        EXPECT_EQ(target.array, (Array<int32_t>{9})) << field;
        EXPECT_EQ(target.wide, 2);
        EXPECT_EQ(target.number, 1);
        EXPECT_EQ(target.text, "old");
        EXPECT_EQ(target.pair, nullptr);
        EXPECT_EQ(target.quality, Quality::RED);
    }
}

TEST_F(CodecTest, ConvertsItemsButNotFields)
{
    std::vector<double> list;
    EXPECT_EQ(decodeInto(list, "90 02 11 05 14 3F F0 00 00 00 00 00 00"), Fit::Stored);
    EXPECT_EQ(list, (std::vector<double>{5, 1}));
    std::vector<uint8_t> never; // bytes have a kind of their own
    EXPECT_EQ(decodeInto(never, "B0 02 01 02"), Fit::Stored);
    OrderedMap<int16_t, Any> map;
    EXPECT_EQ(decodeInto(map, "C0 01 19 01 11 05"), Fit::Stored);
    EXPECT_EQ(map.at(-1), Any(5));

    expectError("value:int src:");
    std::vector<int32_t> strict{7};
    EXPECT_EQ(decodeInto(strict, "90 03 11 01 E0 00 11 02"), Fit::Stored);
    EXPECT_EQ(strict, (std::vector<int32_t>{7, 1, 2}));
    OrderedMap<int32_t, int32_t> entries;
    // Key 1 has a text as its value and key 4 has none, so both entries are dropped. Both halves
    // of a bad entry must still be read, or 2 and 3 would no longer form a pair.
    EXPECT_EQ(decodeInto(entries, "C0 03 11 01 E0 00 11 02 11 03 11 04 01"), Fit::Stored);
    EXPECT_EQ(entries, (OrderedMap<int32_t, int32_t>{{2, 3}}));
}

TEST_F(CodecTest, ReadsAReplyIntoTheWrapperOfItsContent)
{
    auto result = Help::Get("Result");
    add(300, "x.Result", {"content", "code"}, result);
    Result<Pair> reply;
    EXPECT_EQ(decodeInto(reply, "F0 82 01 2C 02 F0 07 02 11 05 E0 01 78 19 03"), Fit::Stored);
    EXPECT_EQ(reply.code, -3);
    EXPECT_EQ(reply.content->a, 5);
    EXPECT_EQ(hex(transfer.Encode(reply)), "F0 82 01 2C 02 F0 07 02 11 05 E0 01 78 19 03");
    Result<Pair> empty;
    decodeInto(empty, "F0 82 01 2C 02 01 11 00");
    EXPECT_TRUE(empty.isSucc());
    EXPECT_EQ(empty.content, nullptr);
}

TEST(Records, AreFoundByTheServersNames)
{
    // GetByDef accepts a name with or without its package, while Get finds nothing under the full
    // one.
    EXPECT_EQ(Help::GetByDef("a.b.EquipVo")->type, &typeOf<EquipVo>());
    EXPECT_EQ(Help::GetByDef("EquipVo"), Help::Get("EquipVo"));
    EXPECT_EQ(Help::GetByDef("a.b.Nobody"), nullptr);
    EXPECT_EQ(Help::Get("a.b.EquipVo"), nullptr);
    EXPECT_EQ(Help::Get("Quality")->type, &typeOf<Quality>());
    EXPECT_EQ(StoreNodeVo().nextRefreshDate, -1);
}
