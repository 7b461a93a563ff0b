#pragma once
#include "engine/ui/image.h"
#include "ui/widgets/cartoon.h"

namespace TQ::UI {

/// Plays a Cartoon on its images, for ever or a number of times; then it stops on the last picture.
class AnimSprites : public Component {
public:
    std::vector<Ref<Image>> images; // all show the same
    int32_t startCount = -1;        // cycles when it is enabled; negative: for ever

    Ptr<Cartoon> GetCurrent() const { return cartoon.get(); }
    void SetCurrent(Ptr<Cartoon> cartoon);
    void Play(int32_t count, std::function<void()> onEnd);

    void onEnabled() override;
    void onUpdate() override;

private:
    void restart(int32_t cycles);
    void showImages(bool shown);
    bool advance(); // false: it has ended
    void end();

    Ref<Cartoon> cartoon;
    int32_t frameIndex = -1;
    float mDelta = 0; // seconds since that picture came
    int32_t count = -1;
    std::function<void()> OnEnd;

    REFLECT_DERIVED(AnimSprites, Component, images, cartoon, startCount, GetCurrent, SetCurrent,
                    Play)
};

} // namespace TQ::UI
