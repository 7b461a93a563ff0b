#include "standin/world/world.h"

#include "engine/time/calendar.h"

namespace StandIn {

/// The first account that comes gets the world's player, if that has a name; every other one
/// creates a role. They share all that they own.
void addAccount(World& world)
{
    static constexpr int32_t NAME_TAKEN = -12002;
    struct Roles {
        std::string present;
        std::map<std::string, PlayerVo> away;
    };
    auto roles = std::make_shared<Roles>();
    world.answer(12, 4, [&world, roles](const Params& p) {
        std::string account = p["account"].text();
        if (!roles->present.empty() && roles->present != account) {
            roles->away[roles->present] = world.player;
            world.player = roles->away[account];
        }
        roles->present = account;
        return !world.player.name.empty();
    });
    world.answer(12, 1, [&world, roles](const Params& p) {
        for (auto& [account, other] : roles->away)
            if (other.name == p["name"].text())
                return NAME_TAKEN;
        int64_t number = world.newId();
        world.player = {.id = 7'000'000 + number,
                        .shortId = int32_t(number),
                        .name = p["name"].text(),
                        .sex = p["sex"].to<Sex>(),
                        .level = 1,
                        .createDate = serverClock()};
        return 0;
    });
    world.answer(11, 1, [&world](const Params& p) {
        world.player.notice = p["notice"].text();
        return 0;
    });
}

} // namespace StandIn
