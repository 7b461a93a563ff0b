/*
 * Runs the timed work of the sect: tasks, and exercises done alone or with the master. Both follow
 * the same path: a click sends a request, the info of the module names the running task or
 * exercise by its id, and a refresh sets the state to Running and starts a routine. The routine
 * redraws the time and the slider until showProgress returns false, and then sets Finished. A
 * refresh may come while a routine is running, so it stops the old one by name before it starts
 * another.
 */
#include "panels/sect/sect_work.h"

#include "app/markers/badge_manager.h"
#include "modules/common/common_module.h"
#include "modules/icon/item_icon_factory.h"
#include "modules/rows.h"
#include "modules/sect/sect_module.h"
#include "modules/welfare/welfare_card_module.h"
#include "panels/answers.h"
#include "panels/partner/progress.h"
#include "panels/sect/common.h"

namespace TQ::UI {

using Config::SectExerciseConfigLO;

// Tasks

void SectTaskTips::OnInit()
{
    HOTFIX(OnInit);
    sectTask_TileView->Init();
}

void SectTaskTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    txt_Job->setText(ownJobLine());
    Event.Subscribe(EventID::OnRefreshSectTask, [self = Ref(this)] { self->RefreshData(); });
    // The subscription above is already in place, so this event makes the first filling of the
    // list through RefreshData.
    Event.fireEvent(EventID::OnRefreshSectTask);
}

void SectTaskTips::RefreshData()
{
    HOTFIX(RefreshData);
    sectTask_TileView->SetDatas(SectModule::instance->CurrentSectTaskConfigLOList());
}

void SectTaskCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    stopAll("StartSectTask"); // the row may have shown another task
    LO = rowOrEmpty(item.as<const Config::SectTaskConfigLO>());
    auto& info = *SectModule::instance->sectInfoVo;
    txt_Name->setText(LO->name.text());
    txt_Des->setText(LO->describe.text());
    txt_Job->setText(Lang::To(
        "职位要求：{0}", CommonModule::ChangeColor(jobName(LO->jobSort), info.jobId, LO->jobSort)));
    txt_Time->setText(Lang::To("执行时间：<color=#1ee719>{0}分钟</color>", LO->duration));
    reward_ItemTileView->Init();
    reward_ItemTileView->SetDatas(LO->rewardStr);
    onClick(btn_Start, this, &SectTaskCompontent::OnStartClick);
    onClick(btn_draw, [] { SectModule::instance->SendDrawTaskReward({}); });

    // The info holds one taskId, so a row is Running only if its own id is that one. Running is
    // set even when the time is already over; the routine then turns it to Finished.
    bool isAccepted = info.taskId == LO->id;
    sectTask_State->SetState(isAccepted ? Running : Idle);
    if (isAccepted)
        start(StartSectTask(), "StartSectTask");
}

Routine SectTaskCompontent::StartSectTask()
{
    HOTFIX(StartSectTask);
    // Returning true keeps the routine going and false ends it. The time left is read anew at each
    // step.
    return repeated(progressInterval, [self = Ref(this)] {
        if (showProgress(*self->txt_ResidueTime, *self->slider,
                         SectModule::instance->SectTaskResidueTime(), self->LO->duration))
            return true;
        self->sectTask_State->SetState(Finished);
        return false;
    });
}

void SectTaskCompontent::OnStartClick()
{
    HOTFIX(OnStartClick);
    auto& sect = *SectModule::instance;
    // Jobs are ranked by number: a task with jobSort 3 refuses jobId 2 and accepts 3 or more.
    if (sect.sectInfoVo->jobId < LO->jobSort)
        return toast("你的职位较低，无法执行该任务");
    sect.SendAcceptTask(LO->id, {}); // its event fills the rows anew
}

void SectTaskRewardCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    auto plain = item.as<const Config::RewardSO>();
    if (!plain)
        return;
    // The reward of the row is const, so the bonus goes onto a copy. An amount of 100 with a bonus
    // of 0.5 gives 150, and a bonus of 0 leaves 100.
    auto raised = *plain;
    float bonus = WelfareCardModule::instance->WelfareCardAtttibute("SECT_TASK_INCOME");
    raised.amount += saturate<int64_t>(bonus * float(plain->amount));
    itemIcon->SetData(ItemIconFactory::Create(raised));
}

// Exercises

static constexpr int32_t ALONE = 1, WITH_MASTER = 2; // their rows

