#pragma once
#include "log_guard.h"
#include "standin/game_server.h"
#include "temp_folder.h"

#include "engine/files/folders.h"
#include "engine/time/clock.h"
#include "net/login_socket.h"

#include <gtest/gtest.h>

/// The network half of a client in an empty folder. What it asks of the floors above is written
/// down in `calls`, in order.
class NetWorld {
public:
    NetWorld();
    ~NetWorld();

    void tick();
    /// Ticks until it holds. False after that time on the wall.
    bool until(const std::function<bool()>& condition, float seconds = 30);
    /// From here on the clocks move by `step` alone.
    void stopClock();
    void step(float seconds);

    std::optional<bool> connect(uint16_t port, float timeout = 3,
                                const std::string& host = "127.0.0.1");
    /// As the login screen does: connects and fetches the snapshot.
    bool login(uint16_t port);
    void note(std::string_view call) { calls += (calls.empty() ? "" : " ") + std::string(call); }
    int count(std::string_view call) const;

    TempFolder folder;
    std::string calls;
    int32_t spinners = 0;
    bool accountReady = false;
    std::vector<std::function<void()>> buttons; // of the last dialog

    MsgDispatcher mainDispatcher;
    TQ::NetDispatcher netDispatcher;
    qTimer::TimerMgr mainTimer;
    TQ::NetMgr netMgr;
    TQ::LoginSocket socket{netMgr, netDispatcher, mainDispatcher, mainTimer};

private:
    Folders folders_;
    double now_ = 0;
    bool isStopped_ = false;
};
