#pragma once
#include "engine/ui/event_kinds.h"

class InputModule;

/// Turns input into events, once a frame: it holds the selection, asks the hit testers, and lets
/// the input module beside it do the rest.
class EventSystem : public Component {
public:
    /// The enabled one; null if there is none.
    static Ptr<EventSystem> current();

    Ptr<SceneObject> selected() const { return selected_.get(); }
    void select(SceneObject* object, EventData* event = nullptr);
    Ref<SceneObject> firstSelected;
    bool sendsNavigationEvents = true;
    float dragThreshold = 10; // pixels of a screen that is 750 wide

    Ptr<InputModule> module() const { return module_.get(); }
    /// Sorted: what the player sees in front comes first.
    std::vector<Hit> hitTest(PointerEvent& pointer) const;

    int updateOrder() const override { return -1000; }
    void onEnabled() override;
    void onDisabled() override;
    void onUpdate() override;

private:
    void chooseModule();

    Ref<SceneObject> selected_;
    Ref<InputModule> module_;
    bool selecting_ = false;

public:
    REFLECT_DERIVED(EventSystem, Component, firstSelected, sendsNavigationEvents, dragThreshold)
};

/// Reads input and sends events. It stands beside the event system and can be replaced at any time.
class InputModule : public Component {
public:
    virtual void updateModule() {} // each frame, also while another one is active
    virtual bool isSupported() const { return true; }
    virtual bool shouldActivate() const { return isActiveAndEnabled(); }
    virtual void activate() {}
    virtual void deactivate() {}
    virtual void process() = 0;

protected:
    EventSystem& system() const { return *get<EventSystem>(); }

    REFLECT_DERIVED(InputModule, Component)
};

DESCRIBED_ONCE(EventSystem);
