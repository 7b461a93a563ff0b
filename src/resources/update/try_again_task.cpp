#include "resources/update/try_again_task.h"

#include "engine/reflection/hotfix.h"

namespace Tovu {

Routine TryAgainTask::Begin()
{
    HOTFIX(Begin);
    return run();
}

Routine TryAgainTask::run()
{
    isRun = true;
    while (!isDone) {
        while (!isRun)
            co_await nextFrame;
        isRun = false;
        progress = 0;
        Current = CreateTask();
        while (!Current->isDone) {
            progress = Current->progress.load();
            UpdateTask(Current);
            co_await nextFrame;
        }
        if (Current->error.empty()) {
            isDone = true;
        } else {
            TaskError(Current);
            co_await nextFrame;
        }
    }
}

DTATask::Operation DTATask::CreateTask()
{
    HOTFIX(CreateTask);
    return mCreateTask();
}

void DTATask::UpdateTask(const Operation& running)
{
    HOTFIX(UpdateTask, running);
    mOnUpdateTask(running);
}

void DTATask::TaskError(const Operation& failed)
{
    HOTFIX(TaskError, failed);
    if (mOnErrorTask)
        mOnErrorTask(*this);
    else
        isRun = true;
}

} // namespace Tovu
