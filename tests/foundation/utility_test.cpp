/*
 * Pins down the exact results of the helpers in Utility, from texts for times and sizes to
 * folders, object trees and shaders. Several tests walk a table of inputs and expected results,
 * with limits and malformed cases beside the plain ones. The calendar and the time zone are shared
 * by the whole process, so the tests that change them put them back before they end. An error that
 * a helper logs has to be announced before the call that causes it.
 */
#include "engine/time/calendar.h"
#include "foundation/resources_path.h"
#include "foundation/utility/collections.h"
#include "foundation/utility/colour.h"
#include "foundation/utility/direction.h"
#include "foundation/utility/files.h"
#include "foundation/utility/scene.h"
#include "foundation/utility/text.h"
#include "foundation/utility/time.h"
#include "log_guard.h"
#include "temp_folder.h"
#include "test_engine.h"

#include <gtest/gtest.h>

using namespace XTools;

TEST(Utility, DurationsAndSizesBecomeTexts)
{
    // With false, minutes appear from 60 seconds on and hours from 3600; true forces the minutes.
    // 3725 is 1 * 3600 + 2 * 60 + 5, hence 01:02:05, and the last column drops the seconds. Hours
    // do not wrap at a day: 360000 / 3600 gives 100.
    struct {
        int64_t time;
        const char *text, *withMinutes, *hours;
    } durations[] = {
        {0, "0", "00:00", "00:00"},
        {9, "9", "00:09", "00:00"},
        {10, "10", "00:10", "00:00"},
        {59, "59", "00:59", "00:00"},
        {60, "01:00", "01:00", "00:01"},
        {3599, "59:59", "59:59", "00:59"},
        {3725, "01:02:05", "01:02:05", "01:02"},
        {360000, "100:00:00", "100:00:00", "100:00"},
    };
    for (auto& [time, text, withMinutes, hours] : durations) {
        EXPECT_EQ(Utility::TimeToText(time, false), text);
        EXPECT_EQ(Utility::TimeToText(time, true), withMinutes);
        EXPECT_EQ(Utility::TimeToHHmmText(time), hours);
    }
    // 1024 bytes still count as bytes, but 1048576 is already a megabyte. Just below that, 1048575
    // / 1024 rounds up to 1024.0k.
    struct {
        int64_t bytes;
        const char* text;
    } sizes[] = {{0, "0 b"},           {1024, "1024 b"},   {1025, "1.0k"},
                 {1048575, "1024.0k"}, {1048576, "1.00m"}, {2359296, "2.25m"}};
    for (auto& [bytes, text] : sizes)
        EXPECT_EQ(Utility::ToMb(bytes), text);
}

TEST(Utility, TimeStampsGoByTheBaseOffset)
{
    constexpr int64_t hour = 3600 * calendar::ticksPerSecond;
    // Passes eight hours and one extra hour as offsets. The epoch must read 08:00 and not 09:00,
    // so the extra hour stays out of time stamps.
    calendar::set(calendar::dateTime({2024, 7, 1}), 8 * hour, hour);
    DateTime start = calendar::dateTime({1970, 1, 1, 8});
    EXPECT_EQ(Utility::MsToDateTime(0), start);
    EXPECT_EQ(Utility::SecToDateTimenpc(1), calendar::dateTime({1970, 1, 1, 8, 0, 1}));
    EXPECT_EQ(Utility::ToTimeStamp(start), 0);
    EXPECT_EQ(Utility::ToTimeStamp(Utility::MsToDateTime(1714727222123)), 1714727222123);
    EXPECT_EQ(Utility::MsToDateTime(INT64_MAX), calendar::latest);
    EXPECT_EQ(Utility::SecToDateTimenpc(INT64_MIN), DateTime{});
    calendar::reset();
}

TEST(Utility, ThePlayerReadsTheWallClockOfThatDay)
{
    constexpr int64_t hour = 3600 * calendar::ticksPerSecond;
    // The zone is one hour ahead of UTC, and two from 1 March to 27 October (J60 to J300). The
    // first stamp lies in January and gets no extra hour, the second in July and gets one.
    setenv("TZ", "AAA-1BBB,J60,J300", 1);
    tzset();
    calendar::reset();
    for (auto [stamp, daylightSaving] : {std::pair{1704106800000, 0 * hour}, {1719828000000, hour}})
        EXPECT_EQ(Utility::MsToWallClock(stamp).ticks,
                  Utility::MsToDateTime(stamp).ticks + daylightSaving);
    unsetenv("TZ");
    tzset();
    calendar::reset();
}

