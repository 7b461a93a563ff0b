#pragma once
#include "foundation/time/frame_timer.h"

namespace XTools {

/// A frame callback that ends with its owner, or when another one takes its place:
///
///     frame_ = TimerMgrObj::Instance()->AddUpdate([this] { return step(); });
class OwnedFrame {
public:
    OwnedFrame() = default;
    OwnedFrame(const OwnedFrame&) = delete;
    ~OwnedFrame() { end(); }
    OwnedFrame& operator=(TimerFrame::FramePointer frame)
    {
        end();
        frame_ = std::move(frame);
        return *this;
    }
    void end()
    {
        if (frame_)
            frame_->bCannel = true;
        frame_ = nullptr;
    }
    explicit operator bool() const { return frame_ != nullptr; }

private:
    TimerFrame::FramePointer frame_;
};

} // namespace XTools
