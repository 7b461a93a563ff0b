#pragma once
#include "engine/animation/animator.h"

namespace TQ::UI {

/// Plays the clips "open" and "close" by hand, in real time, so that they run the same while a
/// battle is slowed down, and end at once when their panel changes its state.
class PanelAnimator {
public:
    /// A clip ends as soon as this answers false.
    using Guard = std::function<bool()>;

    PanelAnimator() = default;
    explicit PanelAnimator(Ptr<Animator> animator);
    explicit operator bool() const { return bool(animator_); }

    /// Shows the first moment of "open", or without an animation the last.
    void OnBeginShow(bool isPlayAnim);
    Routine PlayAnim(bool forward, Guard guard);
    /// The first clip of another controller.
    Routine PlayAnim(Ptr<AnimatorController> controller, Guard guard);

private:
    Ref<Animator> animator_;
};

} // namespace TQ::UI
