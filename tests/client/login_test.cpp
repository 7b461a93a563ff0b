#include "client/test_client.h"
#include "log_guard.h"

#include "app/app.h"
#include "app/sdk/unite_sdk.h"
#include "battle/fight_time.h"
#include "config/lang.h"
#include "engine/platform/device.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/calendar.h"
#include "engine/time/clock.h"
#include "modules/account/account_module.h"
#include "modules/activity/activity_module.h"
#include "modules/chat/chat_module.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"
#include "modules/system/system_module.h"
#include "modules/task/task_module.h"
#include "net/needs.h"
#include "recording_bridge.h"
#include "ui/panels/ui_system.h"

#include <gtest/gtest.h>

using StandIn::Step;
using StandIn::Trouble;
using TQ::AccountModule;
using TQ::App;
using TQ::LoginSocket;
using TQ::NetProto::CurrencyType;
using TQ::UI::UISystem;

namespace {

/// A client at its login, after the servers are known.
struct Login : testing::Test {
    Login()
    {
        client.start();
        // The framework allows no ASSERT in a constructor, so a failure here is noted and the test
        // still runs.
        EXPECT_TRUE(client.signsIn());
    }
    bool isIn() { return App::my->appStateMgr.curState() == TQ::AppStateType::GameIn; }
    bool enters()
    {
        // Being in the game and seeing its main panel is not enough: a reply may still be on its
        // way, and a test that cuts the line next would then meet it at random.
        return client.press("进入游戏") && client.until([&] {
            return isIn() && client.shows("MainPanel") && !App::my->netMgr.IsAwaitingReply();
        });
    }
    /// At the login, where nothing is left of what went on.
    bool isAtRest()
    {
        // Ten frames pass first, so that something late, such as a panel or a new attempt to
        // connect, can still show itself. A call therefore moves the client on, also when it is
        // used as the condition of a wait.
        client.frames(10);
        return client.shows("LoginPanel") && !client.shows("MainPanel") &&
               UISystem::instance->Waiting.count == 0 && !client.said("重连失败") &&
               App::my->socket->state == LoginSocket::State::Null &&
               !App::my->socket->isReconnecting();
    }
    bool entersAs(const std::string& name)
    {
        // The name changes on the server before the client signs in. Finding it in the game proves
        // that the player's data are those of the new session and not what the last one left.
        client.operators.world->player.name = name;
        return client.signsIn() && enters() && TQ::PlayerModule::instance->GetName() == name;
    }

    TestClient client;
};

} // namespace