TEST(Utility, ColoursAreRead)
{
    // Two hex digits make a channel, read from the offset on. Too few digits give white, as does
    // an offset past the end. A pair that is no number leaves its channel at 1: ggff1e keeps red
    // and reads 1e as 30 / 255.
    struct {
        const char* text;
        int32_t offset;
        Color color;
    } cases[] = {
        {"FF000080", 0, {1, 0, 0, 128 / 255.0f}},
        {"#00FF00", 1, {0, 1, 0, 1}},
        {"#00FF0", 1, {1, 1, 1, 1}},
        {"", 5, {1, 1, 1, 1}},
        {"ggff1e", 0, {1, 1, 30 / 255.0f, 1}},
    };
    for (auto& [text, offset, color] : cases) {
        Color read = Utility::ParseColor(text, offset);
        EXPECT_NEAR(read.r, color.r, 1e-6) << text;
        EXPECT_NEAR(read.g, color.g, 1e-6) << text;
        EXPECT_NEAR(read.b, color.b, 1e-6) << text;
        EXPECT_NEAR(read.a, color.a, 1e-6) << text;
    }
    EXPECT_EQ(Utility::ToColor(Utility::ToString(Color{1, 0.25f, 0, 0.5f})),
              (Color{1, 0.25f, 0, 0.5f}));
    EXPECT_EQ(Utility::ToRect({1, 2.5f, 3, 4}), "1,2.5,3,4");
    EXPECT_EQ(Utility::ToVector2("1, 2,x"), (Vector2{1, 2}));
    EXPECT_THROW(Utility::ToVector4("1,2,3"), std::invalid_argument);
    EXPECT_THROW(Utility::ToVector2("1,x"), std::invalid_argument);
}

TEST(Utility, DirectionsAreAnglesFromTheTop)
{
    // Angles run clockwise from up and stay positive, so left is 270 and not -90. The last vector
    // is a touch longer than 1, where an unclamped arc cosine would give NaN.
    struct {
        Vector2 dir;
        float angle;
    } cases[] = {{{0, 1}, 0},
                 {{1, 0}, 90},
                 {{0, -1}, 180},
                 {{-1, 0}, 270},
                 {{-0.70710678f, 0.70710678f}, 315},
                 {{1.0000001f, 0}, 90}};
    for (auto& [dir, angle] : cases) {
        EXPECT_NEAR(Utility::Angle(dir), angle, 1e-4);
        EXPECT_NEAR(distance(Utility::ToDir(angle), dir), 0, 1e-5);
    }
    EXPECT_NEAR(distance(Utility::ToDir(Vector2{0, 1}, 90), {1, 0}), 0, 1e-5);
}

