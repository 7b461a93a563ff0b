#pragma once
#include "engine/scene/object.h"

namespace TQ::UI {

/// Blocks the screen while the client waits for something, and shows a spinner once that takes
/// long. Waits may overlap: the last one to end frees the screen.
class Waiting : public Referable {
public:
    void Init();
    void Show();
    void Hide();
    void TimerAction();
    /// From the first Lift to the last Lower it blocks nothing, whoever waits.
    void Lift();
    void Lower();

    float WaitTime = 0.5f; // seconds until the spinner appears
    Ref<SceneObject> root; // the blocker
    Ref<SceneObject> show; // the spinner
    int32_t count = 0;     // shows without a hide; below 0 after too many hides
    int32_t timerid = 0;   // of the spinner that is still to come
    int32_t lifts = 0;

    REFLECT(Waiting, WaitTime, root, show, count, timerid, Init, Show, Hide, TimerAction, lifts)
};

} // namespace TQ::UI
