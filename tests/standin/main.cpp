// Runs the servers that a client on this machine needs. Prints where its package lies, then one
// line a request, and ends with the program that started it or with a signal.
#include "standin/operators.h"

#include "config/config_utility.h"
#include "config/csv_load_all.h"
#include "engine/text/text.h"
#include "modules/barrack/barrack_module.h"
#include "modules/equip/equip_module.h"
#include "modules/fashion/fashion_module.h"
#include "modules/pet/pet_module.h"
#include "modules/player/player_module.h"
#include "modules/skill/skill_module.h"
#include "modules/train/train_module.h"
#include "net/packet.h"

#include <csignal>
#include <iostream>
#include <sys/prctl.h>
#include <unistd.h>

template <class... Modules>
static void sync(const OrderedMap<int16_t, Any>& content)
{
    ((Modules::instance = std::make_shared<Modules>()), ...);
    (Modules::instance->ServerSync(content.at(Modules::MODULE)), ...);
}

/// As the player's client reckons it: by its own modules, which no client uses in this process.
static int32_t powerOf(const StandIn::World& world)
{
    using namespace TQ;
    Transfer line;
    StandIn::schemaBytes(line.desc);
    OrderedMap<int16_t, Any> content;
    line.Decode(line.Encode(world.content()), typeOf<OrderedMap<int16_t, Any>>(), &content);
    sync<PlayerModule, EquipModule, BarrackModule, FashionModule, TrainModule, PetModule,
         SkillModule>(content);
    return PlayerModule::instance->GetFight();
}

int main()
{
    sigset_t signals;
    sigemptyset(&signals);
    for (int end : {SIGINT, SIGTERM, SIGHUP})
        sigaddset(&signals, end);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    std::signal(SIGPIPE, SIG_IGN); // whoever reads the output may go first
    prctl(PR_SET_PDEATHSIG, SIGTERM);

    std::string folder = std::filesystem::temp_directory_path() / "client_servers_XXXXXX";
    try {
        if (!mkdtemp(folder.data())) // nobody else may put a package there
            throw std::system_error(errno, std::generic_category(), folder);
        StandIn::Operators operators(folder, [](const packs::Entries& pack) {
            ConfigUtility::ReadBlocks(pack.at("Data/AllConfig.bytes"),
                                      Config::CsvLoadAll::GetInitAction());
        });
        operators.world->power = [&world = *operators.world] { return powerOf(world); };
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
