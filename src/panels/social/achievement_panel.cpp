/*
 * Lists the achievements of the chosen tab and lets the player collect rewards singly or all
 * together. A tab change, an UpdateAchievements event and a refresh end in OnTabChanged, which
 * fetches the tasks from TaskModule anew; a tab change also scrolls to the top.
 */
#include "panels/social/achievement_panel.h"

#include "modules/task/task_module.h"
#include "panels/widgets/tabs.h"

namespace TQ::UI {

void AchievementItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    using enum ClientTaskState;
    auto given = item.as<TaskData>();
    // An item of another type, or a task without its record, leaves the row as it was.
    if (!given || !given->lo)
        return;
    auto& task = *given;
    nameTxt->setText(task.lo->name.text());
    rewards->SetDatas(task.lo->finishFixedRewards);
    setShown(finished, task.state == Finished);
    setShown(unlock, task.state == Show);
    setShown(getBtn, task.state == Complete);
    // A task in progress whose record hides its progress shows none of the four.
    setShown(progressSld, task.state == InProgress && task.lo->showProgress);
    progressSld->setMaxValue(float(task.lo->totalProgress));
    progressSld->setValue(float(task.progress));
    progressTxt->setText(filled("{0}/{1}", task.progress, task.lo->totalProgress));
    // The lambda holds its own copy of the task, so a tap does not depend on the item still
    // existing.
    onClick(getBtn, [task] { TaskModule::instance->SendRecevieRewards(task); });
}

void AchievementPanel::OnInit()
{
    HOTFIX(OnInit);
    achievementList->Init();
    tabState->onStateChange.add([self = Ref(this)] {
        self->OnTabChanged();
        self->achievementList->ScrollToTop();
    });
    bindTabs(tabState, {levelBtn, personalBtn});
    onClick(getAllBtn, [] { TaskModule::instance->SendReceiveAllRewards(); });
}

void AchievementPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateAchievements, [self = Ref(this)] { self->OnTabChanged(); });
    OnRefresh(args);
}

void AchievementPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    OnTabChanged();
}

void AchievementPanel::OnTabChanged()
{
    HOTFIX(OnTabChanged);
    // The state's number is used as the enum's value, so the states in the template must follow
    // AchievementType.
    auto kind = AchievementType(tabState->CurrentState());
    achievementList->SetDatas(TaskModule::instance->GetTasks(kind));
    for (auto& marker : {levelBadge, personalBadge}) {
        if (auto badge = cast<AchievementTabBadge>(marker->Badge().get()))
            badge->Type = kind;
        marker->UpdateBadge();
    }
}

} // namespace TQ::UI
