/*
 * Keeps one list of achievements and answers questions about it. The login data rebuilds the list
 * from the current tasks, the finished ones and the chain beginnings not among them; after that,
 * pushes change single entries and fire UpdateAchievements. Claiming a reward only sends a request
 * and shows the reward, while the entry itself waits for its push. Every entry that is added
 * carries its table row, which the other methods read without a check.
 */
#include "modules/task/task_module.h"

#include "engine/reflection/hotfix.h"
#include "modules/common/common_module.h"

namespace TQ {

using Config::TaskConfigLO;
using NetProto::TaskState;

void TaskFacade::send_getTaskInfo(std::function<void(const NetProto::TaskInfoVo&)> onReply)
{
    HOTFIX(send_getTaskInfo, onReply);
    Send(COMMAND_CURRENTS, {}, std::move(onReply));
}

void TaskFacade::send_receiveRewards(int32_t taskId, OnCode onReply)
{
    HOTFIX(send_receiveRewards, taskId, onReply);
    Send(COMMAND_RECEIVE_REWARDS, Params{{"taskId", taskId}}, std::move(onReply));
}

std::optional<TaskData> TaskData::Create(const NetProto::TaskVo& task)
{
    HOTFIX_STATIC(Create, task);
    auto row = TaskConfigLO::Get(task.taskId);
    if (!row)
        return std::nullopt;
    return TaskData{task.taskId, task.progress, ToClientTaskState(task.state), row};
}

std::optional<TaskData> TaskData::Create(int32_t taskId)
{
    HOTFIX_STATIC(Create, taskId);
    auto row = TaskConfigLO::Get(taskId);
    if (!row)
        return std::nullopt;
    // For a finished task the server sends just the id, so the progress is the full total from the
    // table.
    return TaskData{taskId, row->totalProgress, ClientTaskState::Finished, row};
}

ClientTaskState TaskData::ToClientTaskState(TaskState state)
{
    HOTFIX_STATIC(ToClientTaskState, state);
    switch (state) {
    case TaskState::IN_PROGRESS:
        return ClientTaskState::InProgress;
    // Both kinds of completion mean the same to the client: the reward can be claimed.
    case TaskState::SELF_COMPLETED:
    case TaskState::COMPLETED:
        return ClientTaskState::Complete;
    case TaskState::FINISHED:
        return ClientTaskState::Finished;
    // Any state not named above is listed as Show.
    default:
        return ClientTaskState::Show;
    }
}

// Leaves the id and the table row alone, since a push changes only progress and state.
static void update(TaskData& task, int32_t progress, TaskState state)
{
    task.progress = progress;
    task.state = TaskData::ToClientTaskState(state);
}

static bool isComplete(const TaskData& task)
{
    return task.state == ClientTaskState::Complete;
}

void TaskModule::OnServerSync(const Any& data)
{
    HOTFIX(OnServerSync, data);
    taskInfo = recordOf<NetProto::TaskInfoVo>(data);
    // Without a record the list from before stays as it is.
    if (!taskInfo)
        return;
    // Emptied first, as a repeated snapshot would otherwise add its tasks a second time.
    tasks.clear();
    for (auto& current : taskInfo->currents)
        if (current)
            Add(TaskData::Create(*current));
    for (int32_t id : taskInfo->finisheds)
        Add(TaskData::Create(id));
    // Has to come last: Find skips the beginnings that the server already reported, so none is
    // listed twice.
    for (auto row : NoPreTasks())
        if (!Find(row->id))
            Add(TaskData{row->id, 0, ClientTaskState::Show, row});
}

const std::vector<Ptr<const TaskConfigLO>>& TaskModule::NoPreTasks() const
{
    HOTFIX(NoPreTasks);
    // Filled at the first call and kept, as the rows come from the table and not from the player.
    if (noPreTasks.empty())
        for (auto& [id, row] : TaskConfigLO::GetAll())
            if (row->preTaskId == 0)
                noPreTasks.push_back(row);
    return noPreTasks;
}

Ptr<TaskData> TaskModule::Find(int32_t taskId)
{
    HOTFIX(Find, taskId);
    auto found = std::ranges::find(tasks, taskId, &TaskData::taskId);
    // Points into the vector, so it holds only until tasks is next added to or cleared.
    return found == tasks.end() ? nullptr : &*found;
}

void TaskModule::Add(const std::optional<TaskData>& task)
{
    HOTFIX(Add, task);
    if (task)
        tasks.push_back(*task);
}

void TaskModule::OnChanged()
{
    HOTFIX(OnChanged);
    Event.fireEvent(EventID::UpdateAchievements);
}

/// The task itself changes by the push that comes with the reply.
void TaskModule::SendRecevieRewards(const TaskData& task)
{
    HOTFIX(SendRecevieRewards, task);
    // The id is copied because the task may be an element of tasks, which can move or vanish
    // before the reply arrives.
    send_receiveRewards(task.taskId, onSuccess([self = Ref(this), id = task.taskId] {
                            if (auto row = TaskConfigLO::Get(id))
                                CommonModule::ShowRewardTips(row->finishFixedRewards);
                            self->OnChanged();
                        }));
}

void TaskModule::SendReceiveAllRewards()
{
    HOTFIX(SendReceiveAllRewards);
    // One request goes out for each completed task, and each reply shows its own reward.
    for (auto& task : tasks)
        if (isComplete(task))
            SendRecevieRewards(task);
}

std::vector<TaskData> TaskModule::GetTasks(UI::AchievementType kind) const
{
    HOTFIX(GetTasks, kind);
    std::vector<TaskData> found;
    for (auto& task : tasks)
        if (task.lo->type == toText(kind))
            found.push_back(task);
    // The numeric order of ClientTaskState decides: task 9 Complete (0) comes before task 2
    // InProgress (1), and task 5 Finished (3) comes last. Equal states go by id.
    std::ranges::sort(found, {}, [](auto& task) { return std::pair(task.state, task.taskId); });
    return found;
}

bool TaskModule::AchievementCount() const
{
    HOTFIX(AchievementCount);
    return std::ranges::any_of(tasks, isComplete);
}

bool TaskModule::GetCompleteedAchievementCountByType(UI::AchievementType kind) const
{
    HOTFIX(GetCompleteedAchievementCountByType, kind);
    return std::ranges::any_of(GetTasks(kind), isComplete);
}

void TaskModule::onRec_refresh(const NetProto::TaskRefreshVo& news)
{
    HOTFIX(onRec_refresh, news);
    // News of a task that is not listed changes nothing, though the event is still fired.
    if (auto task = Find(news.taskId))
        update(*task, news.progress, news.state);
    OnChanged();
}

void TaskModule::onRec_acceptTack(const NetProto::TaskVo& accepted)
{
    HOTFIX(onRec_acceptTack, accepted);
    // A chain beginning is already listed as Show, so it is updated in place; only an unlisted
    // task is added.
    if (auto task = Find(accepted.taskId))
        update(*task, accepted.progress, accepted.state);
    else
        Add(TaskData::Create(accepted));
    OnChanged();
}

void TaskModule::onRec_taskReward(const NetProto::TaskRewardVo& rewarded)
{
    HOTFIX(onRec_taskReward, rewarded);
    // The progress is set to the total, the same as for a task that was finished before the login.
    if (auto task = Find(rewarded.taskId))
        update(*task, task->lo->totalProgress, TaskState::FINISHED);
    OnChanged();
}

} // namespace TQ

DESCRIBE(TQ::TaskModule);
