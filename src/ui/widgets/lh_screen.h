#pragma once
#include "foundation/time/owned_frame.h"
#include "ui/state/state_root.h"

/// The base of state roots that choose their state themselves.
class CustomState : public TQ::UI::State::StateRoot {
    REFLECT_DERIVED(CustomState, StateRoot)
};

/// Chooses by the display's notch and by the side to which the phone is held.
class LHScreen : public CustomState {
public:
    virtual void UpdateData(bool isIPhoneX, bool isLeft) = 0;

    void onEnabled() override;
    void onDisabled() override;

private:
    static bool check();

    static inline std::vector<Ref<LHScreen>> lists; // the enabled ones
    static inline XTools::OwnedFrame late_update_frame;
    static inline bool is_iPhoneX = false, is_left = false; // as they were told last

    REFLECT_DERIVED(LHScreen, CustomState, UpdateData)
};

/// States: no notch; a notch at the left side; one elsewhere.
class iPhoneXLR : public LHScreen {
public:
    void UpdateData(bool isIPhoneX, bool isLeft) override;
    REFLECT_DERIVED(iPhoneXLR, LHScreen)
};

/// States: no notch; a notch.
class iPhoneXSR : public LHScreen {
public:
    void UpdateData(bool isIPhoneX, bool isLeft) override;
    REFLECT_DERIVED(iPhoneXSR, LHScreen)
};