TEST_F(Login, BringsThePlayerIntoTheGame)
{
    ASSERT_TRUE(enters());
    // The first four requests must come in just this order, and their text is 18 characters long.
    // What the features ask later has no fixed place and is searched for.
    EXPECT_EQ(client.game.seen().substr(0, 18), "0/1 12/4 12/2 12/7");
    EXPECT_NE(client.game.seen().find("12/9"), std::string::npos); // among what features ask
    EXPECT_EQ(client.game.seen().find("50/1"), std::string::npos) << "the role is not new";
    auto& account = *AccountModule::instance;
    EXPECT_TRUE(account.isInitModelDataEnd);
    EXPECT_EQ(account.walletInfo->HasCurrency(CurrencyType::GOLD), 100'000);
    EXPECT_EQ(TQ::PlayerModule::instance->GetName(), "Ayu");
    EXPECT_EQ(TQ::ItemModule::instance->GetItemAmount(1001), 5);

    // What the server sends now reaches everybody.
    client.game.push(
        47, -2,
        std::vector<TQ::NetProto::RewardResult>{{TQ::NetProto::RewardType::CURRENCY, 1, 30}});
    // The player had 5000 of it, and the pushed reward adds 30.
    EXPECT_TRUE(
        client.until([&] { return account.walletInfo->HasCurrency(CurrencyType::JADE) == 5030; }));
}

TEST_F(Login, ANewRoleBeginsInItsFirstChapter)
{
    std::string uploads;
    auto platform = hotfix::find("BaseSDK", "__Hotfix_UploadRoleData");
    // The replacement notes the name of each upload and returns nothing. It refers to a local
    // string, so the slot must be emptied before the test ends. The checks until then are EXPECT,
    // which do not leave the test early.
    platform->fill([&](std::span<Any> args) {
        uploads += args[1].text() + " ";
        return Any();
    });
    AccountModule::instance->IsCreateRole = true; // as once the server has made it
    EXPECT_TRUE(client.press("进入游戏"));
    EXPECT_TRUE(client.until([&] { return client.game.seen().find("50/1") != std::string::npos; }));
    platform->clear();
    // The order counts: the server is entered before the role is reported as created.
    EXPECT_EQ(uploads, "EnterServer CreateRole ");
    EXPECT_FALSE(AccountModule::instance->IsCreateRole);
    EXPECT_FALSE(client.shows("MainPanel"));
}

TEST_F(Login, ARefusalLeavesThePlayerAtTheLogin)
{
    // The server answers this request with an error code, which the client has to turn into the
    // message awaited below.
    client.game.answer(12, 2, [](auto&) { return int32_t(-12005); });
    ASSERT_TRUE(client.press("进入游戏"));
    EXPECT_TRUE(client.until([&] { return client.said("账号不存在"); }));
    EXPECT_EQ(App::my->socket->state, TQ::LoginSocket::State::Null);
    EXPECT_FALSE(AccountModule::instance->isInitModelDataEnd);
    // The same client now gets a good answer. Had the refusal left a connection or a half finished
    // login behind, this second attempt would fail.
    client.game.answer(12, 2, [](auto&) { return 0; });
    EXPECT_TRUE(enters());
}

TEST_F(Login, ALostConnectionIsFoundAgain)
{
    allowError("cmd:9"); // an answer may come too late
    allowError("cmdid:9");
    ASSERT_TRUE(enters());
    auto before = AccountModule::instance;
    client.game.hangUp();
    ASSERT_TRUE(client.until([&] { return client.said("网络重连成功!"); }));
    // The module is a new object: a reconnection builds the modules again and fills them with
    // fresh data, so pointers from before must not be kept.
    EXPECT_NE(AccountModule::instance, before);
    EXPECT_TRUE(AccountModule::instance->isInitModelDataEnd);
    EXPECT_EQ(TQ::PlayerModule::instance->GetName(), "Ayu");
    EXPECT_TRUE(isIn());
}

TEST_F(Login, SilenceIsBrokenEveryHalfMinute)
{
    ASSERT_TRUE(enters());
    DateTime tomorrow{calendar::now().ticks + calendar::ticksPerDay};
    // The answer is a day ahead, so that a clock set by it cannot be confused with one that merely
    // ran on.
    client.game.answer(0, 2, [tomorrow](auto&) { return tomorrow; });
    client.game.forget();
    // The times are counted from the last sending, wherever that was, and the clock is set instead
    // of waiting. At 29.9 seconds the timer must not have moved; at 30.1 one request must go out.
    double last = App::my->socket->last_send_timer;
    Clock::setRealTime(last + 29.9);
    client.frames(3);
    EXPECT_EQ(App::my->socket->last_send_timer, float(last));
    Clock::setRealTime(last + 30.1);
    client.frames(3);
    ASSERT_TRUE(client.until([&] { return client.game.seen() == "0/2"; }));
    auto& system = *TQ::SystemModule::instance;
    // The comparison is not for equality, as the clock runs on once the answer has set it.
    EXPECT_TRUE(client.until([&] { return system.currentServerTime().ticks >= tomorrow.ticks; }))
        << "the answer sets the clock";
}

TEST_F(Login, TheServersTimersWaitOutsideTheGame)
{
    ASSERT_TRUE(enters());
    int32_t rings = 0;
    // With a delay of zero the timer is due at once, so only the state of the app can hold it
    // back. Back in the game it has to ring exactly once: the ring is put off, not lost or
    // doubled.
    TQ::SystemModule::instance->serverTime->Register(0, 1, [&] { ++rings; });
    App::my->appStateMgr.Enter(TQ::AppStateType::PlayCG);
    client.frames(3);
    EXPECT_EQ(rings, 0);
    App::my->appStateMgr.Enter(TQ::AppStateType::GameIn);
    client.frames(3);
    EXPECT_EQ(rings, 1);
}

TEST_F(Login, ThePlatformMaySignThePlayerOutAtAnyMoment)
{
    // At silentAt the server stops answering, and request is the last one it has seen by then. It
    // tells the test that the client hangs at the intended point before the player is signed out.
    // With wasIn the client first enters and then loses its line, so the same steps are met on the
    // way back.
    struct {
        const char* what;
        bool wasIn;
        Step silentAt;
        const char* request; // that nobody answers
    } cases[] = {
        {"the server accepts", false, Step::Accept, "0/1"},
        {"the schema", false, Step::Md5, "0/3"},
        {"the account", false, Step::Login, "12/4"},
        {"the server accepts again", true, Step::Accept, "0/3"},
        {"the schema again", true, Step::Md5, "0/3"},
        {"the login again", true, Step::Login, "12/2"},
    };
    for (auto& [what, wasIn, silentAt, request] : cases) {
        ASSERT_TRUE(!wasIn || enters()) << what;
        client.game.forget();
        client.game.trouble(Trouble::Silence, {.at = silentAt});
        if (wasIn)
            client.game.hangUp();
        else
            EXPECT_TRUE(client.press("进入游戏"));
        ASSERT_TRUE(client.until([&] { return client.game.seen().ends_with(request); })) << what;
        // The spinner must be up now, or finding none after the sign-out would prove nothing.
        EXPECT_GT(UISystem::instance->Waiting.count, 0) << what;
        UniteSDK::current->Logout({});
        EXPECT_TRUE(isAtRest()) << what;
        // A whole round as another player follows, out and in again, so that the next case starts
        // at the login like the first one.
        EXPECT_TRUE(entersAs("Bea")) << what;
        UniteSDK::current->Logout({});
        EXPECT_TRUE(isAtRest()) << what;
        ASSERT_TRUE(client.signsIn());
    }
}

TEST_F(Login, AnAnswerThatNobodyCanUseEndsTheAttempt)
{
    allowError("");
    // The first four troubles are tried both at a first login and at a reconnection. The refusal
    // is here just for the way back, as another test covers it at the login.
    struct {
        const char* what;
        Trouble trouble;
        bool wasIn;
    } cases[] = {
        {"no answer", Trouble::ErrorBit, false},     {"damaged", Trouble::BadPacking, false},
        {"meaningless", Trouble::BadContent, false}, {"a lost line", Trouble::Close, false},
        {"no answer", Trouble::ErrorBit, true},      {"damaged", Trouble::BadPacking, true},
        {"meaningless", Trouble::BadContent, true},  {"a lost line", Trouble::Close, true},
        {"a refusal", Trouble::Refusal, true},
    };
    for (auto& [what, trouble, wasIn] : cases) {
        ASSERT_TRUE(!wasIn || enters()) << what;
        client.game.trouble(trouble, {.at = Step::Login});
        if (!wasIn) {
            EXPECT_TRUE(client.press("进入游戏"));
            // A first login that fails returns to the login screen by itself. A failed
            // reconnection asks the player instead, and the choice to log in again leads there.
            EXPECT_TRUE(client.until([&] { return client.said("网络连接断开!"); })) << what;
        } else {
            client.game.hangUp();
            ASSERT_TRUE(client.until([&] { return client.said("重连失败"); })) << what;
            // The frames give a late spinner time to appear. None may lie over the question, or
            // the button could not be reached.
            client.frames(60);
            EXPECT_EQ(UISystem::instance->Waiting.count, 0) << what;
            EXPECT_TRUE(client.press("重登录"));
        }
        // Coming to rest may take a while, so it is waited for. It includes that the question
        // about the reconnection is closed.
        ASSERT_TRUE(client.until([&] { return isAtRest(); })) << what;
        EXPECT_TRUE(entersAs("Bea")) << what;
        UniteSDK::current->Logout({});
        ASSERT_TRUE(client.signsIn());
    }
}

TEST_F(Login, AStepThatAScriptBreaksEndsTheAttempt)
{
    allowError("");
    struct {
        // These are steps on the way from the connection to the main panel. Each has a slot that a
        // script can fill, and each is broken once.
        const char *owner, *step;
    } cases[] = {
        {"TQ.LoginSocket", "Connect"},      {"TQ.LoginSocket", "OnConnected"},
        {"TQ.LoginSocket", "SyncProto"},    {"TQ.AccountModule", "BeginLogin"},
        {"TQ.AccountModule", "LogIn"},      {"TQ.AccountModule", "SendLogin"},
        {"TQ.AccountFacade", "send_login"}, {"TQ.AccountFacade", "send_getLoginInfo"},
        {"TQ.AccountModule", "EnterGame"},  {"TQ.AccountModule", "SyncModuleData"},
        {"TQ.ItemModule", "OnServerSync"},  {"TQ.AppStateMgr", "Enter"},
        {"TQ.UI.MainPanel", "OnShow"},
    };
    for (auto& [owner, step] : cases) {
        auto slot = hotfix::find(owner, filled("__Hotfix_{0}", step));
        // A method that was renamed or lost its slot fails here, instead of passing as a step that
        // breaks nothing.
        ASSERT_TRUE(slot) << step;
        // Shows that the broken step was really reached. The replacement holds a reference to this
        // variable of the loop, so the slot has to be cleared before the round ends.
        bool isMet = false;
        slot->fill([&](auto) -> Any {
            isMet = true;
            throw std::runtime_error("a script's mistake");
        });
        client.press("进入游戏");
        EXPECT_TRUE(client.until([&] { return isMet; })) << step;
        // The error gets 30 frames to do its harm while the step is still broken. After that the
        // slot must be cleared, or the next player would stumble over it too.
        client.frames(30);
        slot->clear();
        UniteSDK::current->Logout({});
        EXPECT_TRUE(client.until([&] { return isAtRest(); })) << step;
        EXPECT_TRUE(entersAs("Bea")) << step;
        UniteSDK::current->Logout({});
        ASSERT_TRUE(client.signsIn()) << step;
    }
}

/// No spinner stays above the question what to do now.
TEST_F(Login, RequestsEndWithTheirLine)
{
    ASSERT_TRUE(enters());
    client.game.trouble(Trouble::Refusal, {.at = Step::Login});
    client.game.hangUp();
    auto& socket = *App::my->socket;
    bool isAsked = false;
    EXPECT_TRUE(client.until([&] {
        // The request has to go out in a narrow moment: the line is back, but the login on it is
        // not finished and is about to be refused. The exchange is evaluated last, so it marks the
        // request as sent only when the other conditions hold. It gives false the first time and
        // true later, so there is one request.
        bool isBack = socket.isReconnecting() && socket.state == LoginSocket::State::Connected;
        if (isBack && !socket.isOffline && !std::exchange(isAsked, true))
            socket.SendRequest<Any>(21, 1, {}, [](auto&) {});
        return client.said("重连失败");
    }));
    // If the moment was missed, the checks below would pass without having tested anything.
    EXPECT_TRUE(isAsked);
    EXPECT_FALSE(App::my->netMgr.IsAwaitingReply());
    client.frames(30);
    EXPECT_EQ(UISystem::instance->Waiting.count, 0);
}

TEST_F(Login, ANewLanguageLeavesThePlayerWhereHeIs)
{
    Lang::ResetUISystem({});
    // At the login the screens can be rebuilt right away, and the client is at rest afterwards.
    EXPECT_TRUE(isAtRest());
    ASSERT_TRUE(entersAs("Ayu"));
    client.game.trouble(Trouble::Refusal, {.at = Step::Login});
    client.game.hangUp();
    ASSERT_TRUE(client.until([&] { return client.said("重连失败"); }));
    bool isRebuilt = false;
    // The request comes while the client asks what to do about the lost line. The rebuilding has
    // to wait: it may not happen within the 30 frames, but follows once the player chooses to
    // reconnect and is back in.
    Lang::ResetUISystem([&] { isRebuilt = true; });
    client.frames(30);
    EXPECT_FALSE(isRebuilt);
    EXPECT_TRUE(client.press("重连"));
    EXPECT_TRUE(client.until([&] { return isRebuilt; }));
    client.frames(5);
    EXPECT_TRUE(client.shows("MainPanel"));
}

TEST_F(Login, AFreshSnapshotTakesThePlaceOfTheOldOne)
{
    ASSERT_TRUE(enters());
    // These lists are filled from what the server sends. If a second snapshot were added to the
    // first, 3 tasks would become 6.
    auto lists = [] {
        return std::tuple(TQ::TaskModule::instance->tasks.size(),
                          TQ::ChatModule::instance->GetChatMessageCount(0),
                          TQ::ChatModule::instance->GetCurrentMessageList().size(),
                          TQ::ActivityModule::instance->CurrentActivities.size());
    };
    auto before = lists();
    // Equal sizes would say little if there were no tasks at all.
    EXPECT_GT(std::get<0>(before), 0u);
    client.game.forget();
    // The snapshot is asked for again within the running session, so no new modules hide a list
    // that is not emptied.
    AccountModule::instance->SendGetLoginInfo();
    ASSERT_TRUE(client.until([&] {
        return client.game.seen().starts_with("12/7") && !App::my->netMgr.IsAwaitingReply();
    }));
    EXPECT_EQ(lists(), before);
}

TEST_F(Login, ANewRoleCountsForItsOwnAccount)
{
    AccountModule::instance->IsCreateRole = true;
    // The mark for a new role is set, but it belongs to another account. This player must enter
    // the game as usual and not be sent into the first chapter.
    AccountModule::instance->newRoleAccount = "somebody else's";
    EXPECT_TRUE(enters());
    EXPECT_EQ(client.game.seen().find("50/1"), std::string::npos);
}

TEST_F(Login, ALoginElsewhereIsForgottenWithTheSession)
{
    ASSERT_TRUE(enters());
    // The server says that the account was used elsewhere, which sets a mark on the socket. It
    // must go with the sign-out: if it stayed, the lost line of the next player would be reported
    // as a login elsewhere and not be restored.
    client.game.push(12, -1);
    ASSERT_TRUE(client.until([] { return App::my->socket->isForcedOffline; }));
    UniteSDK::current->Logout({});
    ASSERT_TRUE(entersAs("Bea"));
    client.game.hangUp();
    EXPECT_TRUE(client.until([&] { return client.said("网络重连成功!"); }));
    EXPECT_FALSE(client.said("账号在别处登录"));
}

namespace {

/// A client on a phone, whose publisher signs the player in.
struct PhoneLogin : testing::Test {
    PhoneLogin()
    {
        // The platform is a setting of the whole process, so it is set before the client starts
        // and put back in the destructor for the tests that follow.
        device::settings().platform = device::Platform::Android;
        client.operators.publishSettings(
            filled("replaceSystemLanguage=40\nloginURL={0}\n", client.web.url("/login")));
        auto servers =
            filled(R"([{"id": 1, "name": "甲", "address": "127.0.0.1:{0}"}])", client.game.port());
        auto welcome = R"({"code": 0, "content": {"account": "kid", "others": "{}", "servers": )" +
                       servers + "}}";
        client.web.answer("/login", [this, welcome](auto&) {
            return StandIn::WebAnswer{200, refuses ? R"({"code": -1})" : welcome};
        });
        allowError("login result ");         // the publisher tells no name
        allowError("没有查找到匹配的信息!"); // nobody knows the phone
        client.start();
        bridge = &RecordingBridge::install();
        bridge->statics = {{"android.os.Build$VERSION.SDK_INT", 30},
                           {"android.os.Build.BRAND", "b"},
                           {"android.os.Build.MODEL", "m"}};
        EXPECT_TRUE(client.reachesLogin());
    }
    ~PhoneLogin() { device::settings().platform = {}; }

    /// The client calls the platform, which answers.
    bool answers(std::string_view call, const std::string& message)
    {
        // A call is awaited by its whole text, arguments and blanks included. The list is emptied
        // before the answer is given, because the answer may set off the next call, which would
        // otherwise be wiped out. If the call does not come, nothing is answered.
        auto& calls = bridge->calls;
        if (!client.until([&] { return std::ranges::find(calls, call) != calls.end(); }))
            return false;
        calls.clear();
        hear(message);
        return true;
    }
    void hear(const std::string& message)
    {
        PlatformBridge::receive("SDKMsgListener", "RecMsgFromAndroid_" + message, "code");
    }
    bool signsIn()
    {
        // Signing in takes three steps: the platform accepts the player, the account service
        // returns the server whose name appears on the screen, and the client reports the account
        // to the platform.
        return answers("login", "loginSuccess") &&
               client.until([&] { return client.said("甲"); }) && answers("onLoginRsp kid  ", "");
    }

    std::atomic<bool> refuses = false; // the account service
    TestClient client;
    RecordingBridge* bridge;
};

} // namespace

TEST_F(PhoneLogin, GoesOverThePlatformAndTheAccountService)
{
    expectError("logfailed");
    // After a failure on the platform's side the player stays at the login, and the button has to
    // start a new call.
    ASSERT_TRUE(answers("login", "loginFailed"));
    client.frames(2);
    EXPECT_TRUE(client.press("登录"));

    expectError("登录账号服失败 code:-1");
    // Now the platform accepts the player but the account service does not. Once the message is
    // confirmed, the client must sign out of the platform as well, or the two would disagree about
    // who is signed in.
    refuses = true;
    ASSERT_TRUE(answers("login", "loginSuccess"));
    ASSERT_TRUE(client.until([&] { return client.said("签名错误"); }));
    EXPECT_TRUE(client.press("确定"));
    ASSERT_TRUE(answers("logout", "logoutSuccess"));
    refuses = false;
    ASSERT_TRUE(signsIn());

    // The server stays silent, so the client hangs in the middle of entering when the sign-out
    // arrives.
    client.game.trouble(Trouble::Silence, {.at = Step::Accept});
    EXPECT_TRUE(client.press("进入游戏"));
    ASSERT_TRUE(client.until([&] { return !client.game.seen().empty(); }));
    // Here the platform signs the player out without being asked, so the message is sent without
    // waiting for a call. The client must start over by itself and leave no spinner from the
    // abandoned attempt.
    hear("logoutSuccess");
    ASSERT_TRUE(signsIn());
    EXPECT_EQ(UISystem::instance->Waiting.count, 0);
    EXPECT_TRUE(client.press("进入游戏"));
    ASSERT_TRUE(client.until([&] { return client.shows("MainPanel"); }, 30));

    // This time the client starts the sign-out from within the game, so its call to the platform
    // is awaited first and then answered.
    UniteSDK::current->Logout({});
    ASSERT_TRUE(answers("logout", "logoutSuccess"));
    ASSERT_TRUE(signsIn());
    EXPECT_TRUE(client.press("进入游戏"));
    EXPECT_TRUE(client.until([&] { return client.shows("MainPanel"); }, 30));
}
