/*
 * These tests drive the login screen through taps on captions, against a test game server and,
 * where the account comes from a publisher, a substitute SDK. start() brings the client to the
 * login and hands out its panel; signInBySdk() installs the substitute and opens the panel again,
 * so start() has to come first. The tests then follow the way from account and server to the main
 * panel, the creation of a role or the first battle. What the client sent is read through asked(),
 * which also empties the log.
 */
#include "client/screen_test.h"

#include "app/app.h"
#include "app/sdk/unite_sdk.h"
#include "battle/battle_mgr.h"
#include "engine/platform/device.h"
#include "modules/player/player_module.h"
#include "panels/login/create_role_panel.h"
#include "panels/login/login_panel.h"

using namespace TQ;
using namespace TQ::UI;

namespace {

/// A publisher who signs everybody in.
struct Publisher : BaseSDK {
    // Answers within the call and leaves one code behind, which the next request for the servers
    // uses up.
    void Login(Done fun) override
    {
        hasCode = true;
        fun(true);
    }
    void RequestLoginServer(OnServer onend) override
    {
        // The exchange reads the code and clears it in one step, so a second request without a new
        // Login() fails here.
        EXPECT_TRUE(std::exchange(hasCode, false)) << "each code signs in once";
        onend(info);
    }
    void OnTrackEvent(const std::string& eventId) override { tracked += eventId; }
    void answer(std::string_view reply)
    {
        // A new object per reply: whoever got the previous one keeps its old servers and must ask
        // again to see a change.
        info = std::make_shared<LoginServerInfo>(fromJson<LoginServerInfo>(reply));
    }

    Shared<LoginServerInfo> info;
    std::string tracked;
    bool hasCode = false;
    REFLECT_DERIVED(Publisher, BaseSDK)
};

struct LoginScreen : ScreenTest {
    LoginPanel& start()
    {
        client.start();
        EXPECT_TRUE(client.reachesLogin());
        settle();
        return shown<LoginPanel>();
    }
    /// Shows the login anew, with a publisher whose account service answers that.
    Publisher& signInBySdk(std::string_view reply)
    {
        auto& publisher = SceneObject::create("Publisher").add<Publisher>();
        publisher.answer(reply);
        // Set before the panel is opened anew, so that its sign-in already goes through this
        // publisher. The panel object outlives hiding and opening, which is why tests go on using
        // the reference from start().
        UniteSDK::current = &publisher;
        hidePanel("LoginPanel");
        open<LoginPanel>();
        return publisher;
    }
};

} // namespace

TEST_F(LoginScreen, ATypedAccountChoosesItsServer)
{
    auto& login = start();
    picture("login");
    login.account->setText(std::string(32, 'd')); // as long as the device's own
    auto text = login.account->textComponent();
    EXPECT_LE(text->preferredWidth(), text->object().rect()->rect().width);
    login.account->setText("");
    tap("登录");
    // An empty account leaves the panel at the typing of the account.
    EXPECT_EQ(login.loginSR->CurrentState(), LoginPanel::ByAccount);
    login.account->setText("abc");
    tap("登录");
    picture("login_server");

    auto& list = login.serverList;
    tap("换区");
    tap(list.recommendServerBtn);
    EXPECT_EQ(list.slView->items().size(), 2);
    tap(list.allServerBtn);
    picture("servers");
    tap("旧日废墟 Ruins");
    // The first server chosen is under maintenance. The refusal must leave the choice open, since
    // the next taps change the server.
    tap("进入游戏");
    EXPECT_TRUE(reads("服务器维护中!"));
    tap("换区");
    tap("黎明营地 Dawn");
    client.press("进入游戏");
    ASSERT_TRUE(client.until([&] { return shows("MainPanel"); }, 30));
    // Only the beginning is compared, because the log may go on with further requests once the
    // login has succeeded.
    EXPECT_TRUE(asked().starts_with(R"(12/4 {"account":"abc.0_2"})"));
    settle();
    EXPECT_EQ(start().account->text(), "abc");
}

TEST_F(LoginScreen, ASignOutClosesTheListOfServers)
{
    auto& login = start();
    login.account->setText("abc");
    tap("登录");
    tap("换区");
    // The sign-out comes while the list covers the login. The last tap is the check: it needs the
    // login button to be back in reach.
    UniteSDK::current->Logout({});
    settle();
    tap("登录");
}

TEST_F(LoginScreen, ThePublishersAnswerBringsTheNewestNoticeAndTheLastServer)
{
    auto& login = start();
    auto& publisher = signInBySdk(R"({"account": "u7",
        "servers": [{"id": 1, "name": "甲"}, {"id": 101, "name": "乙"}, {"id": 102, "name": "丙"}],
        "records": [{"serverId": 102, "level": 12, "sex": "MALE"}],
        "updateNotices": [{"name": "旧闻", "start": 1},
                          {"name": "新的旅程", "content": "营地开放了。\n欢迎回来！", "start": 2}]})");
    picture("announcement");
    EXPECT_EQ(shown<LoginAnnouncementPanel>().titleTxt->text(), "新的旅程");
    EXPECT_EQ(publisher.tracked, "af_login");
    EXPECT_EQ(login.account->text(), "u7");
    // The record names server 102, so that one is preselected, though it stands last among the
    // three.
    EXPECT_EQ(login.serverInfo.name->text(), "丙");
    tap("知道了");
    tap("换区");
    auto& list = login.serverList;
    // The list opens with the group of 101 and 102: the first has no role, the second shows the
    // level 12 of its record. The first area then leads to server 1.
    EXPECT_FALSE(row<ServerListItem>(list.slView, 0).roleIcon->object().activeSelf());
    EXPECT_EQ(row<ServerListItem>(list.slView, 1).roleIcon->level->text(), "lv.12");
    picture("servers_role");
    tap(row<ServerAreaItem>(list.saView, 0));
    EXPECT_EQ(row<ServerListItem>(list.slView, 0).text->text(), "甲");

    // An empty reply must also clear what the previous one left: the notice, its button and the
    // chosen server.
    signInBySdk("{}");
    EXPECT_FALSE(shows("LoginAnnouncementPanel"));
    EXPECT_FALSE(login.noticeBtn->object().activeSelf());
    EXPECT_EQ(login.loginSR->CurrentState(), LoginPanel::BySdk);
    login.EnterGame();
    settle();
    EXPECT_TRUE(reads("请选择服务器!"));
}

