/*
 * Runs a connection to the game server from the first try to its loss. Connect moves the state
 * from Null to Connecting, OnConnected to SyncProto, and SyncProto to Connected once a schema is
 * loaded; from then on Dispatch passes messages to NetMgr. Events arrive through an Attempt, which
 * queues them for the main thread and drops them once it is over. Finish tells the caller how the
 * try ended, and OnOffline handles a loss in any of these states. Another Connect needs a Close
 * first, which brings the state back to Null.
 */
#include "net/login_socket.h"

#include "config/lang.h"
#include "engine/text/parse.h"
#include "engine/time/clock.h"
#include "net/cut_link.h"
#include "net/needs.h"
#include "net/proto_describe.h"
#include "net/protocol_helper.h"
#include "net/reconnect.h"
#include "net/socket_client.h"

namespace TQ {

namespace {

// In SyncProto, a message with MD5_DESCRIPTION carries a hash as text; one with another command is
// taken as the schema itself.
enum SystemCommand : int16_t { REQUEST_DESCRIPTION = 1, MD5_DESCRIPTION = 3 };
constexpr int16_t systemModule = 0;
constexpr int16_t accountModule = 12;

} // namespace

/// One try to connect and the connection that came of it. The transport's thread tells it what
/// happens; it hands all of that to the main thread.
class LoginSocket::Attempt final : public Network::SocketClientEvent,
                                   public std::enable_shared_from_this<Attempt> {
public:
    Attempt(LoginSocket& owner, std::function<void(bool)> result)
        : result(std::move(result)), owner_(&owner), main_(owner.mainDispatcher),
          frames_(owner.netDispatcher)
    {
    }

    bool OnConnected(Network::ISocketClient&) override
    {
        post(&LoginSocket::OnConnected);
        return true;
    }
    void OnConnectedError(Network::ISocketClient&, const std::string& message, int32_t) override
    {
        Log::Warning("{0}", message);
        post(&LoginSocket::OnConnectedError);
    }
    void OnOffline(Network::ISocketClient&, int32_t) override { post(&LoginSocket::OnOffline); }
    void OnRecMessage(Network::ISocketClient&, Network::BitStream& stream) override
    {
        // The bytes are taken out of the stream before queueing, and self keeps the attempt alive
        // until the frame has its turn.
        frames_.Message([self = shared_from_this(), frame = stream.GetBytes()]() mutable {
            if (self->isOver)
                return;
            Ref owner = self->owner_;
            // Guarded by peer, not client, because DropClient empties client while frames may
            // still be queued.
            if (!self->peer->Guard([&] { owner->OnRecMessage(self, std::move(frame)); }))
                owner->OnUseless();
        });
    }

    // Of the main thread:
    Shared<Network::ISocketClient> client; // none after a loss
    Shared<Network::ISocketClient> peer;   // the same, to the end
    std::function<void(bool)> result;      // none once it was told
    int32_t timeoutId = 0;
    bool isOver = false; // nothing that is still on its way counts

private:
    void post(void (LoginSocket::*step)(const AttemptPtr&))
    {
        main_.Message([self = shared_from_this(), step] {
            // Checked when the step runs, not when it is queued, so a Close in between cancels it.
            if (!self->isOver)
                ((*self->owner_).*step)(self);
        });
    }

    Ref<LoginSocket> owner_;
    MsgDispatcher& main_;
    NetDispatcher& frames_;
};

LoginSocket::LoginSocket(NetMgr& netMgr, NetDispatcher& netDispatcher,
                         MsgDispatcher& mainDispatcher, qTimer::ITimerMgr& mainTimer)
    : netMgr(netMgr), mainTimer(mainTimer), netDispatcher(netDispatcher),
      mainDispatcher(mainDispatcher)
{
}

LoginSocket::~LoginSocket()
{
    Log::Guard([this] { Close(); });
}

// Weak, so that it does not keep a dropped connection alive.
static std::weak_ptr<Network::ISocketClient> latestClient;

void cutLink()
{
    if (auto client = latestClient.lock())
        client->Close();
}

void LoginSocket::Connect(const std::string& ip, int32_t port, float timeout,
                          std::function<void(bool)> result)
{
    HOTFIX(Connect, ip, port, timeout, result);
    if (state != State::Null)
        throw std::logic_error("Connect is not State.Null!");
    isOffline = isForcedOffline = false;
    state = State::Connecting;
    attempt = std::make_shared<Attempt>(*this, std::move(result));
    // The comparison keeps the timer of an earlier attempt from ending a later one. A timeout
    // leaves the state as it is; the caller's Close resets it.
    attempt->timeoutId = mainTimer.Register(timeout, 1, [self = Ref(this), tried = attempt] {
        if (tried == self->attempt)
            self->Finish(false);
    });
    attempt->peer = attempt->client = Network::SocketFactory::Create(ip, port, attempt);
    latestClient = attempt->client;
    // Comes last, since the events it sets off need the attempt, its client and its timer in
    // place.
    attempt->client->ConnectHost();
}

/// Tells the result of the attempt, unless it was told. If that fails, nobody goes on with it.
void LoginSocket::Finish(bool isConnected)
{
    HOTFIX(Finish, isConnected);
    // The result and the timer are taken out before the call: result may call Close, which resets
    // attempt, and a second Finish then finds nothing to tell.
    auto result = std::exchange(attempt->result, {});
    mainTimer.Cancel(std::exchange(attempt->timeoutId, 0));
    if (result && !Log::Guard([&] { result(isConnected); }))
        Close();
}

void LoginSocket::DropClient()
{
    HOTFIX(DropClient);
    if (auto client = std::exchange(attempt->client, {})) {
        // Detached first, so that closing on purpose does not come back as a loss.
        client->setDispatcher(Network::EmptyEvent::empty);
        client->Close();
    }
}

void LoginSocket::Close()
{
    HOTFIX(Close);
    state = State::Null;
    if (!attempt)
        return;
    // With a client still there, no loss was handled. After a loss the client is gone and the flag
    // stays set until the next Connect.
    if (attempt->client)
        isOffline = false;
    DropClient();
    // Steps still queued hold the attempt beyond the reset below; this flag makes them do nothing.
    attempt->isOver = true;
    attempt->result = nullptr; // gives back what it holds
    mainTimer.Cancel(attempt->timeoutId);
    attempt.reset();
    netMgr.Release(); // no reply comes any more; whoever waits for one finds the line down
}

bool LoginSocket::isConnected() const
{
    HOTFIX(isConnected);
    return attempt && attempt->client && attempt->client->isConnected();
}

void LoginSocket::SendRequestTo(int16_t module, int16_t cmdid, const Any& data, NetHandler handler)
{
    HOTFIX(SendRequestTo, module, cmdid, data, handler);
    if (state != State::Connected || !isConnected()) // its reply would be taken for the schema
        return Log::Error("SendRequest is dis!");
    Network::Packet packet(module, cmdid);
    packet.obj = data;
    packet.sn = netMgr.GetNextSN();
    // Registered before sending, so that the reply finds its handler by the number sn.
    netMgr.AddMessageRec(packet.sn, std::move(handler), ShieldProto::isShield(module, cmdid));
    attempt->client->SendMessageSync(packet);
    last_send_timer = Clock::realtimeSinceStartup();
}

void LoginSocket::SendRequestHot(int16_t module, int16_t cmdid, const Any& data, const Type& type,
                                 std::function<void(const Any&)> callback)
{
    HOTFIX(SendRequestHot, module, cmdid, data, type, callback);
    SendRequestTo(module, cmdid, data, NetHandler::Untyped(type, std::move(callback)));
}

void LoginSocket::Send(int16_t module, int16_t cmdid, const Any& data)
{
    HOTFIX(Send, module, cmdid, data);
    // Checks the connection but not the state, because the schema exchange itself is sent in
    // SyncProto.
    if (!isConnected())
        return Log::Error("SendRequest is dis!");
    Network::Packet packet(module, cmdid);
    packet.obj = data;
    attempt->client->SendMessageSync(packet);
}

void LoginSocket::OnConnected(const AttemptPtr& from)
{
    HOTFIX(OnConnected, from);
    // OnRecMessage may have made this step already, when a frame overtook the queued event; the
    // schema must not be asked for twice.
    if (state != State::Connecting)
        return;
    state = State::SyncProto;
    ProtocolHelper::Reopen(); // the server may have been updated since the last connection
    // With a stored schema its hash is enough to compare; without one the whole schema is
    // requested.
    Send(systemModule, ProtoDescribe::Has() ? MD5_DESCRIPTION : REQUEST_DESCRIPTION, {});
}

void LoginSocket::OnConnectedError(const AttemptPtr& from)
{
    HOTFIX(OnConnectedError, from);
    DropClient();
    // Makes a later OnOffline return at once, so the failure is not handled twice.
    state = State::ConnectError;
    Finish(false);
}

void LoginSocket::OnRecMessage(const AttemptPtr& from, Bytes frame)
{
    HOTFIX(OnRecMessage, from, frame);
    if (state == State::Connecting) // the server speaks first
        OnConnected(from);
    auto [packet, body] = Network::ReadFrame(std::move(frame));
    state == State::SyncProto ? SyncProto(packet, body) : Dispatch(packet, body);
}

/// What does not load is not worth keeping: it throws.
static void adoptSchema(const Bytes& schema)
{
    // Tried on a temporary Description first: if it throws, neither the stored schema nor
    // ProtocolHelper has been touched.
    Description().Describe(schema);
    ProtoDescribe::Save(schema);
    ProtocolHelper::Describe(schema, true);
}

/// The schema may come under any module.
void LoginSocket::SyncProto(const Network::Packet& packet, const Bytes& body)
{
    HOTFIX(SyncProto, packet, body);
    try {
        if (packet.cmdid != MD5_DESCRIPTION) {
            adoptSchema(body);
        } else {
            auto md5 = ProtocolHelper::DeserializeObject(typeOf<std::string>(), body);
            // No stored schema, another hash or one that fails to load leads here. The state stays
            // SyncProto, and the full schema comes back through this same method.
            if (!LoadCache(md5.to<std::string_view>()))
                return Send(systemModule, REQUEST_DESCRIPTION, {});
        }
    } catch (const std::exception&) {
        // An error in the system module's own answer goes up to the guard in the attempt; from
        // another module it is logged and the wait goes on.
        if (packet.moduleid == systemModule)
            throw;
        return Log::Warning("模块数据还未下发，就接收到其他协议了!"); // for the connection before
    }
    // Set before Finish, because the result may send requests at once and SendRequestTo demands
    // Connected.
    state = State::Connected;
    Finish(true);
}

bool LoginSocket::LoadCache(std::string_view serverMd5)
{
    HOTFIX(LoadCache, serverMd5);
    auto cached = ProtoDescribe::GetCurrent();
    if (!cached || !equalIgnoringCase(cached->md5, serverMd5))
        return false;
    // A stored schema that fails to load counts as a miss, so SyncProto asks for a new one.
    return Log::Guard([&] { ProtocolHelper::Describe(cached->schema, true); });
}

void LoginSocket::Dispatch(const Network::Packet& packet, const Bytes& body)
{
    HOTFIX(Dispatch, packet, body);
    // Modules 0 and 12 pass before the player's data is there; messages of others are dropped
    // until then.
    bool isEarly = packet.moduleid == systemModule || packet.moduleid == accountModule;
    if (!isEarly && !needs::accountReady())
        return Log::Warning("模块数据还未下发，就接收到其他协议了!");
    if (!netMgr.OnMessage(packet, body) && isEarly)
        OnUseless();
}

/// It may be what a login or a reconnect waits for, which would not go on.
void LoginSocket::OnUseless()
{
    HOTFIX(OnUseless);
    // During normal play a useless message leaves the connection open. The close below keeps the
    // attempt attached, unlike DropClient, so that it can be handled as a loss.
    bool isOnTheWay = isReconnecting() || !needs::accountReady();
    if (isOnTheWay && state == State::Connected && isConnected())
        attempt->client->Close();
}

void LoginSocket::OnOffline(const AttemptPtr& from)
{
    HOTFIX(OnOffline, from);
    if (state == State::ConnectError)
        return;
    DropClient();
    // Handles one loss once; Connect clears the flag again.
    if (std::exchange(isOffline, true))
        return;
    netMgr.Release();
    needs::releaseSystemModule();
    // Lost while connecting or agreeing on the schema: the caller of Connect gets false, and no
    // notice or reconnect starts here.
    if (state != State::Connected) {
        state = State::ConnectError;
        from->isOver = true;
        return Finish(false);
    }
    // A loss during a reconnect is that reconnect's failure, not the start of a second one.
    if (isReconnecting())
        return reconnect->Fail();
    // From here the state is still Connected, but the client is gone, so isConnected gives false
    // and requests are refused.
    if (needs::accountReady() && needs::currentLogin().server)
        reconnect = std::make_shared<Reconnect>(*this);
    // A push that tells of a login elsewhere may still be waiting.
    mainTimer.Register(0.1f, 1, [self = Ref(this), from] {
        // A Close within this tenth of a second ends the attempt and with it the notice.
        if (!from->isOver)
            self->NoticeLoss();
    });
}

void LoginSocket::NoticeLoss()
{
    HOTFIX(NoticeLoss);
    // Reading the flag clears it, so a login elsewhere is reported for this loss and not for the
    // next.
    if (!std::exchange(isForcedOffline, false)) {
        needs::toast(Lang::To("网络连接断开!"));
        return BeginReconnect();
    }
    needs::twoButtons({Lang::To("顶号"), Lang::To("账号在别处登录"), Lang::To("退出游戏"),
                       Lang::To("重登录"), [] { needs::quit(); },
                       [self = Ref(this)] { self->BeginReconnect(); }});
}

void LoginSocket::BeginReconnect()
{
    HOTFIX(BeginReconnect);
    // OnOffline creates no Reconnect if the account was not ready or no server was known, and then
    // the way leads back to the login.
    if (!isReconnecting()) // there is no player to bring back
        return needs::toLogin();
    auto login = needs::currentLogin();
    reconnect->Begin(login.server, login.account);
}

} // namespace TQ
