/*
 * Steps an animator through one clip by hand, adding unscaled time each frame and asking a guard
 * before each step. OnBeginShow sets a pose at once; PlayAnim answers a routine that runs the
 * clip, or an empty one if there is nothing to play.
 */
#include "ui/panels/panel_animator.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"

namespace TQ::UI {

static constexpr std::string_view openClip = "open", closeClip = "close";

PanelAnimator::PanelAnimator(Ptr<Animator> animator) : animator_(animator)
{
    // Switched off, so that the engine does not advance it in addition to the steps made here.
    if (animator)
        animator->setEnabled(false);
    HOTFIX_CTOR(animator);
}

/// Answers how long it takes.
static float begin(Animator& animator, std::string_view clip)
{
    animator.rebind();
    animator.play(clip);
    // A step of zero length brings the animator into the new clip, so that the length read next
    // belongs to it.
    animator.advance(0);
    return animator.state().length;
}

void PanelAnimator::OnBeginShow(bool isPlayAnim)
{
    HOTFIX(OnBeginShow, isPlayAnim);
    if (!animator_ || !animator_->controller())
        return;
    float length = begin(*animator_, openClip);
    if (!isPlayAnim)
        animator_->advance(length);
}

enum class After { Stays, BeginsAnew };

static Routine playClip(Ref<Animator> animator, std::string clip, PanelAnimator::Guard guard,
                        After after)
{
    animator->setEnabled(false);
    float length = begin(*animator, clip), time = 0;
    while (true) {
        co_await nextFrame;
        // The panel may have gone or changed its state during the wait. The clip then stops where
        // it is, without jumping to its end.
        if (!animator || !guard())
            co_return;
        float step = Clock::unscaledDeltaTime();
        if (length <= time + step)
            break;
        animator->advance(step);
        time += step;
    }
    // Adds only what is left: at 0.9 of a clip of 1 second, a frame of 0.2 adds 0.1 and does not
    // run past the end.
    animator->advance(length - time);
    if (after == After::BeginsAnew)
        begin(*animator, clip);
}

Routine PanelAnimator::PlayAnim(bool forward, Guard guard)
{
    HOTFIX(PlayAnim, forward, guard);
    if (!animator_ || !animator_->controller())
        return {};
    return playClip(animator_, std::string(forward ? openClip : closeClip), std::move(guard),
                    forward ? After::Stays : After::BeginsAnew);
}

Routine PanelAnimator::PlayAnim(Ptr<AnimatorController> controller, Guard guard)
{
    HOTFIX(PlayAnim, controller, guard);
    if (!animator_)
        return {};
    animator_->setController(controller);
    auto clips = controller ? controller->clips() : std::vector<AnimationClip*>();
    // The new controller stays set even if it has no clip to play.
    if (clips.empty())
        return {};
    return playClip(animator_, clips[0]->name(), std::move(guard), After::Stays);
}

} // namespace TQ::UI
