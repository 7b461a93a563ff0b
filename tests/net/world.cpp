/*
 * Gives a test the network half of the client with its surroundings replaced. The constructor
 * points the folders at a temporary one and fills the needs hooks, which write into `calls` or set
 * fields; the destructor takes it all back. Nothing moves by itself: tick() runs the dispatchers
 * and timers, and until(), connect() and login() are built on it.
 */
#include "net/world.h"

#include "config/needs.h"
#include "engine/time/calendar.h"
#include "foundation/events/game_events.h"
#include "net/messages/account.h"
#include "net/messages/result.h"
#include "net/needs.h"
#include "net/protocol_helper.h"

using namespace TQ;

NetWorld::NetWorld() : folders_(folders())
{
    setFolders(Folders::under(folder.path));
    ProtocolHelper::Reset();
    needs::waiting = [this] {
        ++spinners;
        return lease([this] { --spinners; });
    };
    needs::toast = [this](auto text) { note("[" + std::string(text) + "]"); };
    needs::accountReady = [this] { return accountReady; };
    needs::currentLogin = [] { return needs::Login(); };
    needs::releaseSystemModule = [] {};
    needs::toLogin = [this] { note("toLogin"); };
    needs::quit = [this] { note("quit"); };
    needs::resultText = [](int32_t code, int16_t, int16_t) {
        return std::optional(filled("code {0}", code));
    };
    needs::twoButtons = [this](const needs::TwoButtons& dialog) {
        note("<" + dialog.title + ">");
        buttons = {dialog.onFirst, dialog.onSecond};
        return nullptr;
    };
}

NetWorld::~NetWorld()
{
    // The socket goes first, while the hooks it may call are still there. The hooks capture this
    // object, so they have to be gone before it is.
    socket.Close();
    NeedBase::resetAll();
    EventSet::Global().removeAllEvents();
    ProtocolHelper::Reset();
    setFolders(folders_);
    if (isStopped_) {
        Clock::reset();
        calendar::reset();
    }
}

void NetWorld::tick()
{
    mainDispatcher.Update();
    netDispatcher.Update();
    mainTimer.CheckTimer();
}

bool NetWorld::until(const std::function<bool()>& condition, float seconds)
{
    auto end = std::chrono::steady_clock::now() + std::chrono::duration<float>(seconds);
    // The condition is looked at before the first tick, and once more after the last, before the
    // deadline counts. The deadline uses the real clock, so it also passes under stopClock().
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end)
            return false;
        tick();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    return true;
}

void NetWorld::stopClock()
{
    isStopped_ = true;
    now_ = 1000;
    Clock::setRealTime(now_);
    calendar::set({calendar::unixEpoch});
}

void NetWorld::step(float seconds)
{
    // Needs stopClock() first, which sets the starting time and makes the destructor reset the
    // clocks.
    now_ += seconds;
    Clock::setRealTime(now_);
    tick();
}

std::optional<bool> NetWorld::connect(uint16_t port, float timeout, const std::string& host)
{
    std::optional<bool> result;
    socket.Connect(host, port, timeout, [&result](bool isConnected) { result = isConnected; });
    if (!until([&] { return result.has_value(); }))
        socket.Close(); // the callback must not outlive this call
    // True or false is the socket's answer; empty means that none came before until() gave up.
    return result;
}

bool NetWorld::login(uint16_t port)
{
    // Cleared so that a second login waits for its own snapshot and not for the one before.
    accountReady = false;
    if (connect(port) != true)
        return false;
    socket.SendRequest<int32_t>(12, 2, {}, [](int32_t) {});
    socket.SendRequest<NetProto::Result<NetProto::LoginInfoVo>>(
        12, 7, {}, [this](auto& reply) { accountReady = reply.content != nullptr; });
    return until([&] { return accountReady; });
}

int NetWorld::count(std::string_view call) const
{
    int times = 0;
    // Goes on behind each match, so matches do not overlap: "[a] toLogin [a]" holds "[a]" twice.
    for (size_t at = 0; (at = calls.find(call, at)) != calls.npos; at += call.size())
        ++times;
    return times;
}
