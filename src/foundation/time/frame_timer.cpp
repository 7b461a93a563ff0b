/*
 * Runs callbacks once a frame and counts the frames of each second. TimerMgrObj drives two lists,
 * one in Update and one in LateUpdate; a TimerFrame takes its whole list out, runs it and puts
 * back the callbacks that want to go on.
 */
#include "foundation/time/frame_timer.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "foundation/log/log.h"

namespace XTools {

bool TimerFrame::Frame::OnCall()
{
    HOTFIX(OnCall);
    try {
        return fun();
    } catch (...) {
        Log::Caught(written);
        return staysIfFailing;
    }
}

TimerFrame::FramePointer TimerFrame::append(std::function<bool()> fun, const char* written,
                                            bool staysIfFailing)
{
    m_frameList.push_back(std::make_shared<Frame>(std::move(fun), written, staysIfFailing));
    return m_frameList.back();
}

void TimerFrame::Update()
{
    HOTFIX(Update);
    // The spare vector is taken out of its member, so a nested Update finds an empty one and
    // leaves the list being run alone.
    auto frames = std::exchange(m_frameList1, {}); // a callback may update, too
    frames.swap(m_frameList);
    for (auto& frame : frames) {
        // Stays false for a cancelled callback, which is thereby dropped without being run.
        bool goesOn = false;
        if (!frame->bCannel)
            Log::Guard([&] { goesOn = frame->OnCall(); });
        if (goesOn)
            m_frameList.push_back(std::move(frame));
        else
            frame->fun = nullptr; // its owner may keep the handle
    }
    // `clear` keeps the capacity, so the two vectors trade their buffers instead of allocating
    // anew each frame.
    frames.clear();
    m_frameList1 = std::move(frames);
}

TimerMgrObj::TimerMgrObj()
{
    // These fields are static and outlast the object; a new one must restart them together with
    // its own `lastFrameCount`.
    frameCount = Fps = 0;
    s_realtimeSinceStartup = 0;
    HOTFIX_CTOR();
}

void TimerMgrObj::Update()
{
    HOTFIX(Update);
    s_realtimeSinceStartup = Clock::realtimeSinceStartup();
    ++frameCount;
    countFrames();
    mTimerFrameUpdate.Update();
}

void TimerMgrObj::countFrames()
{
    HOTFIX(countFrames);
    float now = Clock::realtimeSinceStartup();
    if (now - lastFrameTime < 1)
        return;
    lastFrameTime = now;
    // At frame 360, with 300 noted at the last count, this gives 60.
    Fps = frameCount - lastFrameCount;
    lastFrameCount = frameCount;
    if (OnUpdateFPS)
        Log::Guard([this] { OnUpdateFPS(Fps); });
}

void TimerMgrObj::LateUpdate()
{
    HOTFIX(LateUpdate);
    mTimerFrameLateUpdate.Update();
}

} // namespace XTools
