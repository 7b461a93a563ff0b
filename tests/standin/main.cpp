#include "standin/game_server.h"

#include "engine/text.h"
#include "net/packet.h"

#include <csignal>
#include <iostream>

/// The stand-in game server as a program: `standin [port]`. It prints its port and one line a
/// request, and ends with a signal.
int main(int argc, char** argv)
{
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    StandIn::GameServer server(argc > 1 ? uint16_t(std::atoi(argv[1])) : 0);
    server.onRequest = [](const auto& request) {
        std::cout << filled("{0}/{1} {2}", request.module, request.command,
                            Network::Packet::ToString(request.body))
                  << std::endl;
    };
    std::cout << "port " << server.port() << std::endl;
    int got;
    sigwait(&signals, &got);
}
