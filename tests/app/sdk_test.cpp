/*
 * Tests the SDK layer between the game and its publisher's platform, on Android, iOS and the
 * desktop. Calls to the platform land in a recording bridge, while effects inside the game are
 * added to a string of notes; taken() hands out both and empties them. Answers of the platform
 * come in through hear(), and those of the account service from a local web server. A test has to
 * call start() before it uses taken(), because start() installs the bridge. Tests that go through
 * several platforms build a new TestEngine for each round.
 */
#include "app/needs.h"
#include "app/sdk/editor_sdk.h"
#include "app/sdk/track_event.h"
#include "app/sdk/unite_sdk.h"
#include "app/tables.h"
#include "config/needs.h"
#include "engine/files/preferences.h"
#include "engine/platform/device.h"
#include "engine/time/calendar.h"
#include "engine/time/clock.h"
#include "foundation/build_settings.h"
#include "foundation/resources_path.h"
#include "log_guard.h"
#include "net/needs.h"
#include "recording_bridge.h"
#include "resources/needs.h"
#include "resources/update/ab_server_info.h"
#include "standin/web_server.h"

#include <gtest/gtest.h>

using device::Platform;

namespace {

/// The client at its login screen, on a platform that notes what it is told.
struct Sdk : testing::Test {
    Sdk()
    {
        // The settings are global, so they are reset here and again in the destructor to keep
        // tests apart.
        buildSettings = {};
        // The two channel ids differ, as do the store pages, so a mix-up of the platforms shows.
        buildSettings.androidChannelId = 7;
        buildSettings.iosChannelId = 8;
        buildSettings.androidStorePage = "market://game";
        buildSettings.iosStorePage = "itms://game";
        buildSettings.testUserId = "10001";
        auto& settings = ABServerInfo::current();
        settings.agent = 11;
        settings.version = "1.2";
        settings.chargeURL = "http://charge";
        settings.loginURL = web.url("/login");
        TQ::LoginServerMgr::CreateInstance();
        // The discount is the price in hundredths: 499 is shown as "$4.99" and 1000 as "$10". The
        // second product has neither name nor description.
        client.load({{"ChargeGoodsConfigLO",
                      R"([{"id": "gold.1", "discount": 499, "name": "金币", "describe": "一袋"},
                          {"id": "gold.2", "discount": 1000}])"}});
        // Runs in place of the method that takes the client back to its login, so a test only sees
        // the note.
        relogin->fill([this](auto) {
            note("relogin");
            return Any();
        });
        // Notes the dialog as [title|text|button] and keeps its action, which a test runs through
        // press() as if the player had tapped the button.
        needs::oneButton = [this](auto& title, auto& text, auto& button, bool, auto action) {
            note("[" + title + "|" + text + "|" + button + "]");
            press = action;
            return nullptr;
        };
    }
    ~Sdk()
    {
        // The slot is global and its function holds this fixture, so it must be emptied before the
        // fixture goes.
        relogin->clear();
        TQ::LoginServerMgr::ReleaseInstance();
        ABServerInfo::instance = nullptr;
        buildSettings = {};
    }

    // The platform and the recorder are set before Init, which picks the SDK for that platform and
    // may already call it.
    void start(Platform platform)
    {
        device::settings().platform = platform;
        bridge = &RecordingBridge::install();
        UniteSDK::Init([this](bool isReady) { note(isReady ? "ready" : "not ready"); });
    }
    // Captures copies, so the answers stay valid after this call returns.
    void choose(int32_t server, needs::Player player) const
    {
        needs::currentLogin = [server] {
            auto data = std::make_shared<TQ::ServerData>();
            data->id = server;
            data->name = "Hall";
            return needs::Login{data, "kid"};
        };
        needs::player = [player] { return player; };
    }
    // Runs one frame after the message, so that effects put off until the next frame are there
    // when the test looks.
    void hear(const std::string& message, const std::string& text = "")
    {
        PlatformBridge::receive("SDKMsgListener", message, text);
        client.frames(1);
    }
    /// What happened since the last question, here and on the platform.
    std::string taken()
    {
        // The notes come before the platform's calls whatever their real order was. A test that
        // cares about the order between the two has to check it in another way.
        std::string all = std::exchange(notes, "");
        for (auto& call : std::exchange(bridge->calls, {}))
            all += (all.empty() ? "" : "; ") + call;
        return all;
    }
    void note(const std::string& text) { notes += (notes.empty() ? "" : "; ") + text; }
    /// Given back with the callback that holds it.
    Lease wait()
    {
        // The note is written when the lease ends. A callback that captured it thus reveals the
        // moment it is dropped, even if it was not called.
        return lease([this] { note("go on"); });
    }
    BaseSDK::Done noteDone()
    {
        return [this](bool isGood) { note(isGood ? "good" : "bad"); };
    }

    // Declared before the client and therefore destroyed after it, so the server is there as long
    // as the client is.
    StandIn::WebServer web;
    ClientWithTables client;
    hotfix::Slot* relogin = hotfix::find("BaseSDK", "__Hotfix_OnSdkLogout");
    // Null until start(), and replaced by each further start().
    RecordingBridge* bridge = nullptr;
    std::string notes;
    // The action of the latest dialog; empty as long as none was shown.
    std::function<void()> press;
};

} // namespace

TEST_F(Sdk, TellsThePhonesWhatHappens)
{
    // Looks up the current SDK at each use, because start() makes another one for the second
    // platform.
    auto sdk = [] { return UniteSDK::current; };
    // The cases run in this order and build on each other: the role chosen in the second is used
    // by those after it. Before that, the server is -1 and the role 0 with an empty name.
    struct {
        const char* what;
        std::function<void()> act;
        // What each platform is told; an empty text means no call at all. The two differ in form:
        // for a new role Android gets "77 Kid 3 12", with the server after the name, while iOS
        // gets "3 77 Kid 12", with the server first.
        const char *android, *ios;
    } cases[] = {
        {"before a server is chosen", [&] { sdk()->UploadRoleData(UploadActionType::EnterServer); },
         "submitUserInfo 8 0  -1 0", "___submitGameDataWithAction WyonEnterServer -1 0  0"},
        {"a new role",
         [&] {
             choose(3, {5, 77, "Kid", 12, 0});
             sdk()->UploadRoleData(UploadActionType::CreateRole);
         },
         "submitUserInfo 9 77 Kid 3 12", "___submitGameDataWithAction WyonCreateRole 3 77 Kid 12"},
        {"a new level", [&] { sdk()->UploadRoleData(UploadActionType::RoleUpdate); },
         "submitUserInfo 11 77 Kid 3 12", "___submitGameDataWithAction WyonRoleUpdate 3 77 Kid 12"},
        {"an order", [&] { sdk()->Pay("900", "gold.1"); },
         "pay 900 gold.1 金币 1 499 1 一袋 http://charge USD 3 Hall 77 Kid 12",
         "___pay 900 gold.1 金币 1 499 1 一袋 http://charge USD 3 Hall 77 Kid"},
        {"an order for nothing", [&] { sdk()->Pay("901", "gold.9"); }, "", ""},
        {"prices", [&] { sdk()->GetProductsInformation(); },
         R"(getProductInfo ["gold.1","gold.2"])",
         R"(___getProductsInformationWithProductIDs ["gold.1","gold.2"])"},
        {"an event", [&] { sdk()->OnTrackEvent(TrackEvent::af_login); }, "trackEvent af_login",
         "___onTrackEvent af_login"},
        {"a page",
         [&] { sdk()->ShareGameOnFacebookWithURL("http://page", "t", "i", "d", nullptr); },
         "facebookShare http://page", "___facebookShare http://page t i d"},
        {"an achievement", [&] { sdk()->UnlockAchievement("ga1"); }, "unlockAchievement ga1", ""},
        {"the achievements", [&] { sdk()->ShowAchievements(); }, "showAchievements", ""},
        {"the start of the platform", [&] { sdk()->SdkInit(); }, "initSdk", ""},
        {"a login", [&] { sdk()->Login(nullptr); }, "login", "___login"},
        {"a logout", [&] { sdk()->Logout(nullptr); }, "logout", "___logout"},
    };
    for (Platform platform : {Platform::Android, Platform::IOS}) {
        // With a new engine the first case again finds no server chosen, although the round before
        // chose one.
        TestEngine engine;
        start(platform);
        EXPECT_EQ(taken(), "ready");
        EXPECT_EQ(sdk()->showloginState, 4);
        bool isAndroid = platform == Platform::Android;
        for (auto& [what, act, android, ios] : cases) {
            act();
            EXPECT_EQ(taken(), isAndroid ? android : ios) << what;
        }
        EXPECT_EQ(sdk()->GetChannelId(), isAndroid ? 7 : 8);
        sdk()->OpenAppStore();
        // Opened pages are recorded apart from the calls, so taken() doesn't show them.
        EXPECT_EQ(bridge->opened.at(0), isAndroid ? "market://game" : "itms://game");
    }
}

TEST_F(Sdk, KeepsTheTypesOfTheArguments)
{
    choose(3, {5, 77, "Kid", 12, 0});
    start(Platform::Android);
    UniteSDK::current->UploadRoleData(UploadActionType::EnterServer);
    // The text form of a call hides the types, so the arguments of the latest call are compared
    // directly: the action is a number, but role id, server and level are texts.
    EXPECT_EQ(bridge->arguments, (AnyList{8, "77", "Kid", "3", "12"}));
    UniteSDK::current->Pay("1", "gold.1");
    EXPECT_EQ(bridge->arguments.size(), 14u);
    // The price is a number in the table and goes out as a text.
    EXPECT_EQ(bridge->arguments[4], Any("499"));
}

TEST_F(Sdk, HearsWhatAndroidAnswers)
{
    start(Platform::Android);
    taken();
    // The order matters, since each message meets the state left by those before it. loginFailed
    // uses up the pending login, so the next onNewIntent and loginSuccess have no effect.
    struct {
        const char *message, *text, *effect;
    } cases[] = {
        {"onNewIntent", "", "login"}, // the first login is pending
        {"loginFailed", "", "bad"},
        {"onNewIntent", "", ""},
        {"loginSuccess", "code", ""}, // nobody waits any more
        {"initSuccess", "", "login"},
        {"initFailed", "", "[提示|初始化失败\n请尝试重试或重新登陆|重试]"},
        {"paySuccess", "", "trackEvent af_purchase"},
        {"payFail", "", ""},
        {"facebookShareSuccess", "", "good; facebookShare http://page"},
        {"facebookShareFail", "", ""},
        {"logoutSuccess", "", "out; relogin"},
        {"logoutSuccess", "", "relogin"},
    };
    UniteSDK::current->Login(noteDone());
    // Drops the "login" call just made, so that the first case shows only what its message causes.
    taken();
    for (auto& [message, text, effect] : cases) {
        // Made into a string because comparing two char pointers would compare addresses, not
        // texts. The share is asked for right before its answer, so its call appears in the
        // expected effect.
        if (message == std::string("facebookShareSuccess"))
            UniteSDK::current->ShareGameOnFacebookWithURL("http://page", "", "", "", noteDone());
        if (effect == std::string("out; relogin")) {
            // Sets the callback for the first of the two logouts. It is used once, so the second
            // logout brings just "relogin".
            UniteSDK::current->Logout([this] { note("out"); });
            // Removes the logout call itself, leaving the effects of the answer.
            bridge->calls.clear();
        }
        hear(std::string("RecMsgFromAndroid_") + message, text);
        EXPECT_EQ(taken(), effect) << message;
    }
    // The dialog of initFailed is still the latest one, and its button starts the platform again.
    press();
    EXPECT_EQ(taken(), "initSdk");
}

TEST_F(Sdk, HearsWhatIosAnswers)
{
    start(Platform::IOS);
    auto& sdk = *UniteSDK::current;
    sdk.Login(noteDone());
    sdk.ShareGameOnFacebookWithURL("", "", "", "", noteDone());
    expectError("no way out"); // the client begins anew all the same
    // Fails after its note, so "out; relogin" proves both that it ran and that its error did not
    // stop the return to the login.
    sdk.Logout([this] {
        note("out");
        throw std::runtime_error("no way out");
    });
    taken();
    // All callbacks were handed over beforehand. loginSuccess has no effect because loginFailed
    // has already used up the one for the login.
    for (auto [message, effect] : {std::pair{"loginFailed", "bad"},
                                   {"loginSuccess", ""},
                                   {"facebookShareFail", "bad"},
                                   {"logout", "out; relogin"},
                                   {"paySuccess", "___onTrackEvent af_purchase"}}) {
        hear(std::string("RecMsgFromiOS_") + message, "x");
        EXPECT_EQ(taken(), effect) << message;
    }
}

TEST_F(Sdk, WhoPaysCanDoNothingButWaitForThePlatform)
{
    // Counts the waiting locks now held: taking one adds 1 and giving it back subtracts 1.
    int waits = 0;
    const std::pair<Platform, const char*> phones[] = {{Platform::Android, "RecMsgFromAndroid_pay"},
                                                       {Platform::IOS, "RecMsgFromiOS_pay"}};
    for (auto& [platform, message] : phones) {
        TestEngine engine;
        needs::waiting = [&] {
            ++waits;
            return lease([&] { --waits; });
        };
        start(platform);
        // The empty answer stands for a platform that stays silent.
        for (auto answer : {"Success", "Fail", ""}) {
            // Sets the clock back for each answer, so that every order is placed at second 1.
            Clock::setRealTime(1);
            UniteSDK::current->Pay("1", "gold.1");
            // A second order during the wait must not leave a second lock behind, so the count
            // below is still 1.
            UniteSDK::current->Pay("2", "gold.1");
            // 2.9 seconds after the order the wait still holds. Without an answer it is over at
            // 4.1, which is 3.1 seconds after it; with an answer it ends already at 3.9.
            Clock::setRealTime(3.9);
            client.frames(1);
            EXPECT_EQ(waits, 1);
            if (*answer)
                hear(std::string(message) + answer);
            else
                Clock::setRealTime(4.1);
            client.frames(1);
            EXPECT_EQ(waits, 0) << message << answer;
        }
        // The product is missing from the table, so no order goes out and nothing may lock the
        // screen.
        UniteSDK::current->Pay("3", "gold.9");
        EXPECT_EQ(waits, 0) << "it is not sold";
    }
}

TEST_F(Sdk, ShowsThePricesOfTheStoreOrElseOfTheTable)
{
    // gold.1 appears twice and the later entry counts. Its currency symbol is empty: Android shows
    // the price as it is, iOS puts "$" in front.
    const char* answer = R"([{"id": "gold.1", "currencySymbol": "€", "price": "9 €"},
                             {"id": "gold.1", "currencySymbol": "", "price": "5 €", "name": "x"}])";
    // gold.2 is not in the answer and so falls back to the table, 1000 giving "$10". With
    // unreadable JSON both prices come from the table.
    struct {
        Platform platform;
        const char *message, *answer, *first, *second;
    } cases[] = {
        {Platform::Android, "RecMsgFromAndroid_getProductsInformationWithProductIDs", answer, "5 €",
         "$10"},
        {Platform::IOS, "RecMsgFromiOS_getProductsInformationWithProductIDs", answer, "$5 €",
         "$10"},
        {Platform::Android, "RecMsgFromAndroid_getProductsInformationWithProductIDs", "[{]",
         "$4.99", "$10"},
        {Platform::Desktop, "", "", "$4.99", "$10"},
    };
    for (auto& [platform, message, answer, first, second] : cases) {
        TestEngine engine;
        start(platform);
        // Before the prices were asked for, a sold product and an unknown one both give a bare
        // "$".
        for (auto id : {"unknown", "gold.2"})
            EXPECT_EQ(UniteSDK::current->GetProductInfo(id).priceStr, "$") << "not told yet";
        bool isNews = false;
        TQ::EventAgent shop;
        // Subscribed before the request, so that no news is missed. On phones the event also comes
        // when the answer can't be read, since the shop then shows the prices of the table.
        shop.Subscribe(TQ::EventID::OnRefreshStore, [&] { isNews = true; });
        UniteSDK::current->GetProductsInformation();
        if (answer == std::string("[{]"))
            allowError("OnRecProductInfoFromSdk parse data error:"); // and where
        // The desktop has no message, because no platform answers there.
        if (*message)
            hear(message, answer);
        EXPECT_EQ(UniteSDK::current->GetProductInfo("gold.1").priceStr, first);
        EXPECT_EQ(UniteSDK::current->GetProductInfo("gold.2").priceStr, second);
        EXPECT_EQ(isNews, platform != Platform::Desktop) << "there they are told at once";
    }
}

