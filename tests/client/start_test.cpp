/*
 * Follows a client from its first start to the login, and through what can go wrong on the way: no
 * web server, failed downloads, damaged archives and settings, stages that throw, missing or
 * refused scripts. Tests change the published files, the web server or the needs hooks, start the
 * client and wait for a text or the login. Errors they provoke are announced beforehand. A second
 * start() on the same client finds the files that the first one left.
 */
#include "client/test_client.h"
#include "log_guard.h"

#include "app/app.h"
#include "app/hot_source.h"
#include "app/needs.h"
#include "battle/battle_mgr.h"
#include "config/lang.h"
#include "engine/draw/gui.h"
#include "engine/draw/screen.h"
#include "engine/draw/window.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/platform/device.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "resources/packs/archive.h"
#include "resources/update/start_init.h"
#include "ui/richtext/symbol_text_init.h"

#include <gtest/gtest.h>

using StandIn::Operators;
using TQ::App;
using TQ::BattleMgr;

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
    EXPECT_TRUE(QEL::Tools::GetFont("Serif")) << "texts know the fonts of the content";
    auto music = Scene::current().findAny<AudioSource>();
    EXPECT_TRUE(music && music->isPlaying() && music->loop);
    EXPECT_TRUE(files::isFile(ownFile("GameQuality")));
    EXPECT_TRUE(files::isFile(ownFile("patchs.awb")));
    // One request, from byte 0 on. The second start finds the patches on the disk and adds none.
    EXPECT_EQ(client.web.seen(Operators::patchPath), "0-");

    client.start();
    ASSERT_TRUE(client.reachesLogin());
    EXPECT_EQ(client.web.seen(Operators::patchPath), "0-");
}

TEST(Start, TheAgentsWindowHasLetters)
{
    TestClient client;
    Folders agent = folders();
    // Nothing but the data folder differs from the folders in use; the letters must come from the
    // desktop package, without a client that has started.
    agent.data = client.operators.publishDesktop(client.operators.package);
    setFolders(agent);
    Tovu::StartInit::Open();
    EXPECT_TRUE(Font::any());
}

TEST(Start, HappensOnce)
{
    allowError("the client runs already");
    TestClient client;
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    auto before = App::my.get();
    SceneObject::create("a script's").add<TQ::Main>();
    client.frames(2);
    EXPECT_EQ(App::my, before);
    EXPECT_TRUE(client.signsIn());
}

TEST(Start, GoesOnOnceTheWebServerIsUp)
{
    allowError("url:");
    TestClient client;
    client.web.close();
    client.start();
    ASSERT_TRUE(client.until([&] { return client.said("更新失败"); }));
    client.web.open();
    EXPECT_TRUE(client.press("重试"));
    EXPECT_TRUE(client.reachesLogin());
}

static void tap(TestClient& client, Vector2 place)
{
    input::moveMouse(place);
    // Pressed for one frame, released for two; the gui gets its own pass after each, while the
    // button is still in that state.
    for (bool isDown : {true, false, false}) {
        input::setMouseButton(0, isDown);
        client.frames(1);
        gui::pass();
    }
}

/// Puts a finger where the text stands, whatever may lie over it.
static bool tapText(TestClient& client, std::string_view text)
{
    client.frames(9); // it may have just appeared, and takes no tap while it opens
    // The first exact match is tapped. Its centre goes from the object's space to the world, and
    // through the camera of its canvas to the screen. True means that the text was found, not that
    // something took the tap.
    for (Text* shown : Scene::current().findAll<Text>())
        if (shown->text() == text) {
            auto& object = shown->object();
            auto camera = object.inParents<Canvas>()->camera();
            Vector3 middle = object.toWorld(object.rect()->rect().center());
            for (auto phase : {input::Touch::Began, input::Touch::Ended}) {
                input::setTouch(0, phase, camera->worldToScreen(middle).xy());
                client.frames(1);
            }
            return true;
        }
    return false;
}

/// The button of what the engine draws for tools and notices.
static void tapNotice(TestClient& client)
{
    tap(client, screen::size() * 0.5f - Vector2(0, 100));
}

