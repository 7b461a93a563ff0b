/*
 * Gives the sect requests their numbers and typed reply handlers. SectModule builds on this class,
 * sending through its methods and tying its push handler to one of its commands.
 */
#pragma once
#include "app/module/module_base.h"
#include "modules/reply.h"
#include "net/messages/sect.h"

namespace TQ {

/// The requests about the player's sect.
class SectFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 27;
    // Values count up from 1, so UPGRADE_JOB is 4 and DRAW_EXERCISE_REWARD is 10. A name inserted
    // in the middle would shift every later command.
    enum : int16_t {
        JOIN_CAMP = 1,
        EXIT_CAMP,
        SUPPRESS,
        UPGRADE_JOB,
        DRAW_WAGE,
        DONATION,
        ACCEPT_TASK,
        DRAW_TASK_REWARD,
        EXERCISE,
        DRAW_EXERCISE_REWARD,
        // Set by hand, outside the counted run. SectModule lists it among its pushes.
        UNLOCK_CAMP = -1
    };
    using OnRewards = OnReply<std::vector<NetProto::RewardResult>>;

    void send_joinSect(int32_t sectId, OnReply<NetProto::SectJoinVo> onReply);
    void send_exitSect(OnReply<NetProto::SectExitVo> onReply);
    void send_suppress(OnRewards onReply);
    void send_upgradeJob(OnReply<NetProto::SectUpgradeJobVo> onReply);
    void send_drawWage(OnRewards onReply);
    void send_donation(int32_t donationId, OnReply<NetProto::SectDonationVo> onReply);
    void send_acceptTask(int32_t taskId, OnReply<NetProto::SectTaskVo> onReply);
    void send_drawTaskReward(OnReply<NetProto::DrawTaskRewardVo> onReply);
    void send_exercise(int32_t exerciseId, OnReply<NetProto::BeginExerciseVo> onReply);
    void send_drawExerciseReward(OnReply<NetProto::DrawExerciseRewardVo> onReply);

    REFLECT_DERIVED(SectFacade, ModuleBase)
};

} // namespace TQ
