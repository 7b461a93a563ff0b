/*
 * Plays rows of pictures: SRAnim once, moved on by its owner through UpdateAnim until that returns
 * true, and AnimSpriteRenderer round and round by itself while the battle isn't paused.
 */
#include "battle/models/sprite_anim.h"

#include "battle/fight_time.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void SRAnim::Reset()
{
    HOTFIX(Reset);
    isEnd = false;
    delta = 0;
    frameIndex = 0;
}

int32_t SRAnim::UpdateFrame(float seconds)
{
    HOTFIX(UpdateFrame, seconds);
    delta += seconds;
    int32_t frame = frameIndex, last = int32_t(anim.size()) - 1;
    for (; frame < last && delta > rate; ++frame)
        delta -= rate;
    return std::min(frame, last);
}

bool SRAnim::UpdateAnim(float seconds)
{
    HOTFIX(UpdateAnim, seconds);
    if (isEnd || anim.empty())
        return true;
    int32_t frame = UpdateFrame(seconds);
    if (std::exchange(frameIndex, frame) != frame)
        sr->setSprite(anim[frame].get());
    return isEnd = frame == int32_t(anim.size()) - 1;
}

void AnimSpriteRenderer::onEnabled()
{
    HOTFIX(onEnabled);
    frameIndex = -1;
    mDelta = 0;
    if (sr && !sprites.empty())
        sr->setSprite(sprites[0].get());
}

void AnimSpriteRenderer::onUpdate()
{
    HOTFIX(onUpdate);
    if (!FightTime::isPause)
        CheckUpdate(FightTime::deltaTime);
}

void AnimSpriteRenderer::CheckUpdate(float seconds)
{
    HOTFIX(CheckUpdate, seconds);
    if (!sr || sprites.empty())
        return;
    // A long stall counts as one second at most. With a rate of 0 or less, a call moves on by one
    // picture at most.
    mDelta += std::min(seconds, 1.0f);
    while (mDelta > rate) {
        if (++frameIndex >= int32_t(sprites.size())) {
            frameIndex = 0;
            count -= count > 0;
        }
        mDelta = rate > 0 ? mDelta - rate : 0;
        if (rate <= 0)
            break;
    }
    frameIndex = std::max(frameIndex, 0);
    sr->setSprite(sprites[frameIndex].get());
}

} // namespace TQ