TEST(Start, AMicroClientShowsThatItsLoginCannotBeFetched)
{
    allowError("url:");
    TestClient client;
    client.operators.publishMicroClient();
    for (int i = 0; i < 8; ++i) // more than one round of tries
        client.web.fault("/content/AB/panels_login_tovu", StandIn::Fault::Status, 500);
    client.start();
    ASSERT_TRUE(client.until([&] { return tapText(client, "下载"); }));
    // A notice follows failed tries, and a tap on it starts new ones; after two notices the eight
    // faults are used up and the login arrives.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(client.until([] { return Scene::current().find("netcheckgui"); }, 30));
        tapNotice(client); // it stands above the start-up screen, which covers all dialogs
        EXPECT_FALSE(Scene::current().find("netcheckgui"));
    }
    EXPECT_TRUE(client.reachesLogin());
}

/// While the client waits for the pictures of the new language, a blocker lies over all dialogs.
TEST(Start, AMicroClientCanBeHelpedWhileItChangesItsLanguage)
{
    allowError("url:");
    TestClient client;
    client.operators.publishMicroClient();
    client.start();
    ASSERT_TRUE(client.until([&] { return tapText(client, "下载"); }));
    ASSERT_TRUE(client.reachesLogin());
    needs::showPanel = [](auto&&...) {}; // nobody has logged in
    for (int i = 0; i < 4; ++i)
        client.web.fault("/content/AB/atlas", StandIn::Fault::Status, 500);
    bool isChanged = false;
    Lang::SwitchLang(device::English, [&] { isChanged = true; });
    // The text is English already: the language changes before its pictures have come, and the
    // callback waits for them.
    ASSERT_TRUE(client.until([&] { return client.said("The download failed"); }));
    EXPECT_TRUE(tapText(client, "OK"));
    EXPECT_TRUE(client.until([&] { return isChanged; }));
}

/// Zeros where an entry of the archive was, as after a power cut.
static void damage(const std::string& archive, const std::string& entry)
{
    // The index stays as it was, so the archive still lists the entry and just its content is
    // lost. With data from byte 100, an offset of 20 and a size of 5, bytes 120 to 124 become
    // zero. A name that is not in the archive changes nothing.
    Tovu::Archive pack(archive);
    pack.InitDefault();
    for (auto& item : pack.fileItems)
        if (item.name == entry)
            File(archive, File::Extend)
                .write(pack.data_offset() + item.offset, Bytes(size_t(item.size), 0));
}

TEST(Start, FetchesAnewWhatTheDiskHasDamaged)
{
    allowError("");
    TestClient client;
    client.operators.publishFullData();
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    for (std::string entry : {"Data/AllConfig.bytes", "AB/panels_login_tovu"}) {
        damage(ownFile("FullData.awb"), entry);
        client.start();
        ASSERT_TRUE(client.until([&] { return client.said("启动失败"); })) << entry;
        EXPECT_TRUE(client.press("重试"));
        EXPECT_TRUE(client.reachesLogin()) << entry;
    }
    // One fetch at first and one for each of the two damaged entries, all from byte 0: the archive
    // is replaced as a whole, not repaired in part.
    EXPECT_EQ(client.web.seen("/full.awb"), "0- 0- 0-");

    for (std::string entry : {"AB/panels_main_tovu", "Data/ServerList.json"}) { // read later
        damage(ownFile("FullData.awb"), entry);
        EXPECT_TRUE(client.press("登录"));
        // Signing in and opening this panel together read both entries. Afterwards a new start,
        // not the retry button, fetches the archive.
        needs::showPanel("MainPanel", {}, false);
        ASSERT_TRUE(client.until([&] { return client.said("游戏文件已损坏"); })) << entry;
        client.start();
        ASSERT_TRUE(client.reachesLogin());
    }
    EXPECT_EQ(client.web.seen("/full.awb"), "0- 0- 0- 0- 0-");
}

