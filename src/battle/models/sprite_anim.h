#pragma once
#include "engine/draw/sprite_renderer.h"

namespace TQ {

/// A row of pictures that its owner plays once, as a part of the owner's template.
struct SRAnim {
    void Reset();
    /// Which picture is due after that time.
    int32_t UpdateFrame(float seconds);
    /// Shows it. True once it is the last one.
    bool UpdateAnim(float seconds);

    Ref<SpriteRenderer> sr;
    std::vector<Ref<Sprite>> anim;
    float rate = 0.1f; // seconds for each picture
    float delta = 0;   // since the last change
    int32_t frameIndex = 0;
    bool isEnd = false;
    REFLECT(SRAnim, sr, anim, rate, delta, frameIndex, isEnd)
};

/// A row of pictures that repeats itself on battle time.
class AnimSpriteRenderer : public Component {
public:
    void CheckUpdate(float seconds);
    void onEnabled() override;
    void onUpdate() override;

    Ref<SpriteRenderer> sr;
    std::vector<Ref<Sprite>> sprites;
    float rate = 0.5f;  // seconds for each picture
    int32_t count = -1; // rounds left; it goes on without any

private:
    int32_t frameIndex = -1;
    float mDelta = 0;

    REFLECT_DERIVED(AnimSpriteRenderer, Component, sr, sprites, rate, count)
};

} // namespace TQ
