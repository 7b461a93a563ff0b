/*
 * Runs the partner screen with its two pages, the list of partners beside their chat and the
 * adventure page, and the small panel of adventure records. Tab switches and module events lead to
 * the Refresh methods, which read PartnerModule anew each time. On the adventure page a refresh
 * drops the selection, shows who is away and restarts the countdown; a click on a mate sets
 * partnerData, which the start and break buttons need.
 */
#include "panels/partner/partner_panel.h"

#include "modules/partner/partner_module.h"
#include "modules/rows.h"
#include "panels/answers.h"
#include "panels/partner/partner_rows.h"
#include "panels/partner/progress.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

using Config::PartnerConfigLO;

void PartnerPanel::OnInit()
{
    HOTFIX(OnInit);
    for (auto& view : {partner_TileView, chat_TileView, adventure_TileView, reward_TileView})
        view->Init();
    bindTabs(state_PartnerPanel, {btn_Partner, btn_Adventure});
    bindTabs(state_Partner, {btn_0, btn_1, btn_2, btn_3});
    onClick(btn_Record, [] { showPanel("PartnerAdventureRecordTips"); });
    onClick(btn_Start, this, &PartnerPanel::OnStartClick);
    onClick(btn_Break, this, &PartnerPanel::OnBreakClick);
    onClick(btn_Finish, this, &PartnerPanel::OnFinishClick);
    Ref self(this);
    // The tabs only change these states; the drawing hangs on the listeners, so both must be
    // attached before the first show.
    state_PartnerPanel->onStateChange.add([self] { self->RefreshData(); });
    state_Partner->onStateChange.add([self] { self->RefreshPartnerData(); });
    adventure_TileView->onSelect.add(
        [self](const ListChoice& choice) { self->OnSelectPartner(choice.index); });
}

// Draws nothing itself, but sets the states and leaves the drawing to the listeners from OnInit.
void PartnerPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    state_Partner->SetCurrentState(0, false);
    state_PartnerPanel->SetState(Partners);
    for (auto event : {EventID::OnRefreshSect, EventID::OnRefreshPartner})
        Event.Subscribe(event, [self = Ref(this)] { self->RefreshData(); });
}

void PartnerPanel::RefreshData()
{
    HOTFIX(RefreshData);
    if (state_PartnerPanel->CurrentState() == Adventure)
        RefreshAdventure();
    else
        RefreshPartnerData();
}

void PartnerPanel::RefreshPartnerData()
{
    HOTFIX(RefreshPartnerData);
    // The index of the chosen tab is itself the filter handed to the module.
    partner_TileView->SetDatas(
        PartnerModule::instance->PartnerDataList(state_Partner->CurrentState()));
    showChat(*chat_TileView, chatLines(ChatType::PARTNER));
}

// The adventure

void PartnerPanel::RefreshAdventure()
{
    HOTFIX(RefreshAdventure);
    auto& partners = *PartnerModule::instance;
    auto& info = *partners.partnerInfoVo;
    // Subtracts in 64 bits and then narrows, so extreme values cannot overflow. A limit of 5 with
    // 2 adventures used leaves 3.
    residueNum =
        saturate<int32_t>(int64_t{partners.SectServiceMaxAdventureTimes()} - info.adventureTimes);
    txt_ResidueNum->setText(Lang::To("今日剩余次数：{0}", residueNum));
    txt_PartnerNum->setText(
        Lang::To("冒险伙伴上限:{0}/{1}", info.helpMaresNum, partners.SectServiceMaxHelpmateNum()));
    ListHelpMates();

    // Ends the countdown of the previous refresh under the name it was started with. Otherwise
    // each refresh would add another loop that writes to the same clock and slider, and one would
    // go on after the page turns idle.
    stopAll("StartAdventure");
    // An id of -1 means that nobody is away.
    if (info.adventurePartnerId == -1) {
        state_Adventure->SetState(Idle);
        return ShowModel(nullptr);
    }
    // Has to precede the description, which is read from the partnerConfigLO that ShowModel sets.
    ShowModel(PartnerConfigLO::Get(info.adventurePartnerId));
    txt_AdventureDes->setText(rowOrEmpty(partnerConfigLO)->describe.text());
    state_Adventure->SetState(Running);
    start(StartAdventure(), "StartAdventure");
}

