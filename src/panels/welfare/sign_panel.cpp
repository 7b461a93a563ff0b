/*
 * Shows the daily sign-in rewards and the milestones for accumulated login days. SignModule holds
 * the data; OnRefreshData reads it anew on each OnRefreshSign event and passes it to the day rows,
 * the milestone cells and the bar.
 */
#include "panels/welfare/sign_panel.h"

#include "modules/common/common_module.h"
#include "modules/sign/sign_module.h"
#include "panels/welfare/claim.h"
#include "panels/widgets/cells.h"

namespace TQ::UI {

void SignCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto data = item.as<SignDayData>();
    if (!data)
        return;
    auto row = data->SignDayConfig;
    // Only a day in state CanDraw signs in on a click; otherwise the button shows the tips of the
    // first reward.
    showClaim(commonIcon, *stateRoot, button, row->dayRewardStr, data->SignDayType,
              [row] { SignModule::instance->SendSign(row->day, {}); });
}

void ContinuousSignData::SetData(const SignDayData& milestone)
{
    HOTFIX(SetData, milestone);
    auto row = milestone.SignDayConfig;
    txt_Day->setText(Lang::To("{0}天", row->day));
    txt_Index->setText(filled("{0}", milestone.Index));
    stateRoot->SetState(int32_t(milestone.SignDayType));
    // Unlike a day's row, a milestone that is not due previews all its rewards, not just the
    // first.
    if (milestone.SignDayType == SignDayType::CanDraw)
        onClick(button, [row] { SignModule::instance->SendDrawContinuousReward(row->day, {}); });
    else
        onClick(button, [row] { CommonModule::ShowRewardPreviewTips(row->continuousRewardStr); });
}

void SignPanel::OnInit()
{
    HOTFIX(OnInit);
    sign_TileView->Init();
}

void SignPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::OnRefreshSign, [self = Ref(this)] { self->OnRefreshData(); });
    // Has to follow the subscription, because this event is what fills the panel for the first
    // time.
    Event.fireEvent(EventID::OnRefreshSign);
}

void SignPanel::OnRefreshData()
{
    HOTFIX(OnRefreshData);
    auto& sign = *SignModule::instance;
    // Counts as 0 days while there is no login info.
    int32_t days = sign.signLoginInfo ? sign.signLoginInfo->accumulativeLoginDays : 0;
    txt_ContinuousSign->setText(Lang::To("累计登录天数：<color=#1ee719>{0}</color>", days));
    sign_TileView->SetDatas(sign.SignDayDataList());
    auto milestones = sign.ContinuousSignList();
    fillCells(continuousSignDatas, milestones, [](auto& cell, auto& day) { cell.SetData(day); });
    // The last milestone sets the full length of the bar, so the list must end with the highest
    // day. With 5 days of 20 the bar stands at 0.25.
    int32_t lastDay = milestones.empty() ? 0 : milestones.back().SignDayConfig->day;
    slider->setValue(lastDay > 0 ? float(days) / float(lastDay) : 0);
}

} // namespace TQ::UI
