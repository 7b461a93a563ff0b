/*
 * Steps through a cartoon's sprites by elapsed time and shows the current one on its images. Play
 * and SetCurrent reset the position and cycle count through restart; onUpdate then lets advance
 * pick the frame, draws it and calls end once the cycles are used up. A negative count is never
 * lowered, so it loops.
 */
#include "ui/widgets/anim_sprites.h"

#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "ui/widgets/frames_due.h"

namespace TQ::UI {

void AnimSprites::SetCurrent(Ptr<Cartoon> cartoon)
{
    HOTFIX(SetCurrent, cartoon);
    this->cartoon = cartoon;
    setEnabled(true);
    restart(startCount);
}

void AnimSprites::Play(int32_t count, std::function<void()> onEnd)
{
    HOTFIX(Play, count, onEnd);
    setEnabled(true); // which restarts it with its own count
    restart(count);
    OnEnd = std::move(onEnd);
    showImages(false);
}

void AnimSprites::restart(int32_t cycles)
{
    frameIndex = -1;
    mDelta = 0;
    count = cycles;
}

void AnimSprites::onEnabled()
{
    HOTFIX(onEnabled);
    restart(startCount);
}

void AnimSprites::showImages(bool shown)
{
    for (auto& image : images)
        if (image)
            image->setEnabled(shown);
}

void AnimSprites::onUpdate()
{
    HOTFIX(onUpdate);
    if (images.empty())
        return;
    bool any = cartoon && cartoon->Count() > 0;
    showImages(any);
    if (!any)
        return;
    bool goesOn = advance();
    for (auto& image : images) {
        if (!image)
            continue;
        image->setSprite((*cartoon)[frameIndex]);
        image->setNativeSize();
    }
    if (!goesOn)
        end();
}

/// To the picture that is due. After the last cycle that is the last one.
bool AnimSprites::advance()
{
    int32_t steps = framesDue(mDelta, Clock::deltaTime(), cartoon->fps());
    for (; steps > 0 && count != 0; --steps) {
        if (++frameIndex < cartoon->Count())
            continue;
        frameIndex = 0;
        if (count > 0)
            --count;
    }
    frameIndex = std::clamp(frameIndex, 0, cartoon->Count() - 1);
    // Index 0 with no cycles left means that the last cycle has just wrapped: 3 sprites with count
    // 1 run 0, 1, 2, then end on 2.
    if (frameIndex != 0 || count != 0)
        return true;
    frameIndex = cartoon->Count() - 1;
    return false;
}

void AnimSprites::end()
{
    setEnabled(false);
    // Called through a copy and after disabling, since the callback may call Play, which replaces
    // OnEnd and enables this again.
    if (auto call = OnEnd)
        call();
}

} // namespace TQ::UI
