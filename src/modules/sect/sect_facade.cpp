/*
 * Turns every sect action into one network request, made of a command number from the header, a
 * named parameter where the action needs one, and the caller's reply handler. Nothing is
 * remembered here. SectModule derives from this class, calls these methods and writes the replies
 * into its record.
 */
#include "modules/sect/sect_facade.h"

#include "engine/reflection/hotfix.h"

namespace TQ {

using NetProto::BeginExerciseVo;
using NetProto::DrawExerciseRewardVo;
using NetProto::DrawTaskRewardVo;
using NetProto::SectDonationVo;
using NetProto::SectExitVo;
using NetProto::SectJoinVo;
using NetProto::SectTaskVo;
using NetProto::SectUpgradeJobVo;

void SectFacade::send_joinSect(int32_t sectId, OnReply<SectJoinVo> onReply)
{
    // The hook uses onReply, so it has to stand above the line that moves onReply away. The same
    // order holds in the methods below.
    HOTFIX(send_joinSect, sectId, onReply);
    // The quoted key is part of the request, so renaming the C++ argument must leave the key as it
    // is.
    Send(JOIN_CAMP, Params{{"sectId", sectId}}, std::move(onReply));
}

void SectFacade::send_exitSect(OnReply<SectExitVo> onReply)
{
    HOTFIX(send_exitSect, onReply);
    // Commands without an argument pass an empty parameter list.
    Send(EXIT_CAMP, {}, std::move(onReply));
}

void SectFacade::send_suppress(OnRewards onReply)
{
    HOTFIX(send_suppress, onReply);
    Send(SUPPRESS, {}, std::move(onReply));
}

void SectFacade::send_upgradeJob(OnReply<SectUpgradeJobVo> onReply)
{
    HOTFIX(send_upgradeJob, onReply);
    Send(UPGRADE_JOB, {}, std::move(onReply));
}

void SectFacade::send_drawWage(OnRewards onReply)
{
    HOTFIX(send_drawWage, onReply);
    Send(DRAW_WAGE, {}, std::move(onReply));
}

void SectFacade::send_donation(int32_t donationId, OnReply<SectDonationVo> onReply)
{
    HOTFIX(send_donation, donationId, onReply);
    Send(DONATION, Params{{"donationId", donationId}}, std::move(onReply));
}

void SectFacade::send_acceptTask(int32_t taskId, OnReply<SectTaskVo> onReply)
{
    HOTFIX(send_acceptTask, taskId, onReply);
    Send(ACCEPT_TASK, Params{{"taskId", taskId}}, std::move(onReply));
}

void SectFacade::send_drawTaskReward(OnReply<DrawTaskRewardVo> onReply)
{
    HOTFIX(send_drawTaskReward, onReply);
    Send(DRAW_TASK_REWARD, {}, std::move(onReply));
}

void SectFacade::send_exercise(int32_t exerciseId, OnReply<BeginExerciseVo> onReply)
{
    HOTFIX(send_exercise, exerciseId, onReply);
    Send(EXERCISE, Params{{"exerciseId", exerciseId}}, std::move(onReply));
}

void SectFacade::send_drawExerciseReward(OnReply<DrawExerciseRewardVo> onReply)
{
    HOTFIX(send_drawExerciseReward, onReply);
    Send(DRAW_EXERCISE_REWARD, {}, std::move(onReply));
}

} // namespace TQ
