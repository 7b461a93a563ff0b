/*
 * Follows table text from raw bytes to typed cells and back. CsvReader splits text into rows,
 * KeyCsvReader adds a lookup of columns by the names in a key row, and Util parses single cells
 * and writes rows. Bad input is mostly logged and replaced by a default, so the tests announce the
 * error and then check what is returned.
 */
#include "foundation/codes/escapes.h"
#include "foundation/values/csv_reader.h"
#include "foundation/values/csv_util.h"
#include "hex.h"
#include "log_guard.h"
#include "temp_folder.h"

#include <gtest/gtest.h>

using namespace CsvCommon;
using Rows = std::vector<Row>;

namespace {

Rows rowsOf(const CsvReader& reader)
{
    Rows rows;
    reader.ForEach([&](int32_t, const Row& row) { rows.push_back(row); });
    return rows;
}

} // namespace

TEST(Csv, TheTwoLoadersDiffer)
{
    // Reading by line skips // lines, keeps empty lines as empty rows and joins a quoted cell
    // without its line break. Reading by character keeps // lines, drops empty ones and keeps the
    // break. Both leave the quotes in the cell, drop an empty cell at the end of a row and let an
    // unclosed quote run to the end of the text.
    struct {
        const char* text;
        Rows byLine, byCharacter;
    } cases[] = {
        {"a,,b\r\nc,\n", {{"a", "", "b"}, {"c"}}, {{"a", "", "b"}, {"c"}}},
        {"//a\n/\n\n,a", {{"/"}, {}, {"", "a"}}, {{"//a"}, {"/"}, {"", "a"}}},
        {"x\"a\nb\",c\nd", {{"x\"ab\"", "c"}, {"d"}}, {{"x\"a\nb\"", "c"}, {"d"}}},
        {"\"open\n\nend", {{"\"openend"}}, {{"\"open\n\nend"}}},
        {"a\\nb,\\ n", {{"a\nb", "\\ n"}}, {{"a\nb", "\\ n"}}},
        {"", {}, {}},
    };
    for (auto& [text, byLine, byCharacter] : cases) {
        CsvReader reader;
        reader.Load(text, ',');
        EXPECT_EQ(rowsOf(reader), byLine) << text;
        reader.LoadByText(text, ',');
        EXPECT_EQ(rowsOf(reader), byCharacter) << text;
    }
}

TEST(Csv, FilesAreFoundInTheWorkFolder)
{
    TempFolder folder;
    files::write(folder / "list.csv", std::string_view("\xEF\xBB\xBFid\tname\tid\n1\tA\n"));
    KeyCsvReader reader(folder.path);
    EXPECT_TRUE(reader.LoadFile("list.csv", '\t'));
    expectError("Key:id Repeat!");
    // Row 0 names the columns. The second id is reported and the first keeps its index, 0.
    reader.generateKey(0);
    EXPECT_EQ(reader.GetIndex("name"), 1);
    EXPECT_EQ(reader.TryIndex("id"), 0);
    expectError("file:" + folder.path + "/list.csv key:x not fild!");
    EXPECT_EQ(reader.GetIndex("x"), -1);
    EXPECT_EQ(reader.GetXCount(1), 2);
    EXPECT_EQ(reader.GetXCount(-1), 0);

    // With true the file is appended: 2 + 2 rows, and the keys stay valid. The plain Load below
    // replaces everything, keys included.
    EXPECT_TRUE(reader.LoadFile("list.csv", '\t', true));
    EXPECT_EQ(reader.YCount(), 4);
    EXPECT_EQ(reader.TryIndex("name"), 1);
    reader.Load("a", ',');
    EXPECT_EQ(reader.TryIndex("name"), -1);
    expectError("file:none.csv not find!");
    EXPECT_FALSE(reader.LoadFile("none.csv", '\t'));
}

TEST(Csv, BytesBecomeValidText)
{
    // The leading byte order mark is dropped, and FF, which cannot occur in UTF-8, becomes the
    // replacement character.
    MemoryStream stream(unhex("EF BB BF 61 FF 2C E4 B8 AD"));
    CsvReader reader;
    reader.LoadStream(stream, ',');
    EXPECT_EQ(rowsOf(reader), (Rows{{"a\uFFFD", "中"}}));
}

TEST(Csv, AFailingRowDoesNotEndTheWalk)
{
    CsvReader reader;
    reader.Load("1\n2\n3", ',');
    int heard = 0;
    expectError("second");
    expectError("out_of_range");
    // Starts at row 1, which throws; row 2 is counted, and index 3 lies past the three rows and is
    // logged as out_of_range.
    reader.ForEach(
        [&](int32_t index, const Row&) {
            if (index == 1)
                throw std::runtime_error("second");
            ++heard;
        },
        1, 4);
    EXPECT_EQ(heard, 1);
}

TEST(Csv, CellsBecomeValues)
{
    EXPECT_EQ(Util::IntParse("", 7), 7);
    EXPECT_EQ(Util::IntParse(" -12 "), -12);
    EXPECT_EQ(Util::LongParse("9000000000"), 9000000000);
    EXPECT_EQ(Util::FloatParse("1.5"), 1.5f);
    expectError("int.TryParse Error! str:12a");
    EXPECT_EQ(Util::IntParse("12a", 7), 7);
    expectError("long.TryParse Error! str : x");
    EXPECT_EQ(Util::LongParse("x"), 0);
    expectError("float.TryParse Error! str : y");
    EXPECT_EQ(Util::FloatParse("y", 2), 2);
    for (auto text : {"0", "false", "FALSE", "False", "0x"})
        EXPECT_FALSE(Util::BoolParse(text, true)) << text;
    for (auto text : {"1", "no", "yes"})
        EXPECT_TRUE(Util::BoolParse(text)) << text;
    // An empty part counts as 0. A wholly empty text gives no floats, yet one false for bools.
    EXPECT_EQ(Util::IntsParse("1||3", '|'), (std::vector<int32_t>{1, 0, 3}));
    EXPECT_TRUE(Util::FloatsParse("", '|').empty());
    EXPECT_EQ(Util::BoolsParse("", '|'), std::vector<Flag>{false});
    EXPECT_EQ(Util::JosnObjParse<std::vector<int32_t>>("[1,2]"), (std::vector<int32_t>{1, 2}));
    expectError("str:[1 type:");
    allowError("BadJson");
    EXPECT_TRUE(Util::JosnObjParse<std::vector<int32_t>>("[1").empty());
    EXPECT_EQ(readEscapes("a\\nb\\rc\\t"), "a\nb\rc\\t");
}

TEST(Csv, WhatIsWrittenIsReadBack)
{
    const Rows rows{{"a", "", "b"}, {}, {"中文"}};
    EXPECT_EQ(Util::Write(rows, ','), "a,,b\n\n中文\n");
    CsvReader reader;
    // Needs the loader by line, since the one by character would lose the empty second row.
    reader.Load(Util::Write(rows, ','), ',');
    EXPECT_EQ(rowsOf(reader), rows);
}