TEST_F(LoginScreen, WhoWaitsForTheEndOfAMaintenanceGetsIn)
{
    auto& login = start();
    auto reply = [&](int32_t state) {
        // Only {0} and {1} are filled in; the other braces belong to the JSON. The port is that of
        // the running test server, so choosing this entry leads to a real connection.
        return filled(R"({"account": "u7", "servers": [{"id": 1, "name": "甲"}, {"id": 2,
            "name": "乙", "states": {0}, "address": "127.0.0.1:{1}"}]})",
                      state, client.game.port());
    };
    auto& publisher = signInBySdk(reply(LoginServerMgr::Close));
    login.OnSelectServerItem(publisher.info->servers[1]);
    tap("进入游戏");
    EXPECT_TRUE(reads("服务器维护中!"));
    // The panel still holds the server as closed. It gets in only if the press signs in again and
    // fetches this new reply.
    publisher.answer(reply(LoginServerMgr::Normal));
    client.press("进入游戏");
    ASSERT_TRUE(client.until([&] { return shows("MainPanel"); }, 30));
    EXPECT_TRUE(asked().starts_with(R"(12/4 {"account":"u7.0_2"})"));
}

TEST_F(LoginScreen, ANewRoleBeginsWithItsFirstChapter)
{
    // A player without a name counts as new, so entering the game leads to the creation of a role.
    world.player.name.clear();
    start();
    tap("登录");
    client.press("进入游戏");
    ASSERT_TRUE(client.until([&] { return shows("CreateRolePanel"); }, 30));
    settle();
    // Empties the log, so that the check below proves that the bad name was refused without asking
    // the server.
    asked();
    auto& panel = shown<CreateRolePanel>();
    panel.roleName->setText("示例坏词");
    tap("出发");
    EXPECT_TRUE(reads("名字含有非法字符!"));
    EXPECT_EQ(asked(), "");

    tap("男");
    // Random choice is made certain: one surname and one given name are left, so the result can be
    // compared as a whole.
    panel.MaleSurname = {"北风"};
    panel.MaleName.resize(1);
    tap("随机");
    pass(3);
    picture("create_role");
    client.press("出发");
    ASSERT_TRUE(client.until([&] { return BattleMgr::instance->isBeginBattle(); }, 30));
    EXPECT_EQ(PlayerModule::instance->GetName(), "北风·阿岳");
    EXPECT_EQ(PlayerModule::instance->GetSex(), NetProto::Sex::MALE);
    EXPECT_FALSE(shows("CreateRolePanel"));
}

TEST_F(LoginScreen, EveryFailureLeavesAnotherTry)
{
    world.player.name.clear();
    start();
    tap("登录");
    auto press = [&](std::string_view button, auto isSo) {
        return client.press(button) && client.until(isSo, 30);
    };
    auto isAtRest = [] { return App::my->socket->state == LoginSocket::State::Null; };
    client.game.close();
    ASSERT_TRUE(press("进入游戏", [&] { return reads("连接失败，请确认网络情况!"); }));
    // The failed connection must be fully given up before the server opens again, or the next
    // press would meet a socket still in use.
    ASSERT_TRUE(client.until(isAtRest));
    client.game.open();
    ASSERT_TRUE(press("进入游戏", [&] { return shows("CreateRolePanel"); }));
    settle();
    auto& panel = shown<CreateRolePanel>();
    panel.roleName->setText("北风");
    // A refusal at this step keeps the panel and the typed name, so the player can simply press
    // again.
    client.game.trouble(StandIn::Trouble::Refusal, {.at = StandIn::Step::Login, .code = -12002});
    tap("出发");
    EXPECT_TRUE(shows("CreateRolePanel"));
    EXPECT_EQ(panel.roleName->text(), "北风");

    // This code, in contrast, closes the panel and the connection; the way back in starts at the
    // login.
    client.game.answer(12, 2, [](auto&) { return int32_t(-12005); });
    ASSERT_TRUE(press("出发", [&] { return !shows("CreateRolePanel") && isAtRest(); }));
    client.game.answer(12, 2, [](auto&) { return 0; });
    EXPECT_TRUE(press("进入游戏", [] { return BattleMgr::instance->isBeginBattle(); }));
}

TEST_F(LoginScreen, EveryLanguageHasNames)
{
    using namespace device;
    start();
    for (int32_t language : {ChineseSimplified, ChineseTraditional, English, Japanese, Korean})
        for (auto kind : {"姓", "男名", "女名"}) {
            auto code = LangFactory::Create(language)->code;
            // Three kinds in five languages make 15 files, each found by the language's code.
            auto file = filled("Config/randName/{0}_{1}.txt", kind, code);
            EXPECT_GT(CreateRolePanel::ReadText(file).size(), 5u) << file;
        }
}