TEST_F(Sdk, SignsInAtTheAccountService)
{
    // The same agent, code, type and time appear in the request further down, so its sign must be
    // this one too.
    EXPECT_EQ(BaseSDK::GetSign(11, "abc", "GOOGLE", 1700000000000),
              "2cfa8f8dd639b5e0617f0d04bff6fe71");
    // An empty code is signed as well and doesn't lead to an empty result.
    EXPECT_NE(BaseSDK::GetSign(11, "", "GOOGLE", 1700000000000), "");

    Clock::setRealTime(1);
    // Sets the date to 1700000000 seconds after the Unix epoch, which the request states in
    // milliseconds as 1700000000000.
    calendar::set({calendar::unixEpoch + 1700000000 * calendar::ticksPerSecond});
    // "others" is JSON packed into a string, so it has to be parsed a second time. Its token is a
    // number here, to check that it is passed on as a text.
    web.answer("/login", [](auto&) {
        return StandIn::WebAnswer{200, R"({"code": 0, "content": {"account": "kid", "gameSign": "s",
            "others": "{\"userName\": \"Kid\", \"accessToken\": 70}",
            "servers": [{"id": 3, "name": "Hall"}]}})"};
    });
    start(Platform::Android);
    // The text of this message is the code that the request carries as authorizeCode.
    hear("RecMsgFromAndroid_loginSuccess", "abc");
    taken();
    UniteSDK::current->RequestLoginServer([this](auto info) {
        note(info->account + "@" + info->servers.at(0)->name);
        bridge->calls.clear(); // the platform hears of it only now
    });
    EXPECT_TRUE(client.until([&] { return !notes.empty(); }));
    // The callback cleared the recorder, so onLoginRsp can only have come after it. Its arguments
    // are the account, then userName and accessToken from "others".
    EXPECT_EQ(taken(), "kid@Hall; onLoginRsp kid Kid 70");
    EXPECT_EQ(bridge->arguments.at(2), Any("70")) << "the platform takes texts";
    EXPECT_EQ(web.requests("/login").at(0).body,
              "oid=11&authorizeCode=abc&sdkType=GOOGLE&version=1.2&timestamp=1700000000000"
              "&sign=2cfa8f8dd639b5e0617f0d04bff6fe71");
}

