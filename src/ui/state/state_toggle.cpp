/*
 * Keeps one member of a list at state 1 and the others at 0. Clicks have to pass OnPreChange
 * before they reach Select(index), while code that calls Select or SelectObj doesn't; either way
 * OnSelectChange tells of a new choice. The component can gather its members and make the first
 * choice before it listens for clicks.
 */
#include "ui/state/state_toggle.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI::State {

StateToggleInfo::StateToggleInfo()
{
    HOTFIX_CTOR();
}

void StateToggleInfo::Init()
{
    HOTFIX(Init);
    // Without this a second Init would leave two listeners on a member.
    release();
    // The lambda holds a bare `this`, which is why the destructor calls release too.
    for (auto& member : list)
        if (member)
            clicks_.push_back(member->onClick.add([this, member] { click(*member); }));
}

void StateToggleInfo::release()
{
    for (auto& click : clicks_)
        click->end();
    clicks_.clear();
}

void StateToggleInfo::click(StateRoot& member)
{
    HOTFIX(click, member);
    int32_t index = indexOf(&member);
    // A click on the selected member ends here, before OnPreChange is asked.
    if (member.CurrentState() == 1 || (OnPreChange && !OnPreChange(member, index)))
        return;
    Select(index);
}

int32_t StateToggleInfo::indexOf(Ptr<const StateRoot> member) const
{
    auto at = std::ranges::find(list, member, &Ref<StateRoot>::get);
    return !member || at == list.end() ? -1 : int32_t(at - list.begin());
}

int32_t StateToggleInfo::Select() const
{
    HOTFIX(Select);
    auto isSelected = [](auto& member) { return member && member->CurrentState() == 1; };
    auto at = std::ranges::find_if(list, isSelected);
    return at == list.end() ? -1 : int32_t(at - list.begin());
}

void StateToggleInfo::Select(int32_t index)
{
    HOTFIX(Select, index);
    auto members = list; // listeners may change it
    // The others go to 0 before the chosen one goes to 1. With -1 no member is spared.
    for (size_t i = 0; i < members.size(); ++i)
        if (int32_t(i) != index && members[i])
            members[i]->CurrentState(0);
    if (size_t(index) >= members.size() || !members[size_t(index)])
        return;
    StateRoot& chosen = *members[size_t(index)];
    // A choice that stands already brings no OnSelectChange.
    if (chosen.CurrentState() == 1)
        return;
    chosen.CurrentState(1);
    if (OnSelectChange)
        OnSelectChange(chosen, index);
}

Ptr<StateRoot> StateToggleInfo::SelectObj() const
{
    HOTFIX(SelectObj);
    int32_t index = Select();
    return index < 0 ? nullptr : list[size_t(index)].get();
}

void StateToggleInfo::SelectObj(Ptr<StateRoot> member)
{
    HOTFIX(SelectObj, member);
    Select(indexOf(member));
}

void StateToggle::onStart()
{
    HOTFIX(onStart);
    if (includeChilder) {
        // Replaces whatever the list held before.
        auto members = object().allInChildren<StateRoot>(true);
        list.assign(members.begin(), members.end());
    }
    // Calls OnSelectChange if that is set by now and the member isn't at 1 yet.
    if (startSetUp)
        Select(startSelect);
    Init();
}

} // namespace TQ::UI::State

DESCRIBE(TQ::UI::State::StateToggle);
DESCRIBE(Ref<TQ::UI::State::StateToggle>);
