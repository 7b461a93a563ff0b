#include "client/test_client.h"
#include "log_guard.h"

#include "app/app.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/calendar.h"
#include "engine/time/clock.h"
#include "modules/account/account_module.h"
#include "modules/item/item_module.h"
#include "modules/player/player_module.h"
#include "modules/system/system_module.h"
#include "net/needs.h"

#include <gtest/gtest.h>

using TQ::AccountModule;
using TQ::App;
using TQ::NetProto::CurrencyType;

namespace {

/// A client at its login, after the servers are known.
struct Login : testing::Test {
    Login()
    {
        client.start();
        EXPECT_TRUE(client.signsIn());
    }
    bool isIn() { return App::my->appStateMgr.curState() == TQ::AppStateType::GameIn; }
    bool enters()
    {
        return client.press("进入游戏") && client.until([&] {
            return isIn() && client.shows("MainPanel") && !App::my->netMgr.IsAwaitingReply();
        });
    }

    TestClient client;
};

} // namespace

TEST_F(Login, BringsThePlayerIntoTheGame)
{
    ASSERT_TRUE(enters());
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
    EXPECT_TRUE(
        client.until([&] { return account.walletInfo->HasCurrency(CurrencyType::JADE) == 5030; }));
}

TEST_F(Login, ANewRoleBeginsInItsFirstChapter)
{
    std::string uploads;
    auto platform = hotfix::find("BaseSDK", "__Hotfix_UploadRoleData");
    platform->fill([&](std::span<Any> args) {
        uploads += args[1].text() + " ";
        return Any();
    });
    AccountModule::instance->IsCreateRole = true; // as once the server has made it
    EXPECT_TRUE(client.press("进入游戏"));
    EXPECT_TRUE(client.until([&] { return client.game.seen().find("50/1") != std::string::npos; }));
    platform->clear();
    EXPECT_EQ(uploads, "EnterServer CreateRole ");
    EXPECT_FALSE(AccountModule::instance->IsCreateRole);
    EXPECT_FALSE(client.shows("MainPanel"));
}

TEST_F(Login, ARefusalLeavesThePlayerAtTheLogin)
{
    client.game.answer(12, 2, [](auto&) { return int32_t(-12005); });
    ASSERT_TRUE(client.press("进入游戏"));
    EXPECT_TRUE(client.until([&] { return client.said("账号不存在"); }));
    EXPECT_EQ(App::my->socket->state, TQ::LoginSocket::State::Null);
    EXPECT_FALSE(AccountModule::instance->isInitModelDataEnd);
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
    EXPECT_NE(AccountModule::instance, before);
    EXPECT_TRUE(AccountModule::instance->isInitModelDataEnd);
    EXPECT_EQ(TQ::PlayerModule::instance->GetName(), "Ayu");
    EXPECT_TRUE(isIn());
}

TEST_F(Login, SilenceIsBrokenEveryHalfMinute)
{
    ASSERT_TRUE(enters());
    DateTime tomorrow{calendar::now().ticks + calendar::ticksPerDay};
    client.game.answer(0, 2, [tomorrow](auto&) { return tomorrow; });
    client.game.forget();
    double last = App::my->socket->last_send_timer;
    Clock::setRealTime(last + 29.9);
    client.frames(3);
    EXPECT_EQ(App::my->socket->last_send_timer, float(last));
    Clock::setRealTime(last + 30.1);
    client.frames(3);
    ASSERT_TRUE(client.until([&] { return client.game.seen() == "0/2"; }));
    auto& system = *TQ::SystemModule::instance;
    EXPECT_TRUE(client.until([&] { return system.currentServerTime().ticks >= tomorrow.ticks; }))
        << "the answer sets the clock";
}

TEST_F(Login, TheServersTimersWaitOutsideTheGame)
{
    ASSERT_TRUE(enters());
    int32_t rings = 0;
    TQ::SystemModule::instance->serverTime->Register(0, 1, [&] { ++rings; });
    App::my->appStateMgr.Enter(TQ::AppStateType::PlayCG);
    client.frames(3);
    EXPECT_EQ(rings, 0);
    App::my->appStateMgr.Enter(TQ::AppStateType::GameIn);
    client.frames(3);
    EXPECT_EQ(rings, 1);
}
