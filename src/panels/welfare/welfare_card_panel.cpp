/*
 * Shows the welfare card's levels with their rewards, its remaining time, and a dialog that sells
 * it. WelfareCardPanel never draws straight from an event: RefreshData sends a load, and ShowCard
 * runs from its callback. Both panels listen for OnRefreshWelfareCard and take the ownership of
 * the card from isBought.
 */
#include "panels/welfare/welfare_card_panel.h"

#include "app/sdk/ga_manager.h"
#include "app/sdk/unite_sdk.h"
#include "config/records/growth/attribute.h"
#include "modules/order/order_module.h"
#include "modules/player/attribute_common.h"
#include "modules/welfare/welfare_card_module.h"
#include "panels/time_left.h"
#include "panels/welfare/claim.h"

namespace TQ::UI {

// False as long as no card info has been loaded. It reads only the purchase flag; the time left is
// handled in RestTime.
static bool isBought()
{
    auto& card = WelfareCardModule::instance->welfareCardInfoVo;
    return card && card->buyWelfareCard;
}

void WelfareCardCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<WelfareCardItemData>();
    if (!data)
        return;
    auto row = data->WelfareCardLevelConfigLO;
    // Builds the click handler for one of the two rewards. The inner lambda copies row and
    // isNormal, because it is called after SetData has returned.
    auto draw = [row](bool isNormal) {
        return [=] { WelfareCardModule::instance->SendDraw(row->level, isNormal, {}); };
    };
    txt_Level->setText(filled("{0}", row->level));
    // The two rewards of a level have separate states, so one can be due while the other is drawn
    // or still to come.
    showClaim(commonIcon_Normal, *state_Normal, btn_Normal, row->normalRewardStr,
              data->WelfareCardNormalType, draw(true));
    showClaim(commonIcon_Extra, *state_Extra, btn_Extra, row->extraRewardStr,
              data->WelfareCardExtraType, draw(false));
}

void WelfareCardPanel::OnInit()
{
    HOTFIX(OnInit);
    welfare_TileView->Init();
    onClick(btn_Draw, [] { WelfareCardModule::instance->SendBatchDraw({}); });
    onClick(btn_Privilege, [] { showPanel("WelfareCardPrivilegeTips"); });
    // Binds to the CommonCost object itself, so commonCost must be set before OnInit.
    onClick(btn_CommonCost, commonCost.get(), &CommonCost::ShowTips);
}

void WelfareCardPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    commonCost->SetData(NetProto::RCVEnum::VITALITY, 0, 0, true);
    Event.Subscribe(EventID::OnRefreshWelfareCard, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void WelfareCardPanel::RefreshData()
{
    HOTFIX(RefreshData);
    WelfareCardModule::instance->SendLoad([self = Ref(this)] { self->ShowCard(); });
}

void WelfareCardPanel::ShowCard()
{
    HOTFIX(ShowCard);
    auto& module = *WelfareCardModule::instance;
    // The callback may come after the panel was closed. Returning here keeps it from starting a
    // countdown on a hidden panel.
    if (!module.welfareCardInfoVo || !isVisible())
        return;
    auto& card = *module.welfareCardInfoVo;
    auto level = module.CurrentLevelWelfareCardLevelConfigLO();
    // 0 stands for a level without a config row; the bar is then full instead of dividing by zero.
    // With 30 of 120 points it stands at 0.25.
    int32_t needed = level ? level->upgradeExp : 0;
    welfare_TileView->SetDatas(module.welfareCardDataList());
    slider->setValue(needed > 0 ? float(card.exp) / float(needed) : 1);
    txt_Exp->setText(Lang::To("{0}/{1}", card.exp, needed));
    txt_Level->setText(filled("{0}", card.level));
    setShown(obj_Lock, !isBought());
    // Each refresh comes through here, so the old countdown ends before another begins. The text
    // is emptied for a player without the card, for whom none starts.
    stop(countDown);
    txt_Time->setText("");
    if (isBought())
        countDown = start(repeated(1, [self = Ref(this)] { return self->RestTime(); }));
}

bool WelfareCardPanel::RestTime()
{
    HOTFIX(RestTime);
    // 90,061 seconds come out as 1 day, 1 hour, 1 minute and 1 second. Days have to be printed as
    // well, since the hours wrap at 24.
    TimeLeft left(WelfareCardModule::instance->ExpireDateTime());
    txt_Time->setText(left.isOver
                          ? Lang::To("侠客令已过期")
                          : Lang::To("<color=#1ee719>{0}</color>天<color=#1ee719>{1}</color>小时"
                                     "<color=#1ee719>{2}</color>分<color=#1ee719>{3}</color>秒",
                                     left.days, left.hours, left.minutes, left.seconds));
    // Once the time is over, the expired text stays and the countdown ends.
    return !left.isOver;
}

void WelfareCardPrivilegeCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<WelfareCardAttributeData>();
    // An item of another type and an attribute without a row end alike: icon and text are both
    // cleared, so nothing of an earlier item remains.
    auto row = data ? Config::AttributeConfigLO::Get(data->AttributeId) : nullptr;
    setSprite(img_Icon, row ? row->icon : "");
    if (!row)
        return txt_Content->setText("");
    auto value = Config::AttributeCommon::ValueText(data->AttributeValue, row->isRate);
    txt_Content->setText(
        Lang::To("{0}:<color=#1ee719>{1}</color>", std::string(row->content), value));
}

void WelfareCardPrivilegeTips::OnInit()
{
    HOTFIX(OnInit);
    Privilege_TileView->Init();
    // Reads chargeId at the click, since OnShow sets it only after this binding is made.
    onClick(btn_Buy, this, [](auto& self) { OrderModule::instance->CreateOrder(self.chargeId); });
}

void WelfareCardPrivilegeTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Privilege_TileView->SetDatas(WelfareCardModule::instance->WelfareCardAttributeDataList());
    auto ids = Config::WelfareCardConfigValueLO::Get("WelfareCardService:defaultWelfareCardId");
    // Must be set before RefreshData, which looks up the price by it. Without a config row it is
    // empty.
    chargeId = ids ? PlatformCharge::GetChargeId(ids->androidStoreId, ids->iosStoreId) : "";
    RefreshData();
    // The card itself may come before or after the news of its payment.
    for (auto event : {EventID::OnRefreshStore, EventID::OnRefreshWelfareCard})
        Event.Subscribe(event, [self = Ref(this)] { self->RefreshData(); });
}

void WelfareCardPrivilegeTips::RefreshData()
{
    HOTFIX(RefreshData);
    txt_Cost->setText(UniteSDK::current->GetProductInfo(chargeId).priceStr);
    // The bool becomes the state: 0 without the card, 1 with it.
    state_Privilege->SetState(isBought());
}

} // namespace TQ::UI
