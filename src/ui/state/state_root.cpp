/*
 * Switches a root between states: it stores the index, shows and hides the objects in `shown`, and
 * lets each element's agent write the data of that index to its target. All changes by index end
 * in SetCurrentState(int32_t, bool), which runs the leaving, the common and the entering elements
 * in this order. After loading, paths in the data become objects; onStart can then apply the first
 * state, and a bound button can step onwards.
 */
#include "ui/state/state_root.h"

#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "foundation/values/counts.h"
#include "resources/assets/sprites_load.h"
#include "ui/state/element_agent.h"

namespace TQ::UI::State {

static void set(const StateRoot& root, std::vector<Element>& elements, int32_t index)
{
    // Elements whose kind has no agent are passed over.
    for (auto& element : elements)
        if (auto agent = element.Agent())
            agent->Set(root, element, index);
}

void StateConfig::Set(const StateRoot& root, int32_t entry)
{
    HOTFIX(Set, root, entry);
    set(root, elements, entry);
}

int32_t StateRoot::CurrentState() const
{
    HOTFIX(CurrentState);
    return StateIndex;
}

void StateRoot::CurrentState(int32_t index)
{
    HOTFIX(CurrentState, index);
    if (index != StateIndex)
        SetState(index);
}

std::string StateRoot::CurrentStateName() const
{
    HOTFIX(CurrentStateName);
    return size_t(StateIndex) < States.size() ? States[size_t(StateIndex)].Name : "";
}

bool StateRoot::SetState(int32_t index)
{
    HOTFIX(SetState, index);
    return SetCurrentState(index, true);
}

bool StateRoot::SetCurrentState(int32_t index, bool isnotify)
{
    HOTFIX(SetCurrentState, index, isnotify);
    enum { Enter, Leave };
    // States that only show objects need no StateConfig: with two lists in `shown` and no States,
    // two unnamed ones are added and index 1 becomes valid.
    States.resize(std::max(States.size(), shown.size()));
    // As size_t a negative index is too large as well.
    if (size_t(index) >= States.size())
        return false;
    // Leaving needs the old index, so it comes before the new one is stored. Setting the current
    // state again leaves nothing.
    if (index != StateIndex && size_t(StateIndex) < States.size())
        States[size_t(StateIndex)].Set(*this, Leave);
    StateIndex = index;
    showObjects();
    set(*this, elements, index);
    States[size_t(StateIndex)].Set(*this, Enter); // an element may have led to another one
    if (isnotify)
        onStateChange.fire();
    return true;
}

bool StateRoot::SetCurrentState(std::string_view stateName, bool isnotify)
{
    HOTFIX(SetCurrentState, stateName, isnotify);
    // The first of several states with the same name wins.
    auto state = std::ranges::find(States, stateName, &StateConfig::Name);
    if (state == States.end())
        return false;
    StateIndex = int32_t(state - States.begin());
    showObjects();
    set(*this, elements, StateIndex);
    if (isnotify)
        onStateChange.fire();
    return true;
}

void StateRoot::showObjects()
{
    HOTFIX(showObjects);
    auto state = size_t(StateIndex);
    // Objects in no list are not touched. With {a, b} and {b, c}, state 1 hides a and shows b and
    // c; b is met twice, with the same answer.
    for (auto& objects : shown)
        for (auto& object : objects)
            if (object)
                object->setActive(state < shown.size() && std::ranges::count(shown[state], object));
}

bool StateRoot::NextState()
{
    HOTFIX(NextState);
    return SetState(plus(StateIndex, 1));
}

bool StateRoot::FrontState()
{
    HOTFIX(FrontState);
    return SetState(minus(StateIndex, 1));
}

void StateRoot::SetNextStateWithLoop(bool isNotify)
{
    HOTFIX(SetNextStateWithLoop, isNotify);
    // Past the last state the first call fails without a notice, so only one is sent.
    if (!SetCurrentState(plus(StateIndex, 1), isNotify))
        SetCurrentState(0, isNotify);
}

void StateRoot::SetFrontStateWithLoop(bool isNotify)
{
    HOTFIX(SetFrontStateWithLoop, isNotify);
    // The failed call has lengthened States to match `shown` by then, so size() - 1 is the last
    // state of both.
    if (!SetCurrentState(minus(StateIndex, 1), isNotify))
        SetCurrentState(int32_t(States.size()) - 1, isNotify);
}

void StateRoot::uCurrentButton(Ptr<Button> button)
{
    HOTFIX(uCurrentButton, button);
    if (uButton == button)
        return;
    uButton = button;
    bindButton();
}

void StateRoot::bindButton()
{
    HOTFIX(bindButton);
    // Without this the former button would go on working this root.
    if (click_)
        click_->end();
    click_ = uButton ? uButton->onClick.add([self = Ref(this)] { self->click(); }) : nullptr;
}

void StateRoot::click()
{
    HOTFIX(click);
    Ref self(this); // a listener may destroy it
    // NextState fails at the last state and the click starts over at 0, so a root with two states
    // toggles.
    if (isClickSwitchState && !NextState())
        SetState(0);
    self->onClick.fire();
}

void StateRoot::onAfterLoad()
{
    HOTFIX(onAfterLoad);
    for (auto& element : elements)
        element.findObjects(object());
    for (auto& state : States)
        for (auto& element : state.elements)
            element.findObjects(object());
}

void StateRoot::onCreated()
{
    HOTFIX(onCreated);
    bindButton();
}

void StateRoot::onStart()
{
    HOTFIX(onStart);
    // CurrentState(StateIndex) would do nothing here, as the index is already the current one.
    if (isSetStart)
        SetState(StateIndex);
}

void localize(StateRoot& root)
{
    // Changes the data only; what is on screen follows when a state is next set.
    for (auto& element : root.elements)
        for (auto& value : element.stateData) {
            value.strValue = Lang::To(value.strValue);
            if (auto sprite = value.obj.as<Sprite>())
                value.obj = Ref(SpritesLoad::LangTo(sprite));
        }
}

} // namespace TQ::UI::State

DESCRIBE(TQ::UI::State::StateRoot);
DESCRIBE(Ref<TQ::UI::State::StateRoot>);