TEST_F(Sdk, ATokenThatCantBeReadStaysOutOfTheLog)
{
    // The outer JSON is sound, but the text in "others" breaks off inside the token, so only the
    // second parse fails.
    web.answer("/login", [](auto&) {
        return StandIn::WebAnswer{
            200, R"({"code": 0, "content": {"others": "{\"accessToken\": \"secret"}})"};
    });
    start(Platform::Android);
    taken();
    // The expected message reports the failure without quoting the text that could not be parsed.
    expectError("login result can't be read!");
    // No callback is needed: the platform still gets a call, and that is what the test waits for.
    UniteSDK::current->RequestLoginServer(nullptr);
    EXPECT_TRUE(client.until([&] { return !bridge->calls.empty(); }));
}

TEST_F(Sdk, AFailedLoginAsksForAnotherOne)
{
    start(Platform::IOS);
    taken();
    struct {
        const char* what;
        StandIn::WebAnswer answer;
        // The tip goes into the dialog and the error into the log; an empty error means that no
        // log entry is expected.
        const char *tip, *error;
    } cases[] = {
        {"a code", {200, R"({"code": -1})"}, "签名错误", "登录账号服失败 code:-1"},
        {"a code without a text", {200, R"({"code": 5})"}, "", "登录账号服失败 code:5"},
        {"no content", {200, R"({"code": 0})"}, "数据异常，解析失败", ""},
        {"no JSON", {200, "<html>"}, "数据异常，解析失败", ""},
        {"a failure", {500, ""}, "请求失败", ""},
    };
    for (auto& [what, answer, tip, error] : cases) {
        // Copies the answer into the function, so that it doesn't depend on the loop variable.
        web.answer("/login", [answer = answer](auto&) { return answer; });
        if (*error)
            expectError(error);
        // The callback must not run on a failed login. It carries the lease, so "go on" shows that
        // it was let go.
        UniteSDK::current->RequestLoginServer([wait = wait()](auto) { ADD_FAILURE(); });
        EXPECT_TRUE(client.until([&] { return press != nullptr; })) << what;
        // Empties press before running the action, so that the next round really waits for a
        // dialog of its own.
        std::exchange(press, nullptr)();
        // The callback is dropped, the dialog shows the tip, and its button logs out. The failure
        // 500, for example, gives "[提示|请求失败\n请尝试重新登陆|确定]" between "go on" and "___logout".
        EXPECT_EQ(taken(), filled("go on; [提示|{0}\n请尝试重新登陆|确定]; ___logout", tip))
            << what;
    }
    ABServerInfo::current().loginURL = "http://[";
    // An address that can't be used fails within the call, so no frame is run. "___logout" is
    // absent because nobody presses the button.
    UniteSDK::current->RequestLoginServer([wait = wait()](auto) { ADD_FAILURE(); });
    EXPECT_EQ(taken(), "go on; [提示|参数错误\n请尝试重新登陆|确定]");
}