TEST(Utility, CollectionsAreCompared)
{
    std::vector<int> list{1, 2};
    EXPECT_FALSE(Utility::ArrayRemove(list, -1));
    EXPECT_FALSE(Utility::ArrayRemove(list, 2));
    EXPECT_TRUE(Utility::ArrayRemove(list, 0));
    EXPECT_EQ(list, std::vector<int>{2});

    const std::map<int, std::string> newer{{1, "a"}, {2, "b"}}, older{{2, "B"}, {3, "C"}};
    std::string seen;
    // The calls come in groups, not in key order: shared keys, then those only in newer, then
    // those only in older. So key 2 (bB) is heard before key 1 (+a).
    Utility::Compare(
        newer, older, [&](auto& now, auto& was) { seen += now.second + was.second; },
        [&](auto& entry) { seen += "+" + entry.second; },
        [&](auto& entry) { seen += "-" + entry.second; });
    EXPECT_EQ(seen, "bB+a-C");
    seen.clear();
    Utility::SetAddOrSub(
        std::set<int>{2, 3}, newer, [&](int, auto& value) { seen += "+" + value; },
        [&](int key) { seen += "-" + std::to_string(key); });
    EXPECT_EQ(seen, "+a-3");

    EXPECT_EQ(Utility::SplitURL("a,,b,"), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(Utility::UnionURL({"a", "", "b"}), "a,,b");
    EXPECT_EQ(Utility::UnionURL({}), "");
    // 5 is binary 101. The bit number wraps at 32, so 34 asks for bit 2 again.
    EXPECT_TRUE(Utility::GetBitValue(5, 2));
    EXPECT_TRUE(Utility::GetBitValue(5, 34));
    EXPECT_FALSE(Utility::GetBitValue(5, 1));
}

TEST(Utility, FoldersAreCopiedAndCleared)
{
    TempFolder folder;
    for (auto name : {"from/a", "from/b.txt", "from/sub/c", "to/sub/c", "to/keep", "to.meta"})
        files::write(folder / name, std::string_view(name));
    // The link leads back to the parent of from; following it would walk the same tree over and
    // over.
    std::filesystem::create_symlink(folder.path, folder / "from/loop");

    // The callback may rewrite the target, and false leaves the file out. The folder new has to be
    // created on the way.
    Utility::CopyFolder(folder / "from", folder / "copy", [](std::string& to) {
        if (to.ends_with("/a"))
            to.replace(to.size() - 1, 1, "new/a");
        return !to.ends_with(".txt");
    });
    EXPECT_EQ(files::list(folder / "copy"), (std::vector<std::string>{"new/a", "sub/c"}));

    files::createFolder(folder / "blocked/a");
    // A folder stands where the file a should go. This copy gets past it and still brings sub/c;
    // the next one, whose callback takes a const std::string&, has to throw.
    Utility::CopyFolder(folder / "from", folder / "blocked", [](std::string&) { return true; });
    EXPECT_TRUE(files::isFile(folder / "blocked/sub/c"));
    EXPECT_THROW(Utility::CopyFolder(folder / "from", folder / "blocked",
                                     [](const std::string&) { return true; }),
                 std::system_error);

    Utility::RemoveFile(folder / "from", folder / "to");
    EXPECT_EQ(files::list(folder / "to"), std::vector<std::string>{"keep"});
    // The .meta file beside the folder goes too, and the trailing slash must not hide it.
    Utility::DeleteFolder(folder / "to/");
    EXPECT_FALSE(files::isFolder(folder / "to"));
    EXPECT_FALSE(files::isFile(folder / "to.meta"));
    Utility::DeleteFolder(folder / "none");

    files::createFolder(folder / "held/by");
    files::write(folder / "held/by/it", std::string_view("x"));
    std::filesystem::permissions(folder / "held", std::filesystem::perms(0555));
    EXPECT_NO_THROW(Utility::DeleteFolder(folder / "held/by")); // the folder may stay
    std::filesystem::permissions(folder / "held", std::filesystem::perms(0755));
    EXPECT_FALSE(files::isFile(folder / "held/by/it"));
    EXPECT_EQ(Utility::GetUpdateTempPath("x"), ResourcesPath::LocalTempPath() + "UpdateTemp/x");
}

TEST(Utility, StreamsAreCopiedToTheEnd)
{
    MemoryStream from(Bytes(10, 1)), to;
    Bytes buffer(4);
    EXPECT_TRUE(Utility::CopyStream(from, to, buffer));
    EXPECT_EQ(to.bytes, from.bytes);
    TempFolder folder;
    files::write(folder / "a", std::string_view("abc"));
    FileStream readOnly(folder / "a");
    // The first copy left the stream at its end; from there nothing would be written and no error
    // would come.
    from.seek(0);
    expectError("write");
    EXPECT_FALSE(Utility::CopyStream(from, readOnly, buffer));
}

TEST(Utility, TreesAreHandledAsAWhole)
{
    TestEngine engine;
    SceneObject& root = SceneObject::create("root");
    for (auto name : {"a", "b", "c"})
        SceneObject::create(name, &root);
    Utility::SetLayer(&root, 5);
    Utility::SetLayer(nullptr, 5);
    EXPECT_EQ(root.child(2)->layer(), 5);
    Utility::DestroyChildren(root);
    EXPECT_EQ(root.childCount(), 0u);
}

TEST(Utility, ShadersAreSwappedByName)
{
    Material material(Shader::find("UI/Default")), empty;
    // A null entry and a material without a shader must be passed over. Replacing twice must not
    // add the suffix twice, and restoring removes only the suffix it is given.
    std::vector<Material*> materials{&material, nullptr, &empty};
    Utility::RelpaceShader(materials, " Grey");
    EXPECT_EQ(material.shader()->name(), "UI/Default Grey");
    Utility::RelpaceShader(materials, " Grey");
    Utility::RestoreShader(materials, " None");
    EXPECT_EQ(material.shader()->name(), "UI/Default Grey");
    Utility::RestoreShader(materials, " Grey");
    EXPECT_EQ(material.shader()->name(), "UI/Default");
}