void PartnerPanel::ListHelpMates()
{
    HOTFIX(ListHelpMates);
    // The list and the rows are filled together, because OnSelectPartner uses the row's index in
    // this list.
    list.clear();
    for (auto& [id, partner] : PartnerModule::instance->partnerInfoVo->partnerMap)
        if (partner && partner->helpMate)
            list.push_back(partner);
    state_HasPartner->SetState(!list.empty());
    adventure_TileView->SetDatas(list);
    // The selection does not survive a refresh, so the player has to pick a mate again before
    // starting or breaking up.
    partnerData = nullptr;
    for (auto& text : {txt_PartnerName, txt_PartnerSect, txt_Des})
        text->setText("");
}

// Keeps partnerConfigLO in step with the model on screen; null clears the one and hides the other.
void PartnerPanel::ShowModel(Ptr<const PartnerConfigLO> partner)
{
    HOTFIX(ShowModel, partner);
    partnerConfigLO = partner;
    setShown(rTModel, partner);
    if (partner)
        rTModel->Set(partner->modelId);
}

void PartnerPanel::OnSelectPartner(int32_t index)
{
    HOTFIX(OnSelectPartner, index);
    // An index beyond the list throws instead of reading past its end.
    partnerData = list.at(size_t(index));
    ShowModel(PartnerConfigLO::Get(partnerData->partnerId));
    if (!partnerConfigLO)
        return;
    txt_PartnerName->setText(partnerConfigLO->name.text());
    txt_PartnerSect->setText(sectName(partnerConfigLO->sectId));
    txt_Des->setText(partnerConfigLO->describe.text());
}

Routine PartnerPanel::StartAdventure()
{
    HOTFIX(StartAdventure);
    int32_t away = PartnerModule::instance->partnerInfoVo->adventurePartnerId;
    auto partner = rowOrEmpty(PartnerConfigLO::TryGetValue(away));
    // The partner's row is captured once, while the time left is asked of the module at every
    // look. True keeps the loop going; when the time is up it shows the rewards and ends with
    // false. An adventure that was over before the page opened thus passes from Running to
    // Finished at its first look.
    return repeated(progressInterval, [self = Ref(this), partner] {
        if (showProgress(*self->txt_ResidueTime, *self->slider,
                         PartnerModule::instance->AdventureResidueTime(),
                         partner->adventureDuration))
            return true;
        self->state_Adventure->SetState(Finished);
        self->reward_TileView->SetDatas(partner->finishRewards);
        return false;
    });
}

void PartnerPanel::OnStartClick()
{
    HOTFIX(OnStartClick);
    auto& partners = *PartnerModule::instance;
    if (!partnerData)
        return toast("请选择伙伴");
    // Compares the module's current numbers, not the residueNum last drawn. With a limit of 5, the
    // sixth start is refused.
    if (partners.partnerInfoVo->adventureTimes >= partners.SectServiceMaxAdventureTimes())
        return toast("冒险次数不足");
    partners.SendAdventure(partnerData->partnerId, whileShown(this, &PartnerPanel::RefreshData));
}

void PartnerPanel::OnBreakClick()
{
    HOTFIX(OnBreakClick);
    if (!partnerData)
        return toast("请选择伙伴");
    // The id is copied now, because a refresh may clear partnerData while the question is still
    // open.
    confirm(*this, Lang::To("提示"),
            Lang::To("踢出后，将无法与该丧尸冒险，且恢复程度降为<color=#e81414>【灾难级】</"
                     "color>，是否确定？"),
            [id = partnerData->partnerId, refresh = whileShown(this, &PartnerPanel::RefreshData)] {
                PartnerModule::instance->SendBreakUpMate(id, refresh);
            });
}

void PartnerPanel::OnFinishClick()
{
    HOTFIX(OnFinishClick);
    PartnerModule::instance->SendFinishAdventure({}); // its event draws the page anew
}

// The records

void PartnerAdventureRecordTips::OnInit()
{
    HOTFIX(OnInit);
    record_TileView->Init();
}

void PartnerAdventureRecordTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto lines = chatLines(ChatType::ADVENTURE);
    // The bool serves as the state: 1 with lines, 0 without.
    state_Record->SetState(!lines.empty());
    showChat(*record_TileView, lines);
}

} // namespace TQ::UI
