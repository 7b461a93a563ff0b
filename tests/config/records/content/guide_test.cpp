/*
 * Checks how guide texts become steps and limits, how a condition reports that its state has
 * changed, and how talks are read from packed bytes. The condition checks depend on their order,
 * because each Check is compared with the one before.
 */
#include "config/records/content/guide.h"

#include "config/column.h"
#include "config/needs.h"
#include "config/records/content/condition.h"
#include "config/records/content/talk.h"
#include "engine/files/json.h"
#include "hex.h"

#include <gtest/gtest.h>

using namespace Config;

TEST(Guides, ReadTheirSteps)
{
    auto read = [](const char* text) { return toJson(GuideOperats::ReaderBinary(text).operats); };
    // The empty step between two bars is dropped, the third part b is ignored, and wait gets an
    // empty parameter.
    EXPECT_EQ(read("click;bag||drag;a;b|wait"),
              R"([{"type":"click","param":"bag"},{"type":"drag","param":"a"},)"
              R"({"type":"wait","param":""}])");
    EXPECT_EQ(read(""), "[]");
    EXPECT_FALSE(GuideLimit::Init(""));
    EXPECT_EQ(toJson(*GuideLimit::Init("level;10;x")), R"({"type":"level","param":10})");
    EXPECT_EQ(GuideLimit::Init("level")->param, 0);
    EXPECT_ANY_THROW(GuideLimit::Init("level;x"));
}

TEST(Conditions, TellWhatIsNew)
{
    int32_t level = 10;
    needs::player = [&] { return needs::Player{.level = level}; };
    ConditionSettingLO row;
    row.onlyPlayerLevel = 10;
    EXPECT_FALSE(row.isCurrentOpen());
    EXPECT_TRUE(row.isCanOpen());
    EXPECT_TRUE(row.Check());
    EXPECT_FALSE(row.Check());
    EXPECT_TRUE(row.isCurrentOpen());
    level = 9;
    EXPECT_TRUE(row.Check());
    EXPECT_FALSE(row.isCurrentOpen());
}

TEST(Talks, ReadAsColumns)
{
    // 03 counts the COMPLETE talks, and a leading 01 or 00 tells whether each is there: 01 05 01
    // 61 is left, npc 5, "a". The last 00 is the empty VALID list.
    Bytes bytes = unhex("01 03 01 01 05 01 61 00 01 00 06 00 00");
    BinaryReader reader(bytes);
    EXPECT_EQ(toJson(readColumn<std::optional<TaskTalkLO>>(reader)),
              R"({"COMPLETE":[{"isLeft":true,"npcId":5,"talk":"a"},null,)"
              R"({"isLeft":false,"npcId":6,"talk":""}],"VALID":[]})");
    EXPECT_EQ(reader.left(), 0u);
}
