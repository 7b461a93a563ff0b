#pragma once
#include "engine/ui/control.h"
#include "ui/state/element.h"

namespace TQ::UI {
namespace State {

/// One of a root's states, with what is set only on entering and on leaving it.
struct StateConfig {
    std::string Name;
    std::vector<Element> elements; // their data: [0] on entering, [1] on leaving

    void Set(const StateRoot& root, int32_t entry);
    REFLECT(StateConfig, Name, elements)
};

/// Shows one of several states that its template describes: everything that differs between them
/// stands there, and screens only choose.
///
///     tab->CurrentState(1);             // nothing happens if it is there already
///     tab->SetState(1);                 // sets everything again and notifies
///     tab->SetCurrentState(1, false);   // without a notice
///
/// As a tab, a button or a row: state 1 is selected, 0 is not.
class StateRoot : public Component {
public:
    int32_t CurrentState() const;
    void CurrentState(int32_t index);
    /// Empty without such a state.
    std::string CurrentStateName() const;

    // False, and nothing changes, without such a state:
    bool SetState(int32_t index);
    bool SetCurrentState(int32_t index, bool isnotify);
    /// Leaves aside what is set on entering and leaving only.
    bool SetCurrentState(std::string_view stateName, bool isnotify);
    bool NextState();
    bool FrontState();
    void SetNextStateWithLoop(bool isNotify);
    void SetFrontStateWithLoop(bool isNotify);

    Ptr<Button> uCurrentButton() const { return uButton.get(); }
    void uCurrentButton(Ptr<Button> button);

    std::vector<StateConfig> States;
    std::vector<Element> elements; // their data: one for each state
    /// For each state the objects that are seen in it; those of the other states are hidden.
    std::vector<std::vector<Ref<SceneObject>>> shown;
    bool isSmooth = true;            // false: every value is set at once
    bool isSetStart = true;          // shows the current state before the first frame
    bool isClickSwitchState = false; // a click on the button leads to the next state
    UiEvent<> onStateChange;
    UiEvent<> onClick; // after what the click itself does

    void onAfterLoad() override;
    void onCreated() override;
    void onStart() override;

private:
    void showObjects();
    void bindButton();
    void click();

    int32_t StateIndex = 0;
    Ref<Button> uButton;
    Shared<UiListener> click_;

public:
    REFLECT_DERIVED(StateRoot, Component, States, elements, shown, StateIndex, isSmooth, uButton,
                    isSetStart, isClickSwitchState, onStateChange, onClick, SetState, NextState,
                    FrontState, SetNextStateWithLoop, SetFrontStateWithLoop)
};

/// Shows the texts and pictures of all states in the player's language.
void localize(StateRoot& root);

} // namespace State

using State::StateRoot;

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::State::StateRoot);
DESCRIBED_ONCE(Ref<TQ::UI::State::StateRoot>);
