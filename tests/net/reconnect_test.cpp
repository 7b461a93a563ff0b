/*
 * Breaks the connection of a logged-in player and follows what the client does until it is back in
 * the game, asks the player or goes to the login. The fixture replaces the needs of the
 * reconnection with functions that note their calls, so world.calls shows the whole sequence as
 * one text. Time moves through step(), and until() waits for what the socket and the server do.
 * Most tests start with lose() and then let the new attempt succeed, fail or end early.
 */
#include "net/world.h"

#include "config/needs.h"
#include "net/login_server_mgr.h"
#include "net/messages/account.h"
#include "net/messages/result.h"
#include "net/needs.h"

using namespace TQ;
using NetProto::LoginInfoVo;
using NetProto::Result;
using StandIn::GameServer;

namespace {

/// A player in the game, with a clock that the test moves.
struct ReconnectTest : testing::Test {
    // The needs are set before the login, which uses the first connection. forget() then clears
    // the requests seen so far but not the count of connections, so a single new attempt makes it
    // 2.
    ReconnectTest()
    {
        sd = std::make_shared<ServerData>();
        sd->address = filled("127.0.0.1:{0}", server.port());
        world.stopClock();
        needs::currentLogin = [this] { return needs::Login{sd, "me"}; };
        needs::setCurrentLogin = [this](auto& login) { world.note("current " + login.account); };
        needs::logIn = [this](auto account, auto done) {
            world.note("login " + std::string(account));
            // Two requests in a row: the login itself, then the snapshot. done gets null if either
            // fails. It is captured by value because the replies come after this function has
            // returned.
            world.socket.SendRequest<int32_t>(12, 2, {}, [this, done](int32_t code) {
                if (code != 0)
                    return done(nullptr);
                world.socket.SendRequest<Result<LoginInfoVo>>(
                    12, 7, {}, [done](auto& reply) { done(reply.code ? nullptr : reply.content); });
            });
        };
        // Clears handlers, queued messages and timers but leaves the socket alone, as the new
        // connection is already in use at this point.
        needs::resetKeepingConnection = [this] {
            world.note("reset");
            world.netMgr.Destroy();
            world.netDispatcher.Release();
            world.mainTimer.Release();
        };
        needs::syncModules = [this](auto& snapshot) {
            world.note(filled("sync {0}", snapshot.worldLevel));
        };
        needs::battleRunning = [this] { return isFighting; };
        // The battle stays paused as long as the lease is held; "play" marks its release.
        needs::pauseBattle = [this](auto) {
            world.note("pause");
            return lease([this] { world.note("play"); });
        };
        // Answers whether there is a battle to go back to; without one the main panel is shown.
        needs::resumeBattle = [this] {
            world.note("resume");
            return isFighting;
        };
        needs::showPanel = [this](auto name, auto&, bool) { world.note(std::string(name)); };
        EXPECT_TRUE(world.login(server.port()));
        server.forget();
    }

    /// Moves the clock over the pause before the notice.
    void lose()
    {
        server.hangUp();
        EXPECT_TRUE(world.until([&] { return world.socket.isOffline; }));
        // The battle is paused at once, while the notice to the player comes only with the step
        // below.
        EXPECT_EQ(world.calls, isFighting ? "pause" : "");
        world.step(0.1f);
    }
    bool said(std::string_view text) { return world.calls.find(text) != std::string::npos; }

    GameServer server;
    Shared<ServerData> sd;
    NetWorld world;
    bool isFighting = false;
};

// The question shown when reconnecting has failed: its button 0 tries again, button 1 goes to the
// login.
constexpr const char* failed = "<重连>";

} // namespace

TEST_F(ReconnectTest, BringsThePlayerBackIntoTheBattle)
{
    isFighting = true;
    lose();
    EXPECT_TRUE(world.until([&] { return said("[网络重连成功!]"); }));
    // The reset comes after the login has been answered, and the battle plays on only after the
    // new data has been synced.
    EXPECT_EQ(world.calls, "pause [网络连接断开!] [正在请求重连!] login me reset current me sync 1 "
                           "play resume [网络重连成功!]");
    EXPECT_EQ(server.seen(), "0/3 12/2 12/7");
    EXPECT_EQ(world.spinners, 0);
    world.socket.SendRequest<int32_t>(12, 9, {}, [&](auto&) { world.note("alive"); });
    EXPECT_TRUE(world.until([&] { return said("alive"); }));
    // The reset also restarted the numbers, so the first request after it has number 2. Its answer
    // shows that the new connection outlived the reset.
    EXPECT_EQ(server.requests().back().number, 2);
}

TEST_F(ReconnectTest, ShowsTheMainPanelWithoutABattle)
{
    lose();
    EXPECT_TRUE(world.until([&] { return said("[网络重连成功!]"); }));
    EXPECT_EQ(world.calls, "[网络连接断开!] [正在请求重连!] login me reset current me sync 1 "
                           "resume MainPanel [网络重连成功!]");
}

TEST_F(ReconnectTest, TriesARefusingServerThreeTimes)
{
    server.close();
    lose();
    using State = LoginSocket::State;
    auto isRefused = [&] { return world.socket.state == State::Null || said(failed); };
    // Two pauses of 3 seconds between three attempts: nothing may start after 2.99 seconds, and
    // the next attempt must be under way after 3.01.
    for (float pause : {3.0f, 3.0f}) {
        EXPECT_TRUE(world.until(isRefused));
        world.step(pause - 0.01f);
        EXPECT_EQ(world.socket.state, State::Null) << "tried too early";
        world.step(0.02f);
        EXPECT_EQ(world.socket.state, State::Connecting);
    }
    EXPECT_TRUE(world.until([&] { return said(failed); }));
    EXPECT_EQ(world.spinners, 0);

    server.open();
    world.calls.clear();
    world.buttons[0](); // tries again
    EXPECT_TRUE(world.until([&] { return said("[网络重连成功!]"); }));
}

