#pragma once
#include "engine/scene/ref.h"
#include "engine/scene/routine.h"
#include "resources/async_operation.h"

#include <functional>
#include <memory>

namespace Tovu {

/// Runs an operation until it succeeds once, with a fresh one for each try. It ends in no other
/// way; whoever hears of a failure sets `isRun` when it is time to try again.
class TryAgainTask : public ASyncOperation, public Referable {
public:
    using Operation = Shared<ASyncOperation>;

    /// The task must live until the routine ends.
    Routine Begin();

    bool isRun = true;
    Operation Current;

protected:
    virtual Operation CreateTask() = 0;
    virtual void UpdateTask(const Operation& running) = 0; // once a frame
    virtual void TaskError(const Operation& failed) = 0;

private:
    Routine run();

    REFLECT_DERIVED(TryAgainTask, ASyncOperation, isRun, Current)
};

/// The same, made of functions.
class DTATask : public TryAgainTask {
public:
    using OnCreateTask = std::function<Operation()>;

    /// Without `onError` the next try begins in the next frame.
    DTATask(OnCreateTask create, std::function<void(const Operation&)> onUpdate,
            std::function<void(DTATask&)> onError = {})
        : mCreateTask(std::move(create)), mOnUpdateTask(std::move(onUpdate)),
          mOnErrorTask(std::move(onError))
    {
    }

    OnCreateTask mCreateTask;
    std::function<void(const Operation&)> mOnUpdateTask;
    std::function<void(DTATask&)> mOnErrorTask;

protected:
    Operation CreateTask() override;
    void UpdateTask(const Operation& running) override;
    void TaskError(const Operation&) override;
};

} // namespace Tovu
