/*
 * Leads a lost connection back into the game by a chain of callbacks: close, connect, log in,
 * restore, end. A failed step goes to Fail, whose question either starts the chain again with the
 * same server and account or ends it at the login. The callbacks hold the object through
 * shared_from_this, so it must be owned by a shared pointer before Begin.
 */
#include "net/reconnect.h"

#include "config/lang.h"
#include "config/needs.h"
#include "engine/time/clock.h"
#include "net/login_server_mgr.h"
#include "net/login_socket.h"
#include "net/messages/account.h"
#include "net/needs.h"

namespace TQ {

Reconnect::Reconnect(LoginSocket& socket)
    : socket(&socket), pause(needs::battleRunning() ? needs::pauseBattle(pause_offline) : nullptr)
{
    HOTFIX_CTOR(socket);
}

void Reconnect::Begin(const Shared<ServerData>& sd, const std::string& serverAccount)
{
    HOTFIX(Begin, sd, serverAccount);
    server = sd;
    account = serverAccount;
    wait = needs::waiting();
    socket->Close();
    needs::releaseSystemModule();
    needs::toast(Lang::To("正在请求重连!"));
    Connect(Clock::realtimeSinceStartup());
}

/// Tries again while the failures come fast: a server that does not answer is given up.
void Reconnect::Connect(float windowStart)
{
    HOTFIX(Connect, windowStart);
    socket->Connect(server->Ip(), server->Port(), 10.0f,
                    [self = shared_from_this(), windowStart](bool isConnected) {
                        // The window counts from Begin, not from the last try. A failure after 1
                        // second is tried again at 4; if that one fails at 6, the player is asked.
                        float past = Clock::realtimeSinceStartup() - windowStart;
                        if (isConnected || past > 5.0f)
                            return self->OnConnect(isConnected);
                        self->socket->Close();
                        self->socket->mainTimer.Register(
                            3.0f, 1, [self, windowStart] { self->Connect(windowStart); });
                    });
}

void Reconnect::OnConnect(bool isConnected)
{
    HOTFIX(OnConnect, isConnected);
    if (!isConnected)
        return Fail();
    needs::logIn(account, [self = shared_from_this()](auto& snapshot) {
        // A login without a snapshot and a restore that throws both end in the question.
        if (!snapshot || !Log::Guard([&] { self->Restore(*snapshot); }))
            self->Fail();
    });
}

void Reconnect::Restore(const NetProto::LoginInfoVo& snapshot)
{
    HOTFIX(Restore, snapshot);
    needs::resetKeepingConnection();
    needs::setCurrentLogin({server, account});
    needs::syncModules(snapshot);
    pause = nullptr;
    if (!needs::resumeBattle())
        needs::showPanel("MainPanel", {}, true);
    needs::toast(Lang::To("网络重连成功!"));
    End();
}

void Reconnect::Fail()
{
    HOTFIX(Fail);
    socket->Close();
    wait = nullptr;
    question.renew();
    auto self = shared_from_this();
    needs::twoButtons({Lang::To("重连"), Lang::To("重连失败，请确认#R网络状态#n之后重试!"),
                       Lang::To("重连"), Lang::To("重登录"),
                       [self] { self->Begin(self->server, self->account); },
                       [self] {
                           self->End();
                           needs::toLogin();
                       },
                       &question});
}

void Reconnect::End()
{
    HOTFIX(End);
    wait = pause = nullptr;
    // This may drop the last pointer from outside; the callback that led here still holds the
    // object.
    socket->reconnect = nullptr;
}

} // namespace TQ