TEST_F(Sdk, ReportsTheInstallationOnce)
{
    buildSettings.reportUrl = web.url("/active");
    buildSettings.gameId = "42";
    int status = 500;
    // Reads status by reference, so changing the variable below changes the next answer.
    web.answer("/active", [&](auto&) { return StandIn::WebAnswer{status, ""}; });
    auto count = [&] { return web.requests("/active").size(); };
    start(Platform::Android);

    UniteSDK::current->Login(nullptr);
    // A failing report is sent four times for one login. Then it stops, and nothing is saved, so a
    // later login tries again.
    EXPECT_TRUE(client.until([&] { return count() == 4; }));
    EXPECT_FALSE(client.until([&] { return count() > 4; }, 0.2));
    EXPECT_FALSE(preferences::has("device_active"));

    // Now a single request is enough, which makes five in all, and the saved mark keeps the third
    // login from sending a sixth.
    status = 200;
    UniteSDK::current->Login(nullptr);
    EXPECT_TRUE(client.until([] { return preferences::has("device_active"); }));
    UniteSDK::current->Login(nullptr);
    EXPECT_FALSE(client.until([&] { return count() > 5; }, 0.2));

    auto request = web.requests("/active").back();
    EXPECT_EQ(request.type, "application/json");
    std::string body = request.body;
    // The body is checked in two pieces because the time between them changes from run to run. The
    // channel 7 in the second piece is the Android one from the fixture.
    EXPECT_TRUE(body.starts_with(R"({"event":"active","data_ver":"1.10","server_ts":")")) << body;
    EXPECT_NE(body.find(R"("is_test":"test","game":{"game_id":"42","game_ver":"1.0"},)"
                        R"("agent":{"game_channel_id":"7"},"device":{"android_imei":")"),
              body.npos)
        << body;
}

TEST_F(Sdk, ADesktopNeedsNoPublisher)
{
    start(Platform::Desktop);
    EXPECT_EQ(taken(), "ready");
    auto& sdk = dynamic_cast<EditorSDK&>(*UniteSDK::current);
    EXPECT_EQ(sdk.showloginState, 0);

    client.write("Data/ServerList.json", R"([{"id": 3, "name": "Hall", "address": "h:7"}])");
    auto servers = [this](auto info) {
        note(filled("{0} servers", info->servers.size()));
        EXPECT_EQ(info->account, "");
    };
    // The callback comes with the next frame and not within the call, as the empty result right
    // after it shows.
    sdk.RequestLoginServer(servers);
    EXPECT_EQ(taken(), "");
    client.frames(1);
    EXPECT_EQ(taken(), "1 servers");
    // A list that can't be read still leads to the callback, with no servers, so the login screen
    // isn't left waiting.
    client.write("Data/ServerList.json", "[{");
    expectError("ServerList.json");
    allowError("BadJson");
    sdk.RequestLoginServer(servers);
    client.frames(1);
    EXPECT_EQ(taken(), "0 servers");

    sdk.ShareGameOnFacebookWithURL("", "", "", "", noteDone());
    EXPECT_EQ(taken(), "good");
    // Nothing was saved yet, so the id of the device serves as the account.
    EXPECT_EQ(sdk.LoadFile().uid, device::uniqueId());
    sdk.SaveFile({"secret", "kid", "7"});
    EXPECT_EQ(taken(), "relogin");
    // Of the three values just the uid reaches the file; token and channel code are written empty.
    EXPECT_EQ(files::readText(ResourcesPath::WritePath() + "unite_account"),
              R"({"token":"","uid":"kid","channel_code":""})");
    EXPECT_EQ(sdk.LoadFile().uid, "kid");
    sdk.Logout([this] { note("out"); });
    EXPECT_EQ(taken(), "out; relogin");
    // The logout also forgets the saved account, so the id of the device is back.
    EXPECT_EQ(sdk.LoadFile().uid, device::uniqueId());
}

TEST_F(Sdk, ThePlayerTriesABridgeAgainThatIsNotReady)
{
    int attempts = 0;
    auto slot = hotfix::find("EditorSDK", "__Hotfix_Init");
    // Replaces the start of the desktop SDK. args[1] is the callback that takes the result, which
    // is false for the first two attempts and true for the third.
    slot->fill([&](std::span<Any> args) {
        args[1].to<BaseSDK::Done>()(++attempts == 3);
        return Any();
    });
    start(Platform::Desktop);
    press();
    // start() made the first attempt and its dialog, and the press made the second attempt and
    // another dialog. The next press succeeds.
    EXPECT_EQ(std::ranges::count(notes, '['), 2);
    press();
    // Emptied before the test ends, because the function refers to the local counter.
    slot->clear();
    EXPECT_TRUE(notes.ends_with("; ready")) << notes;
    EXPECT_EQ(attempts, 3);
}

TEST_F(Sdk, WithoutItsPlatformTheIosBridgeSignsInAtOnce)
{
    device::settings().platform = Platform::IOS;
    UniteSDK::Init([](bool) {});
    UniteSDK::current->Login(noteDone());
    // Reads the notes directly, since without start() there is no recorder for taken() to empty.
    // The login is reported as good within the call.
    EXPECT_EQ(notes, "good");
}
