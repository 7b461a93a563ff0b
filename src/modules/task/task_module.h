#pragma once
#include "app/markers/badge.h"
#include "app/module/module_base.h"
#include "config/records/content/task.h"
#include "modules/reply.h"
#include "net/auto_reg_net.h"
#include "net/messages/task.h"

namespace TQ {

/// The requests about achievements.
class TaskFacade : public ModuleBase {
public:
    static constexpr int16_t MODULE = 14;
    enum : int16_t { COMMAND_CURRENTS = 1, COMMAND_RECEIVE_REWARDS };
    enum : int16_t { PUSH_REFRESH = -1, PUSH_ACCEPT_TASKS = -2, PUSH_TASK_REWARDS = -3 };

    void send_getTaskInfo(std::function<void(const NetProto::TaskInfoVo&)> onReply);
    void send_receiveRewards(int32_t taskId, OnCode onReply);

    REFLECT_DERIVED(TaskFacade, ModuleBase)
};

/// In the order in which the screen lists them.
enum class ClientTaskState : int32_t { Complete, InProgress, Show, Finished };

/// An achievement, and how far the player has come with it.
struct TaskData {
    // None for a task that the table lacks:
    static std::optional<TaskData> Create(const NetProto::TaskVo& task);
    static std::optional<TaskData> Create(int32_t taskId); // finished
    static ClientTaskState ToClientTaskState(NetProto::TaskState state);

    int32_t taskId = 0;
    int32_t progress = 0;
    ClientTaskState state = ClientTaskState::Show;
    Ptr<const Config::TaskConfigLO> lo; // the module lists none without
    REFLECT(TaskData, taskId, progress, state, lo)
};

/// The player's achievements. The server counts their progress.
class TaskModule : public TaskFacade {
public:
    static inline Shared<TaskModule> instance;

    void OnServerSync(const Any& data) override;

    void SendRecevieRewards(const TaskData& task);
    void SendReceiveAllRewards();

    /// Those that begin a chain.
    const std::vector<Ptr<const Config::TaskConfigLO>>& NoPreTasks() const;
    /// By their states, then by their ids.
    std::vector<TaskData> GetTasks(UI::AchievementType kind) const;
    // Whether a reward waits:
    bool AchievementCount() const;
    bool GetCompleteedAchievementCountByType(UI::AchievementType kind) const;

    void onRec_refresh(const NetProto::TaskRefreshVo& news);
    void onRec_acceptTack(const NetProto::TaskVo& accepted);
    void onRec_taskReward(const NetProto::TaskRewardVo& rewarded);

    Shared<NetProto::TaskInfoVo> taskInfo; // of the login
    std::vector<TaskData> tasks;

    static constexpr std::tuple pushes{NetCmd{PUSH_REFRESH, &TaskModule::onRec_refresh},
                                       NetCmd{PUSH_ACCEPT_TASKS, &TaskModule::onRec_acceptTack},
                                       NetCmd{PUSH_TASK_REWARDS, &TaskModule::onRec_taskReward}};

private:
    Ptr<TaskData> Find(int32_t taskId);
    void Add(const std::optional<TaskData>& task);
    void OnChanged();

    mutable std::vector<Ptr<const Config::TaskConfigLO>> noPreTasks;

    REFLECT_DERIVED(TaskModule, TaskFacade, instance, taskInfo, tasks)
};

} // namespace TQ

DESCRIBED_ONCE(TQ::TaskModule);
