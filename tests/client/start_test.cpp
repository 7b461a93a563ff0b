#include "client/test_client.h"
#include "log_guard.h"

#include "app/app.h"
#include "app/needs.h"
#include "engine/draw/window.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/scene.h"

#include <gtest/gtest.h>

using StandIn::Operators;
using TQ::App;

static std::string ownFile(std::string_view name)
{
    return folders().persistent + "/" + std::string(name);
}

TEST(Start, BringsAnEmptyClientToTheLogin)
{
    TestClient client;
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    EXPECT_EQ(App::my->appStateMgr.curState(), TQ::AppStateType::BeginLogin);
    EXPECT_TRUE(client.signsIn());
    auto music = Scene::current().findAny<AudioSource>();
    EXPECT_TRUE(music && music->isPlaying() && music->loop);
    EXPECT_TRUE(files::isFile(ownFile("GameQuality")));
    EXPECT_TRUE(files::isFile(ownFile("patchs.awb")));
    EXPECT_EQ(client.web.seen(Operators::patchPath), "0-");

    client.start();
    ASSERT_TRUE(client.reachesLogin());
    EXPECT_EQ(client.web.seen(Operators::patchPath), "0-");
}

TEST(Start, GoesOnOnceTheWebServerIsUp)
{
    allowError("url:");
    TestClient client;
    client.web.close();
    client.start();
    ASSERT_TRUE(client.until([&] { return client.said("下载服务器列表失败"); }));
    client.web.open();
    EXPECT_TRUE(client.press("重试"));
    EXPECT_TRUE(client.reachesLogin());
}

TEST(Start, LivesWithDamagedFilesOfThePlayer)
{
    expectError("game_quality.cpp");
    allowError("parse error at line 1");
    expectError("type TQ.GuideData Parser error!");
    expectError("type TQ.GAData Parser error!");
    TestClient client;
    files::write(ownFile("GameQuality"), "{\"lang\":");
    files::write(ownFile("GuideData_7.json"), "[1");
    files::write(ownFile("GAData_7.json"), "{}}");
    client.start();
    needs::player = [] { return needs::Player{.shortId = 7}; };
    ASSERT_TRUE(client.reachesLogin());
    needs::showPanel = [](auto&&...) {}; // nobody has logged in
    App::my->appStateMgr.Enter(TQ::AppStateType::GameIn);
    client.frames(3);
    EXPECT_EQ(App::my->appStateMgr.curState(), TQ::AppStateType::GameIn);
}

TEST(Start, LivesWithoutHotFixes)
{
    struct {
        const char* error;
        Operators::Change change;
    } cases[] = {
        {"type:hot.hotApp not find!", [](auto& pack) { pack.erase("Data/DyncDll.dll"); }},
        {"the hot-fix script is refused: attempt to load a binary chunk",
         [](auto& pack) {
             pack["Data/DyncDll.dll"] = {0x1b, 'L', 'u', 'a', 0x54};
         }},
    };
    for (auto& [error, change] : cases) {
        expectError(error);
        TestClient client(change);
        client.start();
        EXPECT_TRUE(client.reachesLogin()) << error;
    }
}

TEST(DrawStart, ShowsTheLogin)
{
    TestClient client;
    Window window;
    client.start();
    ASSERT_TRUE(client.signsIn());
    client.frames(2);
    Pixels with = window.picture();
    needs::hideAllPanels();
    client.frames(2);
    EXPECT_NE(with.data, window.picture().data);
}
