/*
 * Fetches, buys from and refreshes the stores, and keeps one StoreInfoVo, that of the last reply
 * that brought one to keep. The Send methods wrap the plain requests, put the reply into
 * storeInfoVo and only then run onDone, so a caller's callback reads the new state. The goods come
 * from the config table instead, sorted once into a map by store.
 */
#include "modules/store/store_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"
#include "modules/player/player_module.h"
#include "modules/system/server_time.h"

namespace TQ {

using NetProto::StoreInfoVo;

void StoreFacade::send_getInfo(const std::string& storeId, OnReply<StoreInfoVo> onReply)
{
    HOTFIX(send_getInfo, storeId, onReply);
    // HOTFIX is handed onReply too, so the move has to come after it.
    Send(GET_INFO, Params{{"storeId", storeId}}, std::move(onReply));
}

void StoreFacade::send_buy(int32_t goodsId, int32_t amount, OnReply<NetProto::StoreBuyVo> onReply)
{
    HOTFIX(send_buy, goodsId, amount, onReply);
    Send(BUY_GOODS, Params{{"goodsId", goodsId}, {"amount", amount}}, std::move(onReply));
}

void StoreFacade::send_refresh(const std::string& storeId,
                               OnReply<NetProto::RefreshStoreVo> onReply)
{
    HOTFIX(send_refresh, storeId, onReply);
    Send(REFRESH, Params{{"storeId", storeId}}, std::move(onReply));
}

void StoreModule::SendGetInfo(const std::string& storeId, Action onDone)
{
    HOTFIX(SendGetInfo, storeId, onDone);
    send_getInfo(storeId, onSuccess([self = Ref(this), onDone](const StoreInfoVo& info) {
                     self->storeInfoVo = std::make_shared<StoreInfoVo>(info);
                     run(onDone);
                 }));
}

void StoreModule::SendBuy(int32_t goodsId, int32_t amount, Action onDone)
{
    HOTFIX(SendBuy, goodsId, amount, onDone);
    send_buy(goodsId, amount,
             onSuccess([self = Ref(this), onDone](const NetProto::StoreBuyVo& bought) {
                 self->OnBought(bought);
                 run(onDone);
             }));
}

void StoreModule::OnBought(const NetProto::StoreBuyVo& bought)
{
    HOTFIX(OnBought, bought);
    CommonModule::Notify(bought.rewardResults);
    // A reply without vo leaves the former storeInfoVo in place. The fields are filled by
    // position, so their order here must follow the declaration of StoreInfoVo.
    if (auto& now = bought.vo)
        storeInfoVo = std::make_shared<StoreInfoVo>(
            StoreInfoVo{now->nextRefreshDate, now->manualRefreshTimes, now->buyInfo, now->goodsId});
    // Fired with or without new info, and for the store on the screen, since the reply is not
    // asked which store it concerns.
    Event.FireEvent(EventID::OnRefreshStore, storeRefreshType);
}

void StoreModule::SendRefresh(const std::string& storeId, Action onDone)
{
    HOTFIX(SendRefresh, storeId, onDone);
    send_refresh(storeId,
                 onSuccess([self = Ref(this), onDone](const NetProto::RefreshStoreVo& refreshed) {
                     self->storeInfoVo = refreshed.info;
                     run(onDone);
                 }));
}

const OrderedMap<StoreRefreshType, StoreModule::Goods>& StoreModule::StoreGoodsDic()
{
    HOTFIX(StoreGoodsDic);
    // Serves the finished map. While no row has qualified it stays empty, and the table is gone
    // through again at each call.
    if (!storeGoodsDic.empty())
        return storeGoodsDic;
    int32_t level = PlayerModule::instance->GetLevel();
    for (auto& [id, row] : Config::StoreGoodsConfigLO::GetAll()) {
        // The opening level itself is enough: at level 10 a row with openLv 10 is kept and one
        // with 11 is skipped.
        if (level < row->openLv)
            continue;
        if (auto store = fromText<StoreRefreshType>(row->type))
            storeGoodsDic[*store].push_back(row);
        else
            Log::Error("the goods {0} are for no store: {1}", id, row->type);
    }
    return storeGoodsDic;
}

int64_t StoreModule::RefreshTime() const
{
    HOTFIX(RefreshTime);
    // Time stamp 0 stands in while there is no info, so no null pointer is read before the first
    // fetch.
    return ticksUntil(storeInfoVo ? storeInfoVo->nextRefreshDate : 0);
}

} // namespace TQ

DESCRIBE(TQ::StoreModule);
