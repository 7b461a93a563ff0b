/*
 * Fills the shop pages with gift packs, treasure boxes, gold and jade. ShopPage drives its
 * sections by hand: OnInit passes down to them, and RefreshData calls their OnShow again whenever
 * the store event arrives. The two pages differ in RefreshGift, which shows either the one pack
 * for the player's level or a list of packs. A pack is bought through OrderModule with the charge
 * id of the platform.
 */
#include "panels/shop/shop_panel.h"

#include "app/sdk/ga_manager.h"
#include "app/sdk/unite_sdk.h"
#include "config/records/content/charge.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/order/order_module.h"
#include "modules/player/player_module.h"
#include "modules/rows.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::ExchangeGiftConfigLO;

void GiftCell::SetData(const Config::RewardSO& reward)
{
    HOTFIX(SetData, reward);
    auto thing = ItemIconFactory::Create(reward);
    // A reward the factory can't turn into an item gets an empty icon name, but its amount is
    // still shown.
    setSprite(img_Icon, thing ? thing->GetIcon() : "");
    txt_Amount->setText(Lang::To("x{0}", reward.amount));
}

void TempGiftData::SetData(Ptr<const ExchangeGiftConfigLO> row)
{
    HOTFIX(SetData, row);
    if (!row)
        return;
    auto id = PlatformCharge::GetChargeId(row->androidStoreId, row->iosStoreId);
    auto goods = Config::ChargeGoodsConfigLO::Get(id);
    if (!goods)
        return;
    // Set only once the goods are found, so a failed lookup leaves the former pack, its id and its
    // button together.
    chargeId = id;
    txt_Title->setText(Lang::To(goods->name.text()));
    txt_Introduce->setText(Lang::To(row->introduce.text()));
    txt_CostValue->setText(UniteSDK::current->GetProductInfo(chargeId).priceStr);
    fillCells(giftCells, goods->firstRewardStr, std::mem_fn(&GiftCell::SetData));
    // IsFirshReward is true before the first purchase, so it is negated to give state 1 for a
    // bought pack.
    state_Gift->CurrentState(!OrderModule::instance->IsFirshReward(chargeId));
    onClick(btn_Buy, [id] { OrderModule::instance->CreateOrder(id); });
}

void Gift::OnInit()
{
    HOTFIX(OnInit);
}

void Gift::OnShow()
{
    HOTFIX(OnShow);
    // Whole division gives one pack per ten levels: level 37 takes row 3, and levels below 10 take
    // row 0.
    SetData(ExchangeGiftConfigLO::Get(PlayerModule::instance->GetLevel() / 10));
}

void TempGift::OnInit()
{
    HOTFIX(OnInit);
}

void TempGift::OnShow()
{
    HOTFIX(OnShow);
    fillCells(tempGiftData, allRows<ExchangeGiftConfigLO>(), std::mem_fn(&TempGiftData::SetData));
}

void Gold::OnInit()
{
    HOTFIX(OnInit);
    goldGroup->OnInit();
}

void Gold::OnShow()
{
    HOTFIX(OnShow);
    goldGroup->OnShow();
}

void Jode::OnInit()
{
    HOTFIX(OnInit);
    jodeGroup->OnInit();
}

void Jode::OnShow()
{
    HOTFIX(OnShow);
    jodeGroup->OnShow();
}

void ShopPage::OnInit()
{
    HOTFIX(OnInit);
    treasure->OnInit();
    gold->OnInit();
    jode->OnInit();
}

void ShopPage::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshStore, [self = Ref(this)] { self->RefreshData(); });
    // The level decides which pack Gift shows, so only the gifts are drawn again here.
    Event.Subscribe(EventID::PlayerLevelChange, [self = Ref(this)] { self->RefreshGift(); });
    RefreshData();
}

void ShopPage::OnHide()
{
    HOTFIX(OnHide);
}

void ShopPage::RefreshData()
{
    HOTFIX(RefreshData);
    RefreshGift();
    treasure->OnShow();
    gold->OnShow();
    jode->OnShow();
}

void ShopPanel::OnInit()
{
    HOTFIX(OnInit);
    // The shared sections are set up first, then the gift of this page.
    ShopPage::OnInit();
    gift->OnInit();
}

void ShopPanel::RefreshGift()
{
    HOTFIX(RefreshGift);
    gift->OnShow();
}

void TempShopPanel::OnInit()
{
    HOTFIX(OnInit);
    ShopPage::OnInit();
    tempGift->OnInit();
}

void TempShopPanel::RefreshGift()
{
    HOTFIX(RefreshGift);
    tempGift->OnShow();
}

} // namespace TQ::UI
