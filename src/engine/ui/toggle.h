#pragma once
#include "engine/ui/control.h"

class ToggleGroup;

/// Switched on and off by clicks.
class Toggle : public Control, public PointerClickHandler, public SubmitHandler {
public:
    UiEvent<bool> onValueChanged;

    bool isOn() const { return isOn_; }
    void setIsOn(bool on) { set(on, true); }
    void setSilently(bool on) { set(on, false); }
    Ptr<ToggleGroup> group() const { return group_.get(); }
    void setGroup(ToggleGroup* group);

    void onPointerClick(PointerEvent& event) override;
    void onSubmit(EventData& event) override;
    void onEnabled() override;
    void onDisabled() override;
    void onFieldChanged(std::string_view name) override;

private:
    friend class ToggleGroup;
    void set(bool on, bool notify);
    void showMark();

    bool isOn_ = false;
    Ref<Graphic> mark_; // seen while it is on
    Ref<ToggleGroup> group_;

public:
    REFLECT_DERIVED(Toggle, Control, isOn_, mark_, group_, onValueChanged)
};

/// Of its toggles one is on.
class ToggleGroup : public Component {
public:
    bool allowSwitchOff = false; // of the last one

    std::vector<Toggle*> toggles() const; // in hierarchy order
    std::vector<Toggle*> activeToggles() const;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> members_;

public:
    REFLECT_DERIVED(ToggleGroup, Component, allowSwitchOff)
};

DESCRIBED_ONCE(Toggle);
DESCRIBED_ONCE(Ref<Toggle>);