TEST_F(ReconnectTest, TriesASilentServerOnce)
{
    isFighting = true;
    // The server takes the connection but does not answer, so only the clock can end the attempt:
    // not after 9.9 seconds, but after 10.1. Unlike a refusal, this is not tried again by itself.
    server.trouble(StandIn::Trouble::Silence, {.at = StandIn::Step::Accept});
    lose();
    EXPECT_TRUE(world.until([&] { return !server.seen().empty(); }));
    world.step(9.9f);
    EXPECT_FALSE(said(failed));
    world.step(0.2f);
    EXPECT_TRUE(said(failed));
    EXPECT_EQ(server.connections(), 2);
    world.buttons[1](); // back to the login
    // The pause of the battle ends before the login is shown.
    EXPECT_TRUE(said("<重连> play toLogin"));
}

TEST_F(ReconnectTest, AsksOnceWhateverGoesWrongAtTheLogin)
{
    using StandIn::Trouble;
    for (auto expected : {"类型[48]无效", "handler invoke error!", "QuickLZ", "ip:127.0.0.1"})
        allowError(expected);
    // Starts with the connection of the fixture. Each round adds two, the attempt that fails and
    // the one from the button.
    int32_t connections = 1;
    for (Trouble trouble :
         {Trouble::Refusal, Trouble::Close, Trouble::BadContent, Trouble::BadPacking}) {
        // lose() compares all the calls noted so far, so those of the round before must go first.
        world.calls.clear();
        server.forget();
        server.trouble(trouble, {.at = StandIn::Step::Login, .code = -12006});
        lose();
        EXPECT_TRUE(world.until([&] { return said(failed); }));
        // Hanging up once more and waiting 5 seconds, longer than the pause between attempts, must
        // bring neither a second question nor another connection.
        server.hangUp();
        for (int i = 0; i < 50; ++i)
            world.step(0.1f);
        EXPECT_EQ(world.count(failed), 1) << int(trouble);
        EXPECT_EQ(world.spinners, 0) << int(trouble);
        EXPECT_EQ(server.seen(), "0/3 12/2") << int(trouble);
        EXPECT_EQ(server.connections(), ++connections) << int(trouble);
        world.buttons[0]();
        EXPECT_TRUE(world.until([&] { return said("[网络重连成功!]"); }));
        ++connections;
    }
}

TEST_F(ReconnectTest, EndsSilentlyWithTheSession)
{
    isFighting = true;
    server.close();
    lose();
    EXPECT_TRUE(world.until([&] { return world.socket.state == LoginSocket::State::Null; }));
    EXPECT_EQ(world.spinners, 1) << "it waits for another try";
    world.calls.clear();
    // Dropping the reconnection while it waits for its next attempt must release the battle and
    // the spinner without asking anything.
    world.socket.reconnect = nullptr; // as a new login does it
    world.mainTimer.Release();
    EXPECT_EQ(world.calls, "play");
    EXPECT_EQ(world.spinners, 0);
}

TEST_F(ReconnectTest, ResetsNothingWithoutASnapshot)
{
    isFighting = true;
    // Without a snapshot there must be no "reset" among the calls: the old state is given up only
    // when a new one is at hand.
    server.answer(12, 7, [](auto&) { return Result<LoginInfoVo>{{-5}, nullptr}; });
    lose();
    EXPECT_TRUE(world.until([&] { return said(failed); }));
    EXPECT_EQ(world.calls, "pause [网络连接断开!] [正在请求重连!] login me [code -5] <重连>");
    // A code of 0 with no content counts as a failure too, only without an error text. The battle
    // is still paused from before, so "pause" is not noted again.
    server.answer(12, 7, [](auto&) { return Result<LoginInfoVo>{{0}, nullptr}; });
    world.calls.clear();
    world.buttons[0]();
    EXPECT_TRUE(world.until([&] { return said(failed); }));
    EXPECT_EQ(world.calls, "[正在请求重连!] login me <重连>");
}

TEST_F(ReconnectTest, AsksAfterALoginElsewhere)
{
    // The flag must be set before the connection ends, as it decides between trying again at once
    // and asking the player.
    world.netMgr.Reg<Any>(12, -1, [&](auto&) { world.socket.isForcedOffline = true; });
    server.push(12, -1); // arrives right before the end of the connection
    lose();
    EXPECT_EQ(world.calls, "<顶号>");
    // No attempt is made within 5 seconds; the count stays at the first connection.
    for (int i = 0; i < 50; ++i)
        world.step(0.1f);
    EXPECT_EQ(server.connections(), 1);
    // In this question button 0 quits and button 1 reconnects.
    world.buttons[0]();
    EXPECT_EQ(world.calls, "<顶号> quit");
    world.buttons[1]();
    EXPECT_TRUE(world.until([&] { return said("[网络重连成功!]"); }));
}

TEST_F(ReconnectTest, GoesToTheLoginWithoutThePlayersData)
{
    // Without the account data there is nothing to return to, so no attempt is made and the login
    // follows the notice directly.
    world.accountReady = false;
    lose();
    EXPECT_EQ(world.calls, "[网络连接断开!] toLogin");
}
