/*
 * Checks how options and cached records travel between memory and JSON files in the writable
 * folder, and what is left in memory when a file is absent, partial or broken. The fixture gives
 * each test an engine and direct access to the files, so both sides of a load or save can be
 * compared. The options and the per-player records are static, so tests clear or replace them
 * before loading again. The screen's size limits are tested here too.
 */
#include "app/cache_data.h"
#include "app/game_quality.h"
#include "engine/draw/screen.h"
#include "engine/platform/device.h"
#include "log_guard.h"
#include "test_engine.h"

#include <gtest/gtest.h>

namespace Diary {

struct Page {
    std::string title;
    std::vector<int32_t> marks;
    REFLECT(Page, title, marks)
};

} // namespace Diary

using namespace TQ;
using Diary::Page;

namespace {

struct Settings : testing::Test {
    static std::string file(const std::string& name)
    {
        return files::readText(ResourcesPath::WritePath() + name).value_or("none");
    }
    static void write(const std::string& name, std::string_view text)
    {
        files::write(ResourcesPath::WritePath() + name, text);
    }

    TestEngine engine;
};

} // namespace

TEST_F(Settings, TheFirstRunWritesTheDevicesLanguage)
{
    // Without a file, Load returns false but saves the defaults at once. Device language 6 becomes
    // lang 40 in them.
    device::settings().language = 6;
    EXPECT_FALSE(GameQuality::Load());
    EXPECT_EQ(file("GameQuality"),
              R"({"isOpenMusic":true,"musicVolume":1.0,)"
              R"("isOpenMusicEffect":true,"musicEffectVolume":1.0,"lang":40})");
    device::settings().language = 3; // Basque
    GameQuality::Clear();
    EXPECT_FALSE(GameQuality::Load());
    EXPECT_EQ(GameQuality::current.lang, 42);
    GameQuality::current.musicVolume = 0.25f;
    GameQuality::Save();
    // Wipes the value in memory, so the 0.25 below can come from nowhere but the file.
    GameQuality::current = {};
    EXPECT_TRUE(GameQuality::Load());
    EXPECT_EQ(GameQuality::current.musicVolume, 0.25f);
}

TEST_F(Settings, WhatTheFileDoesNotHoldIsAsBefore)
{
    device::settings().language = 23;
    write("GameQuality", R"({"lang":10})");
    EXPECT_TRUE(GameQuality::Load());
    EXPECT_EQ(GameQuality::current.lang, 10);
    EXPECT_EQ(GameQuality::current.musicVolume, 1);

    expectError("BadJson");
    // The text breaks off after a complete member, yet isOpenMusic stays true: nothing is taken
    // from a file that fails to parse.
    write("GameQuality", R"({"isOpenMusic":false,)");
    EXPECT_TRUE(GameQuality::Load());
    EXPECT_TRUE(GameQuality::current.isOpenMusic);
    EXPECT_EQ(GameQuality::current.lang, 23);
    EXPECT_EQ(file("GameQuality"), R"({"isOpenMusic":false,)"); // until somebody saves
}

TEST_F(Settings, AFailedSaveIsLogged)
{
    GameQuality::Load();
    files::remove(GameQuality::save_file());
    // A folder in the file's place makes the write fail.
    files::createFolder(GameQuality::save_file() + "/in the way");
    expectError("GameQuality");
    GameQuality::Save();
}

TEST_F(Settings, TheScreenKeepsItsProportions)
{
    // 2160x3840 is halved and 600x400 grows by 1.08 on both sides. 1000x1921 shrinks by 1920/1921,
    // and the width of 999.48 becomes 999.
    struct {
        Vector2 screen, expected;
    } cases[] = {{{720, 1280}, {720, 1280}},
                 {{2160, 3840}, {1080, 1920}},
                 {{600, 400}, {648, 432}},
                 {{1000, 1921}, {999, 1920}}};
    for (auto& [screen, expected] : cases)
        EXPECT_EQ(GameQuality::GetResolutionSize(screen), expected) << screen.x;
    Vector2 before = screen::size();
    screen::setSize({2160, 3840});
    GameQuality::SetResolution();
    EXPECT_EQ(screen::size(), Vector2(1080, 1920));
    screen::setSize(before);
}

TEST_F(Settings, ADeviceCacheFallsBackToThePreferences)
{
    LocalCacheData<Page> cache;
    EXPECT_TRUE(cache.TryInit());
    EXPECT_EQ(cache.data.title, "");
    EXPECT_EQ(file("Page.json"), "none");
    preferences::set("local_cache_data_TQ.LocalCacheData<Diary.Page>", R"({"title":"old"})");
    cache.Init();
    EXPECT_EQ(cache.data.title, "old");
    cache.data.marks = {3, 4};
    cache.Save();
    EXPECT_EQ(file("Page.json"), R"({"title":"old","marks":[3,4]})");
    preferences::set(cache.key(), "{}");
    cache.Init();
    EXPECT_EQ(cache.data.title, "old");

    write("Page.json", "[");
    // TryInit reports the broken text by its result and leaves an empty record; Init logs two
    // errors for it.
    EXPECT_FALSE(cache.TryInit());
    EXPECT_EQ(cache.data.title, "");
    expectError("type Diary.Page Parser error!");
    expectError("BadJson");
    cache.Init();
}

TEST_F(Settings, EachPlayerHasACacheOfHisOwn)
{
    int64_t player = 5;
    // The lambda reads the variable at each call, so assigning to it acts as a login.
    needs::player = [&] { return needs::Player{player}; };
    PCD<Page>::data().title = "first";
    PCD<Page>::Save();
    // 2^40 doesn't fit into 32 bits, so the file name below also shows that the id isn't cut.
    player = 1LL << 40;
    EXPECT_EQ(PCD<Page>::data().title, "");
    PCD<Page>::data().title = "second";
    player = 5; // logs in before the other one's record is saved
    PCD<Page>::Save();
    EXPECT_EQ(PCD<Page>::data().title, "first");
    EXPECT_EQ(file("Page_5.json"), R"({"title":"first","marks":[]})");
    EXPECT_EQ(file("Page_1099511627776.json"), R"({"title":"second","marks":[]})");
    needs::player = [] { return std::nullopt; };
    PCD<Page>::data();
    PCD<Page>::Save();
    EXPECT_NE(file("Page_0.json"), "none");
}
