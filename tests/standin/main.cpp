// Runs the servers that a client on this machine needs. Prints where its package lies, then one
// line a request, and ends with the program that started it or with a signal.
#include "standin/operators.h"

#include "engine/text/text.h"
#include "net/packet.h"

#include <csignal>
#include <iostream>
#include <sys/prctl.h>
#include <unistd.h>

int main()
{
    sigset_t signals;
    sigemptyset(&signals);
    for (int end : {SIGINT, SIGTERM, SIGHUP})
        sigaddset(&signals, end);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    std::signal(SIGPIPE, SIG_IGN); // whoever reads the output may go first
    prctl(PR_SET_PDEATHSIG, SIGTERM);

    auto folder = std::filesystem::temp_directory_path() / filled("client_servers_{0}", getpid());
    try {
        StandIn::Operators operators(folder.string());
        operators.game.onRequest = [](const auto& request) {
            std::cerr << filled("{0}/{1} {2}\n", request.module, request.command,
                                Network::Packet::ToString(request.body));
        };
        std::cout << operators.package << std::endl;
        int got;
        sigwait(&signals, &got);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    std::filesystem::remove_all(folder);
}