/// Tells the player if not.
static bool hasExercisesLeft()
{
    bool has = SectModule::instance->SectExerciseHasTimes();
    if (!has)
        toast("今天已无训练次数");
    return has;
}

void SectExerciseTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Alone, this, &SectExerciseTips::OnAloneClick);
    onClick(btn_Sect, this, &SectExerciseTips::OnSectClick);
    onClick(btn_Draw, this, &SectExerciseTips::OnDrawClick);
}

void SectExerciseTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    rTModel->SetLocalPlayer();
    Event.Subscribe(EventID::OnRefreshSectExerciseData,
                    [self = Ref(this)] { self->RefreshData(); });
    RefreshData();
}

void SectExerciseTips::RefreshData()
{
    HOTFIX(RefreshData);
    auto& sect = *SectModule::instance;
    auto& info = *sect.sectInfoVo;
    txt_Des->setText(Lang::To("今日剩余次数:{0}",
                              int64_t{sect.SectServiceMaxExerciseTimes()} - info.exerciseTimes));
    // The page offers the lone exercise, so reward and price come from that row even while the one
    // with the master is running.
    LO = rowOrEmpty(SectExerciseConfigLO::Get(ALONE));
    txt_Reward->setText(Lang::To("本次训练可获得功勋值：<color=#00eaff>{0}</color>",
                                 CommonModule::GetValue(LO->expNumFormula)));
    costSO = entryOf(LO->costStr);
    commonCost->SetData(costSO);

    stopAll("StartSectExercise");
    // The rows used here are 1 and 2, so an exerciseId below 1 means that none has begun.
    bool isBegun = info.exerciseId >= 1;
    exercise_State->SetState(isBegun ? Running : Idle);
    if (isBegun)
        start(StartSectExercise(), "StartSectExercise");
}

Routine SectExerciseTips::StartSectExercise()
{
    HOTFIX(StartSectExercise);
    // The row is looked up by the id that runs, as LO is the lone exercise and its duration need
    // not fit the one with the master.
    auto begun = SectExerciseConfigLO::Get(SectModule::instance->sectInfoVo->exerciseId);
    return repeated(progressInterval, [self = Ref(this), minutes = rowOrEmpty(begun)->duration] {
        if (showProgress(*self->txt_ResidueTime, *self->slider,
                         SectModule::instance->SectExerciseResidueTime(), minutes))
            return true;
        self->exercise_State->SetState(Finished);
        // Time alone ends the exercise and no event is fired here, so the badges are updated
        // directly.
        BadgeManager::UpdateAllBadges();
        return false;
    });
}

void SectExerciseTips::OnAloneClick()
{
    HOTFIX(OnAloneClick);
    if (hasExercisesLeft() && CommonModule::Enough(costSO, true))
        SectModule::instance->SendExercise(ALONE, whileShown(this, &SectExerciseTips::RefreshData));
}

void SectExerciseTips::OnSectClick()
{
    HOTFIX(OnSectClick);
    // The price is left to the next panel, which has one of its own.
    if (hasExercisesLeft())
        showPanel("SectSpecialExerciseTips");
}

void SectExerciseTips::OnDrawClick()
{
    HOTFIX(OnDrawClick);
    SectModule::instance->SendDrawExerciseReward(whileShown(this, &SectExerciseTips::RefreshData));
}

void SectSpecialExerciseTips::OnInit()
{
    HOTFIX(OnInit);
    onClick(btn_Exercise, this, &SectSpecialExerciseTips::OnExerciseClick);
}

void SectSpecialExerciseTips::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    auto master = rowOrEmpty(SectModule::instance->MasterPartnerConfigLO());
    setSprite(img_Icon, master->icon);
    txt_Name->setText(master->name.text());
    txt_Job->setText(master->job.text());
    costSO = entryOf(rowOrEmpty(SectExerciseConfigLO::Get(WITH_MASTER))->costStr);
    commonCost->SetData(costSO);
}

void SectSpecialExerciseTips::OnExerciseClick()
{
    HOTFIX(OnExerciseClick);
    if (!CommonModule::Enough(costSO, true))
        return;
    SectModule::instance->SendExercise(WITH_MASTER, [] {
        // SectExerciseTips subscribes to this event and redraws itself with the new exercise. The
        // lambda captures nothing of this panel, so it does not depend on it when the answer
        // comes.
        EventSet::Global().fireEvent(EventID::OnRefreshSectExerciseData);
        hidePanel("SectSpecialExerciseTips");
    });
}

} // namespace TQ::UI
