/*
 * Runs the donation panel, where goods are given for resource points, and the exchange panel,
 * where store goods are bought. Both redraw the owned amount when the DEVOTE currency changes, and
 * the donation panel then redraws its slots as well. The exchange first sends a request for the
 * store and fills its rows only in the answer, through ShowGoods. Each panel runs a countdown that
 * its OnHide has to stop.
 */
#include "panels/sect/sect_trade.h"

#include "engine/reflection/adapt.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "panels/answers.h"
#include "panels/sect/common.h"
#include "panels/time_left.h"
#include "panels/widgets/cells.h"
#include "panels/widgets/stock.h"

namespace TQ::UI {

using Config::StoreGoodsConfigLO;

// Donations

void SectDonation::OnInit(Ptr<const Config::SectDonationConfigLO> donation)
{
    HOTFIX(OnInit, donation);
    config = donation;
    txt_Donation->setText(
        Lang::To("资源点<color=#1ee719>+{0}</color>", entryOf(config->rewardStr).amount));
    onClick(btn_Donation, this, &SectDonation::Donate);
    OnUpdate();
}

void SectDonation::OnUpdate()
{
    HOTFIX(OnUpdate);
    // RefreshDevote calls this on every slot, also on one that OnInit has not reached and that has
    // no config.
    if (!config)
        return;
    commonCost->SetData(entryOf(config->costStr));
    txt_Num->setText(Lang::To("剩余次数:<color=#1ee719>{0}</color>",
                              SectModule::instance->DonationsLeft(config->id)));
}

void SectDonation::Donate()
{
    HOTFIX(Donate);
    auto& sect = *SectModule::instance;
    if (sect.DonationsLeft(config->id) < 1)
        return toast("请明天再来捐献");
    if (CommonModule::Enough(entryOf(config->costStr), true))
        sect.SendDonation(config->id, whileShown(this, &SectDonation::OnUpdate));
}

void SectDonationTips::OnInit()
{
    HOTFIX(OnInit);
    fillCells(sectDonations, SectModule::instance->SectDonationConfigLOList(),
              [](auto& slot, auto row) { slot.OnInit(row); });
}

void SectDonationTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(NetProto::CurrencyType::DEVOTE, [self = Ref(this)] { self->RefreshDevote(); });
    RefreshDevote();
    // The name given here is what OnHide stops the countdown by, so the two strings must stay
    // equal.
    start(RefreshTime(), "RefreshTime");
}

void SectDonationTips::OnHide()
{
    HOTFIX(OnHide);
    stopAll("RefreshTime");
}

/// One donation may leave too little for another, so all of them look again.
void SectDonationTips::RefreshDevote()
{
    HOTFIX(RefreshDevote);
    txt_Devote->setText(Lang::To("当前基地资源：{0}", ownedDevote()));
    for (auto& slot : sectDonations)
        slot->OnUpdate();
}

Routine SectDonationTips::RefreshTime()
{
    HOTFIX(RefreshTime);
    return showTimeLeft(txt_Time, "重置 {0:D2}:{1:D2}:{2:D2}",
                        [] { return SectModule::instance->ResetTime(); });
}

// The exchange

void SectExchangeTips::OnInit()
{
    HOTFIX(OnInit);
    exchange_TileView->Init();
}

void SectExchangeTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto store = fit<StoreRefreshType>(args);
    if (!store)
        return;
    exchange_TileView->items().clear(); // they may be those of the other store
    // The lambda keeps its own copy of the store type, as later refreshes come without args.
    Event.Subscribe(EventID::OnRefreshStore,
                    [self = Ref(this), store = *store] { self->RefreshData(store); });
    Event.Subscribe(NetProto::CurrencyType::DEVOTE, [self = Ref(this)] { self->RefreshDevote(); });
    RefreshData(*store);
}

void SectExchangeTips::OnHide()
{
    HOTFIX(OnHide);
    // The id goes back to 0, so the stop in the next ShowGoods does not meet an id that was
    // already stopped.
    stop(std::exchange(routine, 0));
}

void SectExchangeTips::RefreshData(StoreRefreshType store)
{
    HOTFIX(RefreshData, store);
    StoreModule::instance->SendGetInfo(
        filled("{0}", store), whileShown(this, [store](auto& self) { self.ShowGoods(store); }));
}

void SectExchangeTips::RefreshDevote()
{
    HOTFIX(RefreshDevote);
    txt_Devote->setText(Lang::To("基地资源点:{0}", ownedDevote()));
}

void SectExchangeTips::ShowGoods(StoreRefreshType store)
{
    HOTFIX(ShowGoods, store);
    RefreshDevote();
    list = valueIn(StoreModule::instance->StoreGoodsDic(), store);
    // A sectId of -1 marks goods for every sect. For a player of sect 3, goods with -1 or 3 stay
    // and those with 5 go. Only the list of this panel shrinks, not the dictionary.
    std::erase_if(list, [own = SectModule::instance->sectInfoVo->sectId](auto goods) {
        return goods->sectId != -1 && goods->sectId != own;
    });
    exchange_TileView->SetDatas(list);
    // Each refresh comes through here, so the old countdown ends before a new one starts;
    // otherwise two would write the same text.
    stop(routine);
    routine = start(RefreshTime());
}

Routine SectExchangeTips::RefreshTime()
{
    HOTFIX(RefreshTime);
    return showResetTime(txt_RefreshTime);
}

void SectExchangeCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto goods = item.as<const StoreGoodsConfigLO>();
    if (!goods)
        return;
    auto thing = ItemIconFactory::Create(entryOf(goods->goodsStr));
    commonIcon->SetData(thing);
    // There may be no thing for the goods, and the name is then left empty.
    txt_Name->setText(thing ? thing->GetName() : "");
    commonCost->SetData(entryOf(goods->trueCostStr));
    Inventory = stockOf(*goods);
    txt_ResidueNum->setText(Lang::To("剩余次数:{0}", Inventory));
    // Each filling of the row binds the click to the goods it shows now.
    onClick(btn_Exchange, this, [goods](auto& self) { self.Buy(goods); });
    onClick(btn_CommonCost, &*commonCost, &CommonCost::ShowTips);
}

void SectExchangeCompontent::Buy(Ptr<const StoreGoodsConfigLO> goods)
{
    HOTFIX(Buy, goods);
    // Inventory is the number that SetData stored for these goods. A click buys a single piece, so
    // 1 left is enough.
    if (Inventory < 1)
        return toast("库存不足");
    if (CommonModule::Enough(entryOf(goods->trueCostStr), true))
        StoreModule::instance->SendBuy(goods->id, 1,
                                       [goods] { CommonModule::ShowRewardTips(goods->goodsStr); });
}

} // namespace TQ::UI
