/*
 * Runs the sect's main page, its rows for choosing a sect, and the dialog for the daily wage.
 * RefreshData asks SectModule whether the player has a sect and shows either the choice or the
 * player's own sect. It runs on showing and on each OnRefreshSect. Joining, leaving and drawing
 * the wage are requests to SectModule, and the first two ask for confirmation before they are
 * sent.
 */
#include "panels/sect/sect_panel.h"

#include "modules/common/common_module.h"
#include "modules/icon/cost_name.h"
#include "modules/partner/partner_module.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "modules/skill/skill_module.h"
#include "modules/welfare/welfare_card_module.h"
#include "panels/answers.h"
#include "panels/sect/common.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

using Config::SectConfigLO;

// The state object is the only place where this is kept, so the enum's values must match the
// template's states.
SectPanel::HasSect SectPanel::hasSect() const
{
    HOTFIX(hasSect);
    return HasSect(hasSect_State->CurrentState());
}

void SectPanel::hasSect(HasSect state)
{
    HOTFIX(hasSect, state);
    hasSect_State->SetState(int32_t(state));
}

void SectPanel::OnInit()
{
    HOTFIX(OnInit);
    sect_TileView->Init();
    chat_TileView->Init();
    onClick(btn_Donation, [] { showPanel("SectDonationTips"); });
    onClick(btn_Task, [] { showPanel("SectTaskTips"); });
    onClick(btn_Exercise, [] { showPanel("SectExerciseTips"); });
    onClick(btn_DrawWage, this, &SectPanel::OnDrawWageClick);
    onClick(btn_Exit, this, &SectPanel::OnExitClick);
    onClick(btn_commonCost, &*commonCost, &CommonCost::ShowTips);
}

void SectPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Joining or leaving turns the page over through this event; no click handler switches it
    // directly.
    Event.Subscribe(EventID::OnRefreshSect, [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void SectPanel::OnHide()
{
    HOTFIX(OnHide);
}

void SectPanel::RefreshData()
{
    HOTFIX(RefreshData);
    if (SectModule::instance->HasSect())
        ShowOwnSect();
    else
        ShowChoice();
}

void SectPanel::ShowChoice()
{
    HOTFIX(ShowChoice);
    hasSect(HasSect::NoHasSect);
    txt_Title->setText(Lang::To("选择你想进入的基地"));
    // Lists locked sects too. Their rows are greyed, and a click on one tells why.
    sect_TileView->SetDatas(allRows<SectConfigLO>());
    txt_Describe->setText(Lang::To(SectModule::instance->SectClientDescribe()));
}

void SectPanel::ShowOwnSect()
{
    HOTFIX(ShowOwnSect);
    auto& sect = *SectModule::instance;
    hasSect(HasSect::HasSect);
    txt_Title->setText(sectName(sect.sectInfoVo->sectId));
    showDevote(*commonCost);
    fillCells(sectPartners, sect.PartnerConfigLOList(),
              [](auto& slot, auto row) { slot.OnInit(row); });
    showChat(*chat_TileView, PartnerModule::instance->chatDataList);
}

void SectPanel::OnDrawWageClick()
{
    HOTFIX(OnDrawWageClick);
    // Stops a second draw before the dialog opens. The text goes in untranslated, because toast
    // translates it.
    if (SectModule::instance->sectInfoVo->drawWage)
        return toast("每天只能领取一次佣金奖励");
    showPanel("SectDrawWageTips");
}

void SectPanel::OnExitClick()
{
    HOTFIX(OnExitClick);
    auto sect = rowOrEmpty(SectConfigLO::Get(SectModule::instance->sectInfoVo->sectId));
    // A copy, so that the reduction below doesn't alter the config row.
    auto cost = entryOf(sect->exitCostStr);
    float relief = WelfareCardModule::instance->WelfareCardAtttibute("SECT_EXIT_COST_REDUCE");
    // The relief is a fraction of the price: with 0.25, a price of 500 becomes 375, and with 0 it
    // stays whole.
    cost.amount = saturate<int64_t>((1 - relief) * float(cost.amount));
    auto name = costName(cost);
    auto lack = Lang::To("退出基地需要消耗{0}{1}", cost.amount, name);
    // The action captures the reduced cost and the message by value, so the price that is checked
    // is the one the player agreed to, even if the relief changes while the dialog is open.
    confirm(*this, Lang::To("离开基地"),
            Lang::To("是否消耗{0}{1}离开当前基地？", cost.amount, name), [cost, lack] {
                if (CommonModule::Enough(cost, true, lack))
                    SectModule::instance->SendExitSect({});
            });
}

// The choice

static void askToJoin(const Component& asker, const SectConfigLO& sect)
{
    // A locked sect answers with its own joining condition and never reaches the dialog.
    if (!SectModule::instance->IsSectUnlock(sect.id))
        return toast(sect.joinTitle.lang);
    confirm(asker, Lang::To("加入基地"),
            Lang::To("确定加入<color=#ea8314>【{0}】</color>吗？", sect.name),
            [id = sect.id] { SectModule::instance->SendJoinSect(id, {}); });
}

void SectComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto sect = item.as<const SectConfigLO>();
    if (!sect)
        return;
    setSprite(img_BG, sect->bg);
    txt_Name->setText(sect->name.text());
    txt_JoinTitle->setText(sect->joinTitle.text());
    // The grey effect is on while the sect is locked; the button still takes clicks.
    grey_SectCompontent->setEnabled(!SectModule::instance->IsSectUnlock(sect->id));
    state_SkillHasLearn->SetState(SkillModule::instance->IsSkillHasLearnFull(sect->id));
    // Captures the record itself, so a click acts on the sect that the tile was last filled with.
    onClick(btn_Join, this, [sect](auto& self) { askToJoin(self, *sect); });
}

// The wage

void SectDrawWageTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Cancel, this, [](auto& self) { self.Hide(true); });
    onClick(btn_Confirm, this, &SectDrawWageTips::OnConfirmClick);
}

void SectDrawWageTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    // Kept in a member because the confirm button needs the same row later.
    LO = rowOrEmpty(Config::SectJobConfigLO::Get(SectModule::instance->sectInfoVo->jobId));
    txt_Job->setText(LO->name.text());
    // Pairs each widget with the reward of the same index. With a single reward, the first sees 0
    // < 1 and is shown, while the second sees 1 < 1 and is hidden. Rewards past the second have no
    // widget here.
    for (size_t i = 0; auto& part : {commonCost0, commonCost1}) {
        setShown(part, i < LO->wageRewardStr.size());
        // The index moves on only here, after setShown has used it.
        part->SetData(entryOf(LO->wageRewardStr, i++));
    }
}

void SectDrawWageTips::OnConfirmClick()
{
    HOTFIX(OnConfirmClick);
    // Captures the row rather than the panel, so the answer needs nothing from this dialog: it is
    // hidden by name, and the reward tips get the job's whole reward list.
    SectModule::instance->SendDrawWage([job = LO] {
        hidePanel("SectDrawWageTips");
        CommonModule::ShowRewardTips(job->wageRewardStr);
    });
}

} // namespace TQ::UI
