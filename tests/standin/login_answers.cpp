#include "standin/game_server.h"

#include "engine/calendar.h"
#include "net/messages/account.h"
#include "net/messages/result.h"

namespace StandIn {

using namespace TQ::NetProto;

static std::shared_ptr<LoginInfoVo> snapshot()
{
    auto info = std::make_shared<LoginInfoVo>();
    info->wallet = std::make_shared<WalletVo>();
    info->wallet->currencyMap = {{CurrencyType::GOLD, 1000}, {CurrencyType::JADE, 50}};
    info->openServer = calendar::now();
    info->worldLevel = 1;
    return info;
}

void addLoginAnswers(GameServer& server)
{
    server.answer(0, 2, [](auto&) { return calendar::now(); });
    server.answer(12, 4, [](auto&) { return true; });
    server.answer(12, 2, [](auto&) { return 0; });
    server.answer(12, 7, [](auto&) { return Result<LoginInfoVo>{{0}, snapshot()}; });
    server.answer(12, 9, [](auto&) { return 0; });
}

} // namespace StandIn
