/*
 * Drives a started client through logouts, lost connections, reconnects, the Escape key, state
 * changes and refused requests, and checks what is renewed and what stays. The fixture brings it
 * to the login with a module that counts its pushes and a script that counts messages of another
 * module. Tests that need the server call connect() first; expectAnswers() and request() then show
 * whether both handlers and the request numbers work.
 */
#include "client/test_client.h"
#include "log_guard.h"

#include "app/app.h"
#include "app/hot/ref_type.h"
#include "app/module/module_mgr.h"
#include "app/needs.h"
#include "app/sdk/unite_sdk.h"
#include "config/config_utility.h"
#include "engine/engine.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "modules/account/account_module.h"
#include "modules/system/system_module.h"
#include "net/needs.h"

#include <gtest/gtest.h>

using TQ::App;

namespace Features {

/// Counts its pushes.
class MailModule : public TQ::ModuleBase {
public:
    static constexpr int16_t MODULE = 24;
    static inline Shared<MailModule> instance;

    void onRec_mail(int32_t) { ++mails; }
    void OnStart(const Any&) override { isStarted = true; }

    int32_t mails = 0;
    bool isStarted = false;

    // Command -1 of module 24 goes to onRec_mail; the number it carries is not looked at.
    static constexpr std::tuple pushes{NetCmd{-1, &MailModule::onRec_mail}};
    REFLECT_DERIVED(MailModule, TQ::ModuleBase, mails)
};

} // namespace Features

using Features::MailModule;

namespace {

/// A client at its login, with one feature and one message that only a script handles.
struct Session : testing::Test {
    Session() : client(addHotHandler)
    {
        client.start();
        needs::features = [] {
            return std::vector{TQ::module<TQ::SystemModule>(), TQ::module<TQ::AccountModule>(),
                               TQ::module<MailModule>()};
        };
        needs::accountReady = [] { return true; };
        EXPECT_TRUE(client.reachesLogin());
    }
    // Runs before the client is destroyed, so the static pointer does not hold the module beyond
    // it.
    ~Session() { MailModule::instance = nullptr; }

    static void addHotHandler(packs::Entries& pack)
    {
        // The field calls records what has run and in which order. The NetMonitor attribute ties
        // Count to command -1 of module 47.
        std::string_view text = R"(return {{name = "hot.hotApp"},
            {name = "Hot.ConfigInit", fields = {{"calls", "string", static = true}}, methods = {
                {"LoadAll", function() Hot.ConfigInit.calls = "load" end, static = true},
                {"LangTo", function() Hot.ConfigInit.calls = Hot.ConfigInit.calls .. " translate" end,
                 static = true}}},
            {name = "Hot.Mails", fields = {{"count", "int", static = true}}, methods = {
                {"Count", function() Hot.Mails.count = Hot.Mails.count + 1 end,
                 static = true, attributes = {{"NetMonitor", 47, -1}}}}}})";
        pack["Data/DyncDll.dll"] = Bytes(text.begin(), text.end());
    }
    static Any hotField(std::string_view type, std::string_view field)
    {
        return qel::RefType(*qel::IL::Help::GetTypeByFullName(type)).GetField(field);
    }
    static int32_t hotMails() { return hotField("Hot.Mails", "count").number<int32_t>(); }

    /// Both handlers hear of a message.
    void expectAnswers()
    {
        // The script's count may live on through a logout while MailModule is made anew, so one is
        // compared with its former value and the other with 1. Hence this works once for each new
        // MailModule. The mail is pushed first, so it has arrived once the later message is
        // counted.
        int32_t before = hotMails();
        client.game.push(24, -1, 1);
        client.game.push(47, -1);
        EXPECT_TRUE(client.until([&] { return hotMails() == before + 1; }));
        EXPECT_EQ(MailModule::instance->mails, 1);
    }
    /// The number of the next request.
    int64_t request()
    {
        bool isAnswered = false;
        App::my->socket->SendRequest<int32_t>(12, 2, {}, [&](int32_t) { isAnswered = true; });
        EXPECT_TRUE(client.until([&] { return isAnswered; }));
        return client.game.requests().back().number;
    }
    void pressEscape()
    {
        // Down and up get two frames each, so that the client sees both.
        for (bool isDown : {true, false}) {
            input::setKey(input::Key::Escape, isDown);
            client.frames(2);
        }
    }
    bool isAsked() { return client.said("是否退出游戏?"); }
    /// After the dialog has closed.
    bool isAskedNoMore()
    {
        return client.until([&] { return !isAsked(); });
    }

    TestClient client;
};

} // namespace

TEST_F(Session, ALogoutMakesEverythingNewButTheManagers)
{
    client.connect();
    expectAnswers();
    request();
    EXPECT_GT(request(), 2);
    auto managers = App::my->moduleMgr.get();
    // Holding the old module lets the test look at isDestroy afterwards, and keeps its address
    // from being given to the new one.
    auto module = MailModule::instance;

    UniteSDK::current->Logout({});
    client.frames(2);
    EXPECT_TRUE(client.logged("Relogin"));
    EXPECT_TRUE(client.shows("LoginPanel"));
    EXPECT_EQ(App::my->moduleMgr.get(), managers);
    EXPECT_NE(MailModule::instance, module);
    EXPECT_TRUE(module->isDestroy);
    client.connect();
    // The last request before the logout had a number beyond 2; a 2 here shows that the count has
    // begun anew.
    EXPECT_EQ(request(), 2);
    expectAnswers();
}

