/*
 * Enabling sets all graphics back to their normal size and starts an endless routine that hands
 * the swelling from one graphic to the next.
 */
#include "ui/widgets/play_scale_anim.h"

#include "engine/reflection/hotfix.h"
#include "engine/ui/graphic.h"

static void setScale(const Ref<Graphic>& graphic, float scale)
{
    if (graphic)
        graphic->object().setLocalScale({scale, scale, scale});
}

void PlayScaleAnim::onEnabled()
{
    HOTFIX(onEnabled);
    // An earlier run may have left graphics half swollen, so it is ended before they are reset.
    stopAll();
    for (auto& graphic : graphics)
        setScale(graphic, 1);
    start(play());
}

/// One swells while the one before it shrinks again; a single one takes turns with nobody.
Routine PlayScaleAnim::play()
{
    Ref<Graphic> last;
    // At least two turns: with one graphic, turn 1 has no `next`, and the graphic shrinks in it.
    for (size_t i = 0;; i = (i + 1) % std::max<size_t>(graphics.size(), 2)) {
        Ref<Graphic> next = i < graphics.size() ? graphics[i] : nullptr;
        for (float part = 0; part < 1;) {
            co_await nextFrame;
            part = std::min(1.0f, part + Clock::unscaledDeltaTime() / time);
            // With a scale of 1.5 both stand at 1.25 when `part` is 0.5.
            setScale(last, scale + (1 - scale) * part);
            setScale(next, 1 + (scale - 1) * part);
        }
        last = next;
    }
}