TEST(Start, LivesWithDamagedFilesOfThePlayer)
{
    expectError("game_quality.cpp");
    allowError("parse error at line 1");
    expectError("type TQ.GuideData Parser error!");
    expectError("type TQ.GAData Parser error!");
    TestClient client;
    // Cut off, unclosed, and with a brace too many: three ways to be no JSON. The 7 in the next
    // two names is the player's shortId.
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

TEST(Start, SavesTheLanguageThatStandsInForAnUnknownOne)
{
    TestClient client;
    files::write(ownFile("GameQuality"), R"({"lang":42})");
    client.start();
    ASSERT_TRUE(client.reachesLogin());
    // 42 is no known language; the 40 chosen in its place must also reach the file, not just the
    // running client.
    EXPECT_NE(files::readText(ownFile("GameQuality"))->find(R"("lang":40)"), std::string::npos);
}

TEST(Start, AStageThatFailsIsNamedAndMayBeTriedAgain)
{
    expectError("start-up failed at the battles: no room");
    expectError("start-up failed at the interface: no flash");
    TestClient client;
    client.start();
    // Both stages fail at first. Mending one at a time shows their order, battles before
    // interface, and that a retry gets past the mended stage to the next.
    needs::initBattle = [] { throw std::runtime_error("no room"); };
    needs::initHitFlash = [] { throw std::runtime_error("no flash"); };
    auto failsAgain = [&] { return client.until([&] { return client.said("启动失败"); }); };
    ASSERT_TRUE(failsAgain());
    needs::initBattle = [] { BattleMgr::Init(App::my->main.object()); };
    EXPECT_TRUE(tapText(client, "重试"));
    // Lets the first dialog go, so that its text is not taken for that of the second failure.
    client.frames(2);
    ASSERT_TRUE(failsAgain());
    client.frames(10);
    // A failed start stops there: ten frames later there is still no module manager.
    EXPECT_FALSE(App::my->moduleMgr);
    needs::initHitFlash = [] {};
    EXPECT_TRUE(tapText(client, "重试"));
    EXPECT_TRUE(client.reachesLogin());
}

TEST(Start, AStageThatAScriptHasStoppedMayBeTriedAgain)
{
    expectError("start-up failed at the tables: hot:");
    TestClient client([](auto& pack) {
        // tries belongs to the loaded script and lives on between calls. The first call fails; the
        // second runs the replaced function through its slot, so the tables are set up after all.
        // A script loaded anew for the retry would begin at 0 and fail again.
        pack["Data/DyncDll.dll"] = bytesIn(R"(
            local tries = 0
            return {{name = "hot.hotApp"},
              {name = "hot.Start", attributes = {{"qel.ReplaceType", "TQ.App"}},
               fields = {{"__Hotfix_initTables", "qel.Hotfix", static = true}},
               methods = {{"initTables", function(app)
                 tries = tries + 1
                 if tries == 1 then error("not yet") end
                 return hot.Start.__Hotfix_initTables:Invoke(app)
               end, static = true, attributes = {{"qel.ReplaceFunction"}}}}}})");
    });
    client.start();
    ASSERT_TRUE(client.until([&] { return client.said("启动失败"); }));
    EXPECT_TRUE(client.press("重试"));
    EXPECT_TRUE(client.reachesLogin());
}

TEST(Start, AnAdditionToTheApplicationMayFail)
{
    expectError("no addition");
    auto construction = hotfix::find("TQ.App", "_c__Hotfix_ctor");
    // Filled before the client is made, since it runs when the application is constructed. The
    // slot exists apart from the client, so it is cleared at the end to keep later tests from
    // failing.
    construction->fill([](auto) -> Any { throw std::runtime_error("no addition"); });
    TestClient client;
    client.start();
    EXPECT_TRUE(client.reachesLogin());
    construction->clear();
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
             // These bytes begin a precompiled Lua chunk, which is refused because the script has
             // to be text.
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
    // Taken with the login on the screen; if it had not been drawn, hiding the panels would leave
    // the picture as it was.
    Pixels with = window.picture();
    needs::hideAllPanels();
    client.frames(2);
    EXPECT_NE(with.data, window.picture().data);
}
