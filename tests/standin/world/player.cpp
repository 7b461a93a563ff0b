#include "standin/world/world.h"

#include "engine/calendar.h"
#include "net/messages/first_charge.h"
#include "net/messages/order.h"
#include "net/messages/sign.h"
#include "net/messages/system.h"
#include "net/messages/welfare_card.h"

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
                    .createDate = calendar::now()};
    world.wallet = {{CurrencyType::GOLD, 100'000}, {CurrencyType::JADE, 5000}};
    world.give("2_1001_5");
    world.share(0, [] { return SystemVo{calendar::now(), calendar::now()}; });
    world.share(11, [&world] { return world.player; });
    world.share(19, [&world] { return world.items; });
    world.keep<OrderedMap<int32_t, int64_t>>(32);
    world.keep(33, SignLoginInfo{.accumulativeLoginDays = 3, .signType = 1, .signRewardDraw = {1}});
    world.keep(38, WelfareCardInfoVo{.level = 1, .welfareCardId = 1});
    world.keep<FirstChargeLoginInfo>(41);
    world.keep<ChargeRecordLoginInfo>(47);
}

} // namespace StandIn
