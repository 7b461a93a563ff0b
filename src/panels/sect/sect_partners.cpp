/*
 * Fills the tile of a sect member and the two panels about one partner, the talk and the cure by
 * potions. A tile hands its row to the talk panel, which hands the same row on to the potion
 * panel. Both panels go through PartnerTipsBase::OnShow first, which sets LO and subscribes the
 * virtual RefreshData to OnRefreshPartner, so one event reaches the version of whichever panel is
 * shown. The chat, potion and companion clicks check the limits held by PartnerModule before they
 * send a request.
 */
#include "panels/sect/sect_partners.h"

#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/partner/partner_module.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "modules/store/store_module.h"
#include "panels/answers.h"
#include "panels/sect/common.h"

namespace TQ::UI {

using Config::GiftsConfigLO;
using Config::PartnerConfigLO;

// The row is read right here, so it must not be null. The click handler keeps the row and needs
// nothing of the tile.
void SectPartner::OnInit(Ptr<const PartnerConfigLO> partner)
{
    HOTFIX(OnInit, partner);
    setSprite(img_Icon, partner->icon);
    txt_Name->setText(partner->name.text());
    onClick(btn_Des, [partner] { showPanel("SectPartnerTips", partner); });
}

void PartnerTipsBase::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // A missing row is replaced by an empty one, so the code that reads LO here and in the click
    // handlers does without null checks.
    LO = rowOrEmpty(args.as<const PartnerConfigLO>());
    setSprite(img_Icon, LO->icon);
    txt_Name->setText(LO->name.text());
    txt_Job->setText(LO->job.text());
    Event.Subscribe(EventID::OnRefreshPartner, [self = Ref(this)] { self->RefreshData(); });
}

void PartnerTipsBase::RefreshData()
{
    HOTFIX(RefreshData);
    partneGrade->SetData(LO);
}

// The talk

void SectPartnerTips::OnInit()
{
    HOTFIX(OnInit);
    chat_TileView->Init();
    onClick(btn_Chat, this, &SectPartnerTips::OnChatClick);
    onClick(btn_Suppress, this, &SectPartnerTips::OnSuppressClick);
    onClick(btn_Upgrade, [] { showPanel("SectJobTips"); });
    onClick(btn_Skill, [] { showPanel("SectSkillTips"); });
    onClick(btn_Exchange, this, &SectPartnerTips::OnExchangeClick);
    onClick(btn_Gifts, this, [](auto& self) { showPanel("SectPartnerGiftsTips", self.LO); });
    onClick(btn_Partner, this, &SectPartnerTips::OnPartnerClick);
}

void SectPartnerTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    PartnerTipsBase::OnShow(args);
    txt_Des->setText(LO->describe.text());
    // IsPartner comes first: if it holds, the state is 4 whatever the btnType of the row says.
    btnType_State->SetState(PartnerModule::instance->IsPartner(LO) ? BEFRIENDABLE : LO->btnType);
    // The base has just subscribed RefreshData to this event, so firing it after that call is what
    // fills partneGrade.
    Event.fireEvent(EventID::OnRefreshPartner);
}

void SectPartnerTips::OnHide()
{
    HOTFIX(OnHide);
    chat_TileView->items().clear();
}

void SectPartnerTips::OnChatClick()
{
    HOTFIX(OnChatClick);
    auto& partners = *PartnerModule::instance;
    auto known = partners.Known(LO->id);
    // A partner that is not known yet has no count and passes. With a limit of 5, the fifth talk
    // is still sent and the sixth is refused.
    if (known && known->chatTimes >= partners.SectServiceMaxChatTimes())
        return toast("你话太多，对方不想理你");
    partners.SendChatToPartner(LO->id, [self = Ref(this), partner = LO] {
        auto line = PartnerModule::instance->GetPartnerChatData(partner->id);
        // The answer comes later: by then the panel may be gone, hidden or shown for another
        // partner, whose talk this line must not enter.
        if (!line || !self || !self->isVisible() || self->LO != partner)
            return;
        self->chat_TileView->items().add(Any(*line));
        self->chat_TileView->scrollToEnd();
    });
}

