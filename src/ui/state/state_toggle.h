#pragma once
#include "ui/state/state_root.h"

namespace TQ::UI {
namespace State {

/// One of several is selected: its state is 1, that of the others 0. The choice stands in their
/// states alone.
class StateToggleInfo {
public:
    StateToggleInfo();
    StateToggleInfo(const StateToggleInfo&) = delete;
    ~StateToggleInfo() { release(); }

    /// Lets clicks on the members select them; once more after the list has changed.
    void Init();

    int32_t Select() const; // -1: none
    /// An index that nobody has: none is selected.
    void Select(int32_t index);
    Ptr<StateRoot> SelectObj() const;
    void SelectObj(Ptr<StateRoot> member);

    std::vector<Ref<StateRoot>> list;
    std::function<void(StateRoot& member, int32_t index)> OnSelectChange;
    /// Whether a click may select it.
    std::function<bool(StateRoot& member, int32_t index)> OnPreChange;

private:
    int32_t indexOf(Ptr<const StateRoot> member) const;
    void click(StateRoot& member);
    void release();

    std::vector<Shared<UiListener>> clicks_;

    REFLECT(StateToggleInfo, list, OnSelectChange, OnPreChange)
};

/// The same as a component, for templates.
class StateToggle : public Component, public StateToggleInfo {
public:
    bool includeChilder = false; // the members are all that stand here and below
    int32_t startSelect = 0;
    bool startSetUp = true; // selects startSelect before the first frame

    void onStart() override;
    REFLECT_DERIVED(StateToggle, Component, includeChilder, startSelect, startSetUp, list,
                    OnSelectChange, OnPreChange)
};

} // namespace State

using State::StateToggle;
using State::StateToggleInfo;

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::State::StateToggle);
DESCRIBED_ONCE(Ref<TQ::UI::State::StateToggle>);
