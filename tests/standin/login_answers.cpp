#include "standin/game_server.h"

#include "engine/time/calendar.h"
#include "net/messages/account.h"
#include "net/messages/first_charge.h"
#include "net/messages/item.h"
#include "net/messages/order.h"
#include "net/messages/player.h"
#include "net/messages/result.h"
#include "net/messages/sign.h"
#include "net/messages/system.h"
#include "net/messages/welfare_card.h"

namespace StandIn {

using namespace TQ::NetProto;

DateTime serverClock()
{
    return calendar::later(calendar::utcNow(), calendar::baseOffset());
}

/// What the features get, by their ids.
static OrderedMap<int16_t, Any> shares()
{
    PlayerVo player{.id = 7'000'001,
                    .shortId = 1001,
                    .name = "Ayu",
                    .sex = Sex::FEMALE,
                    .level = 12,
                    .fight = 3400,
                    .createDate = serverClock()};
    return {{0, SystemVo{serverClock(), serverClock()}},
            {11, player},
            {19, std::vector<ItemVo>{{501, 1001, 5}}},
            {32, OrderedMap<int32_t, int64_t>()},
            {33, SignLoginInfo{.accumulativeLoginDays = 3, .signType = 1, .signRewardDraw = {1}}},
            {38, WelfareCardInfoVo{.level = 1, .welfareCardId = 1}},
            {41, FirstChargeLoginInfo()},
            {47, ChargeRecordLoginInfo()}};
}

static Shared<LoginInfoVo> snapshot()
{
    auto info = std::make_shared<LoginInfoVo>();
    info->wallet = std::make_shared<WalletVo>();
    info->wallet->currencyMap = {{CurrencyType::GOLD, 1000}, {CurrencyType::JADE, 50}};
    info->openServer = serverClock();
    info->worldLevel = 1;
    info->content = shares();
    return info;
}

void addLoginAnswers(GameServer& server)
{
    // These need not look at a planned refusal, because reply() puts the code in afterwards.
    // Refused with 5, the result of 12/7 keeps only that code and the 0 of 12/2 becomes 5, while
    // the date of 0/2 and the true of 12/4 stay as they are.
    server.answer(0, 2, [](auto&) { return serverClock(); });
    server.answer(12, 4, [](auto&) { return true; });
    server.answer(12, 2, [](auto&) { return 0; });
    server.answer(12, 7, [](auto&) { return Result<LoginInfoVo>{{0}, snapshot()}; });
    server.answer(12, 9, [](auto&) { return 0; });
}

} // namespace StandIn
