#pragma once
#include "engine/ui/control.h"
#include "engine/ui/text.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// Counts down on a button: until the player may use it, or until it presses itself.
class ButtonDelay : public Component {
public:
    Ref<Button> button;
    Ref<Text> buttonText;
    Ref<State::StateRoot> sr; // 0 as always, 1 disabled

    void SetDelayToDisabled(float delay); // seconds
    void SetDelayToInvoke(float delay);
    void OnClick();

    void onDisabled() override;

private:
    void begin(int32_t state, float delay, bool clicks);
    Routine count(float left, bool clicks);
    void showNormal();

    std::string originalText; // before the countdown
    bool isCounting = false;

public:
    REFLECT_DERIVED(ButtonDelay, Component, button, buttonText, sr, SetDelayToDisabled,
                    SetDelayToInvoke, OnClick)
};

} // namespace TQ::UI