void SectPartnerTips::OnSuppressClick()
{
    HOTFIX(OnSuppressClick);
    if (!SectModule::instance->SectSuppressHasTimes())
        return toast("每天只能压制一次");
    SectModule::instance->SendSuppress({});
}

void SectPartnerTips::OnExchangeClick()
{
    HOTFIX(OnExchangeClick);
    StoreModule::instance->storeRefreshType = StoreRefreshType::BASE;
    showPanel("SectExchangeTips", StoreRefreshType::BASE);
}

void SectPartnerTips::OnPartnerClick()
{
    HOTFIX(OnPartnerClick);
    auto& partners = *PartnerModule::instance;
    auto known = partners.Known(LO->id);
    if (known && known->helpMate)
        return toast("该丧尸已是你的伙伴");
    // The count is tested only for a known partner; an unknown one is turned away by the next
    // test.
    if (known && partners.partnerInfoVo->helpMaresNum >= partners.SectServiceMaxHelpmateNum())
        return toast("伙伴数量已达上限");
    if (!known || rowOrEmpty(Config::PartnerLevelConfigLO::Get(known->level))->helpMate != 1)
        return toast("恢复程度变为变异级可成为伙伴");
    confirm(*this, Lang::To("提示"), Lang::To("你将与该丧尸结为伙伴，是否确定？"), [id = LO->id] {
        PartnerModule::instance->SendBecomeHelpMate(id, [] { toast("成功与该丧尸成为伙伴"); });
    });
}

// The potions

void SectPartnerGiftsTips::OnInit()
{
    HOTFIX(OnInit);
    gifts_TileView->Init();
    gifts_TileView->onSelect.add(
        [self = Ref(this)](const ListChoice& choice) { self->OnSelectGifts(choice.index); });
    onClick(btn_Return, this, [](auto& self) { self.Hide(true); });
    onClick(btn_Send, this, &SectPartnerGiftsTips::OnSendClick);
}

void SectPartnerGiftsTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    PartnerTipsBase::OnShow(args);
    gifts_TileView->SetDatas(allRows<GiftsConfigLO>());
    gifts_TileView->SelectLastSelectedIndex();
    RefreshData();
}

void SectPartnerGiftsTips::RefreshData()
{
    HOTFIX(RefreshData);
    PartnerTipsBase::RefreshData();
    gifts_TileView->updateItems();
    txt_Num->setText(Lang::To("剩余：{0}次", GiftsLeft()));
}

void SectPartnerGiftsTips::OnSelectGifts(int32_t index)
{
    HOTFIX(OnSelectGifts, index);
    giftsConfigLO = gifts_TileView->GetData<Ptr<const GiftsConfigLO>>(index);
    txt_GiftTitle->setText(Lang::To("你当前选中的药剂可以减少丧尸点数:<color=#00EAFF>{0}</color>",
                                    rowOrEmpty(giftsConfigLO)->exp));
}

int64_t SectPartnerGiftsTips::GiftsLeft() const
{
    HOTFIX(GiftsLeft);
    // A partner not known yet has used none. With a limit of 5 and 2 used, 3 are left. A
    // difference below zero is refused by OnSendClick just like 0.
    auto known = PartnerModule::instance->Known(LO->id);
    return PartnerModule::instance->SectServiceMaxGiftsTimes() -
           (known ? int64_t{known->giftsTimes} : 0);
}

void SectPartnerGiftsTips::OnSendClick()
{
    HOTFIX(OnSendClick);
    if (GiftsLeft() < 1)
        return toast("治疗次数已达上限");
    // There may be no selected potion, so giftsConfigLO is tested before its price is read.
    if (giftsConfigLO && CommonModule::Enough(entryOf(giftsConfigLO->itemStr), true))
        PartnerModule::instance->SendGiftsToPartner(LO->id, giftsConfigLO->id, {});
}

void SectPartnerGiftsComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto potion = item.as<const GiftsConfigLO>())
        commonIcon->SetData(ItemIconFactory::Create(entryOf(potion->itemStr)));
}

} // namespace TQ::UI
