/*
 * Opens treasure boxes and tells whether one is free. The server's sync and each free opening
 * write times into freeTimeDict, which HasFreeBox compares with the server time for the boxes that
 * GetBoxes offers. BuyCount goes out with each purchase and also selects the discount in
 * BoxCommon.
 */
#include "modules/gift/box_module.h"

#include "config/needs.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "modules/gift/box_common.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "modules/system/server_time.h"

namespace TQ {

using Config::BoxLevelConfigLO;

void BoxFacade::send_buy(int32_t boxId, int32_t buyCount, OnReply<NetProto::BuyBoxResultVo> onReply)
{
    HOTFIX(send_buy, boxId, buyCount, onReply);
    Send(BUY, Params{{"boxId", boxId}, {"buyCount", buyCount}}, std::move(onReply));
}

void BoxModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    OrderedMap<int32_t, int64_t> times;
    adapt(typeOf<decltype(times)>(), &times, data);
    // Merges: a box that the data doesn't name keeps the time it had.
    for (auto& [box, time] : times)
        freeTimeDict[box] = time;
}

void BoxModule::SendBuy(const Offer& offer)
{
    HOTFIX(SendBuy, offer);
    // Counted before the reply comes, and taken back if that is an error. The callback holds the
    // offer by reference, so the offer must outlive the request.
    send_buy(offer.boxId, ++BuyCount, [self = Ref(this), &offer](auto& reply) {
        if (reply.isError())
            --self->BuyCount;
        else if (reply.content)
            self->OnOpened(offer, *reply.content);
    });
}

void BoxModule::OnOpened(const Offer& offer, const NetProto::BuyBoxResultVo& result)
{
    HOTFIX(OnOpened, offer, result);
    if (result.free)
        freeTimeDict[offer.boxId] = serverTimeStamp();
    needs::showPanel(
        "TreasureRewardPanel",
        {UI::TreasureReward{&offer, std::make_shared<NetProto::BuyBoxResultVo>(result)}}, true);
    Event.fireEvent(EventID::UpdatePackItem);
}

std::vector<Ptr<const BoxLevelConfigLO>> BoxModule::GetBoxes() const
{
    HOTFIX(GetBoxes);
    // Levels go by tens, named after the highest: level 37 gives band 39 and the id "392"; level
    // 100 gives 109, cut to 100, and the id "1002".
    int32_t band = std::min(plus(PlayerModule::instance->GetLevel() / 10 * 10, 9), 100);
    std::vector<Ptr<const Offer>> offers;
    for (auto& id : {std::string("1001"), filled("{0}2", band)})
        if (auto offer = BoxLevelConfigLO::TryGetValue(id))
            offers.push_back(offer);
    return offers;
}

int64_t BoxModule::GetLastFreeTime(int32_t boxId) const
{
    HOTFIX(GetLastFreeTime, boxId);
    return valueIn(freeTimeDict, boxId);
}

bool BoxModule::HasFreeBox() const
{
    HOTFIX(HasFreeBox);
    static constexpr int64_t minute = 60'000;
    return std::ranges::any_of(GetBoxes(), [this, now = serverTimeStamp()](auto offer) {
        // The 64-bit minute makes the product 64-bit too; in 32 bits it would overflow from 35,792
        // minutes on.
        int64_t period = Config::BoxCommon::GetFreeInterval(*offer) * minute;
        // A box without an entry counts as free at once, whatever its period.
        return !freeTimeDict.contains(offer->boxId) ||
               plus(GetLastFreeTime(offer->boxId), period) <= now;
    });
}

} // namespace TQ

DESCRIBE(TQ::BoxModule);
