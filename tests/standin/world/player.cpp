/*
 * Sets up the player, wallet and starting items, and shares clock, player and items through
 * functions that read them when called.
 */
#include "standin/world/world.h"

#include "engine/time/calendar.h"
#include "net/messages/system.h"

namespace StandIn {

void addPlayer(World& world)
{
    world.player = {.id = 7'000'001,
                    .shortId = 1001,
                    .name = "Ayu",
                    .sex = Sex::FEMALE,
                    .level = 30,
                    .exp = 1200,
                    .fight = 3400,
                    .createDate = serverClock()};
    // Replaces the whole wallet, so it has to run before addSect puts DEVOTE in.
    world.wallet = {{CurrencyType::GOLD, 100'000}, {CurrencyType::JADE, 5000}};
    world.give("2_1001_5");
    world.share(0, [] { return SystemVo{serverClock(), serverClock()}; });
    world.share(11, [&world] { return world.player; });
    world.share(19, [&world] { return world.items; });
}

} // namespace StandIn
