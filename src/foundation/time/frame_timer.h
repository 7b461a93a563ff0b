#pragma once
#include "foundation/events/delegate_info.h"
#include "foundation/scene/singleton.h"

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace XTools {

/// Callbacks that run once a frame, in the order in which they were added.
///
/// An action runs once; a function answers whether it wants to run again. If it throws, it ends,
/// unless it was added with arguments: then it runs again. What a callback adds runs in the next
/// frame.
class TimerFrame {
public:
    /// One callback, and its owner's means to end it. Does nothing once the callback has ended.
    struct Frame {
        std::function<bool()> fun;
        const char* written; // for the log
        bool staysIfFailing = false;
        bool bCannel = false;

        bool OnCall();
    };
    using FramePointer = Shared<Frame>;

    template <class F, class... Args>
    requires std::invocable<F&, Args&...> FramePointer Add(F fun, Args... args)
    {
        constexpr bool isAction = std::is_void_v<std::invoke_result_t<F&, Args&...>>;
        constexpr bool stays = sizeof...(Args) > 0 && !isAction;
        if (Utility::isEmptyCallback(fun))
            return append([] { return stays; }, nullptr, stays);
        return append(
            [fun = std::move(fun), ... args = std::move(args)]() mutable -> bool {
                if constexpr (isAction)
                    return std::invoke(fun, args...), false;
                else
                    return std::invoke(fun, args...);
            },
            typeid(F).name(), stays);
    }

    void Update();

private:
    FramePointer append(std::function<bool()> fun, const char* written, bool staysIfFailing);

    std::vector<FramePointer> m_frameList;  // for the next run
    std::vector<FramePointer> m_frameList1; // of the present run
};

/// The frame timer of the client, driven by the application.
///
///     TimerMgrObj::Instance()->AddLateUpdate([self = Ref(this)] { return self->poll(); });
class TimerMgrObj : public Singleton<TimerMgrObj> {
public:
    TimerMgrObj();

    template <class... FunAndArgs>
    TimerFrame::FramePointer AddUpdate(FunAndArgs&&... all)
    {
        return mTimerFrameUpdate.Add(std::forward<FunAndArgs>(all)...);
    }
    template <class... FunAndArgs>
    TimerFrame::FramePointer AddLateUpdate(FunAndArgs&&... all)
    {
        return mTimerFrameLateUpdate.Add(std::forward<FunAndArgs>(all)...);
    }

    void Update();
    void LateUpdate();

    static inline int32_t frameCount = 0;           // since the frame timer exists
    static inline int32_t Fps = 0;                  // of the last whole second
    static inline float s_realtimeSinceStartup = 0; // at the start of this frame
    static float realtimeSinceStartup() { return s_realtimeSinceStartup; }
    std::function<void(int32_t)> OnUpdateFPS;

private:
    void countFrames();

    TimerFrame mTimerFrameUpdate, mTimerFrameLateUpdate;
    float lastFrameTime = 0;
    int32_t lastFrameCount = 0;
};

} // namespace XTools
