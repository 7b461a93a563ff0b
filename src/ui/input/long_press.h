#pragma once
#include "engine/ui/event_kinds.h"
#include "engine/ui/ui_event.h"

namespace TQ::UI {

/// Tells a click from a long press, which repeats until the finger leaves.
class LongPressEvent : public Component,
                       public PointerDownHandler,
                       public PointerUpHandler,
                       public PointerExitHandler,
                       public PointerClickHandler {
public:
    static constexpr float timeToTrigger = 0.5f, intervalTime = 0.1f; // seconds

    UiEvent<> onClick, onLongPressDown, onLongPress, onLongPressUp;

    void OnLongPressDown();
    void OnLongPressUp();
    void OnAutomaticOn();
    void OnAutomaticOff();

    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onPointerExit(PointerEvent& event) override;
    void onPointerClick(PointerEvent& event) override;
    void onUpdate() override;
    void onDisabled() override;

private:
    Routine waitForLongPress();

    RoutineId waiting = 0;
    bool auto_ = false; // repeats
    float timer = 0;
    bool isHeld = false;            // from the start of a long press to its end
    bool isLongPressActive = false; // the click that comes of it is none

public:
    REFLECT_DERIVED(LongPressEvent, Component, onClick, onLongPressDown, onLongPress, onLongPressUp,
                    OnLongPressDown, OnLongPressUp, OnAutomaticOn, OnAutomaticOff, timeToTrigger,
                    intervalTime)
};

/// Repeats an action while it is held, in real time.
class DowningUpdate : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    float startTime = 0.5f, delayTime = 0.1f; // before the first call and between the others
    std::function<void()> OnAction;

    void onPointerDown(PointerEvent& event) override;
    void onPointerUp(PointerEvent& event) override;
    void onUpdate() override;
    void onDisabled() override;

private:
    float downTime = 0; // of the next call
    bool isDown = false;

public:
    REFLECT_DERIVED(DowningUpdate, Component, startTime, delayTime, OnAction)
};

} // namespace TQ::UI