TEST_F(Session, ALogoutLeadsToTheLoginWhateverFails)
{
    for (auto [type, step] : {std::pair{"TQ.BattleMgr", "__Hotfix_Release"},
                              {"TQ.UI.UISystem", "__Hotfix_HideAllPanel"}}) {
        auto module = MailModule::instance;
        // Hidden beforehand, so that seeing it later proves that the logout opened it.
        needs::hidePanel("LoginPanel", false);
        expectError(step);
        auto slot = hotfix::find(type, step);
        slot->fill([step = step](auto) -> Any { throw std::runtime_error(step); });
        UniteSDK::current->Logout({});
        // The step has failed within Logout by now, so the slot can be emptied before the frames
        // run.
        slot->clear();
        client.frames(2);
        EXPECT_TRUE(client.shows("LoginPanel")) << step;
        EXPECT_NE(MailModule::instance, module) << step;
    }
}

TEST_F(Session, ALostConnectionLeadsBackToTheLogin)
{
    client.connect();
    client.game.hangUp();
    ASSERT_TRUE(client.until([&] { return client.logged("Relogin"); }));
    EXPECT_TRUE(client.said("网络连接断开!"));
    EXPECT_TRUE(client.shows("LoginPanel"));
    EXPECT_EQ(App::my->appStateMgr.curState(), TQ::AppStateType::BeginLogin);
    client.connect();
    expectAnswers();
}

TEST_F(Session, AReconnectKeepsTheSocketAndRestartsTheModules)
{
    client.connect();
    auto module = MailModule::instance;
    App::my->OnReconnect();
    TQ::NetProto::LoginInfoVo snapshot;
    snapshot.content[MailModule::MODULE] = 0;
    needs::syncModules(snapshot);
    EXPECT_NE(MailModule::instance, module);
    EXPECT_TRUE(MailModule::instance->isStarted);
    EXPECT_FALSE(client.shows("LoginPanel"));
    // The requests count from the start again although the socket is the same, as the single
    // connection below shows.
    EXPECT_EQ(request(), 2);
    expectAnswers();
    EXPECT_EQ(client.game.connections(), 1);
}

TEST_F(Session, EscapeAsksWhetherToQuit)
{
    pressEscape();
    EXPECT_TRUE(isAsked());
    pressEscape();
    EXPECT_TRUE(isAskedNoMore());
    pressEscape();
    EXPECT_TRUE(client.press("取消"));
    EXPECT_TRUE(isAskedNoMore());
    EXPECT_FALSE(Engine::current().isQuitting());

    std::string asked;
    bool isTaken = false;
    needs::visiblePanels = [&] {
        auto panel = [&](int32_t cameraType, int32_t depth) {
            // depth is copied because it is gone once panel returns; asked and isTaken belong to
            // the test and live on.
            return needs::VisiblePanel{cameraType, depth, [&, depth] {
                                           asked += std::to_string(depth) + " ";
                                           return isTaken;
                                       }};
        };
        return std::vector{panel(0, 20), panel(1, 5), panel(1, 9)};
    };
    pressEscape();
    // The higher camera type comes first, and within one type the greater depth: (1, 9), (1, 5),
    // (0, 20). As none takes the key, the question appears.
    EXPECT_EQ(asked, "9 5 20 ");
    EXPECT_TRUE(isAsked());
    pressEscape();
    EXPECT_TRUE(isAskedNoMore());
    isTaken = true;
    pressEscape();
    // The top panel takes the key, so the others are not asked and no dialog opens. The press that
    // closed the dialog before asked no panel either, or more numbers would stand here.
    EXPECT_EQ(asked, "9 5 20 9 ");
    EXPECT_FALSE(isAsked());
    isTaken = false;
    for (int i = 0; i < 3; ++i) // asks, takes it back, and asks again while that fades away
        pressEscape();
    // Time for the earlier dialog to finish fading, which must not carry the new one off.
    client.frames(120);
    EXPECT_TRUE(isAsked());
    pressEscape();
    EXPECT_TRUE(isAskedNoMore());
    pressEscape();
    EXPECT_TRUE(client.press("确定"));
    EXPECT_TRUE(Engine::current().isQuitting());
}

TEST_F(Session, AStateEndsBeforeTheNextBegins)
{
    using enum TQ::AppStateType;
    std::string order;
    TQ::EventAgent events;
    events.Subscribe(TQ::StateEvent::End, BeginLogin, [&] { order += "login "; });
    events.Subscribe(TQ::StateEvent::Begin, PlayCG, [&] { order += "film "; });
    events.Subscribe(TQ::StateEvent::End, PlayCG, [&] { order += "end"; });
    auto& states = App::my->appStateMgr;
    states.Enter(PlayCG);
    EXPECT_EQ(order, "login film ");
    // The current state ends before the failure, so "end" is added and Null remains instead of
    // PlayCG.
    EXPECT_THROW(states.Enter(CreateCharacter), std::runtime_error); // nobody has built it
    EXPECT_EQ(order, "login film end");
    EXPECT_EQ(states.curState(), Null);
}

TEST_F(Session, HotFixesLoadAndTranslateTheirTablesToo)
{
    EXPECT_EQ(hotField("Hot.ConfigInit", "calls"), Any("load"));
    ConfigUtility::LangTo();
    EXPECT_EQ(hotField("Hot.ConfigInit", "calls"), Any("load translate"));
}

TEST_F(Session, ARefusedRequestTellsThePlayerWhy)
{
    client.connect();
    // This answer stands for a refusal; request() expects its callback to run all the same.
    client.game.answer(12, 2, [](auto&) { return int32_t(-12005); });
    request();
    EXPECT_TRUE(client.until([&] { return client.said("账号不存在"); }));
}
