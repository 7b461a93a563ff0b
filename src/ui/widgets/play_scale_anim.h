#pragma once
#include "engine/scene/object.h"

class Graphic;

/// Makes some graphics swell one after the other, over and over.
class PlayScaleAnim : public Component {
public:
    std::vector<Ref<Graphic>> graphics;
    float scale = 1.5f; // at the most
    float time = 0.2f;  // seconds to get there, and back

    void onEnabled() override;

private:
    Routine play();

    REFLECT_DERIVED(PlayScaleAnim, Component, graphics, scale, time)
};
