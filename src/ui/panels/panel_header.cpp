/*
 * Moves one shared header bar into the panel that asks for it and back to its first parent.
 * `state` tells how far opening or closing has come, and showing_ tells one showing from the next,
 * so that a routine waiting for an animation notices that another call has taken over. However a
 * showing ends, finishHide takes the bar out, switches it off and releases its prompts and parts.
 */
#include "ui/panels/panel_header.h"

#include "config/lang.h"
#include "engine/console.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

// The parts

void HeaderPart::Init(Ptr<UIPanelHeader> header)
{
    HOTFIX(Init, header);
    // Set before OnInit, so that a part can reach its header there.
    parent = header;
    OnInit();
}

void HeaderPart::Show()
{
    HOTFIX(Show);
    if (isVisable())
        OnShow();
}

void HeaderPart::Hide()
{
    HOTFIX(Hide);
    // Asks for the part's own switch, not the header's. That is why parts still hear this from
    // finishHide, which has switched the header off before.
    if (!isVisable())
        return;
    OnHide();
    Event.Release();
}

// The header

void UIPanelHeader::Init()
{
    HOTFIX(Init);
    // Remembered before a panel can take the header. Should this parent be gone later, startParent
    // falls back to PanelRoot.
    _startParent = object().parent();
    object().setActive(false);
    if (!openOrCloseAnimator)
        openOrCloseAnimator = get<Animator>();
    m_PanelAnimator = PanelAnimator(openOrCloseAnimator.get());
    for (auto part : object().allInChildren<HeaderPart>(true)) {
        headerPart.push_back(part);
        part->Init(this);
    }
}

Ptr<SceneObject> UIPanelHeader::startParent() const
{
    HOTFIX(startParent);
    return _startParent ? _startParent.get() : UISystem::instance->PanelRoot.get();
}

/// A script may have written anything.
static bool isKnown(UIPanelHeader::State state)
{
    // Relies on Showing being the first and Hide the last value of the enum.
    return state >= UIPanelHeader::State::Showing && state <= UIPanelHeader::State::Hide;
}

Routine UIPanelHeader::Show(Ref<UIPanelBase> panel, bool isPlayAnim)
{
    HOTFIX(Show, panel, isPlayAnim);
    if (!isKnown(state)) {
        console::error("Show State:{0} panel:{1} isPlayAnim:{2}", state, panel->panelType,
                       isPlayAnim);
        return {};
    }
    return show(panel, isPlayAnim);
}

/// The last panel that asks gets it, from the one that holds it as well.
Routine UIPanelHeader::show(Ref<UIPanelBase> panel, bool isPlayAnim)
{
    // If A holds the header and B asks, A's showing is ended completely first. If A asks again
    // while it is open, the header stays and only the animation starts anew. A closing that is
    // under way is finished at once, even for the same panel.
    if (state == State::Hiding || (state != State::Hide && panelType != panel->panelType))
        finishHide();
    if (panelName)
        panelName->setText(Lang::To(panel->panelName));
    // Sets the pose before moveInto switches the header on, so that it does not appear in an old
    // one.
    m_PanelAnimator.OnBeginShow(isPlayAnim);
    if (state == State::Hide)
        moveInto(*panel);
    // Ends the earlier showing: routines that still hold a reference to it stop without touching
    // the state.
    showing_.renew();
    Ref run(&showing_);
    state = State::Show;
    if (!isPlayAnim || !m_PanelAnimator)
        co_return;
    state = State::Showing;
    co_await play(true);
    // Only the showing that is still the current one, and was not told to hide meanwhile, may call
    // itself open.
    if (run && state == State::Showing)
        state = State::Show;
}

void UIPanelHeader::moveInto(UIPanelBase& panel)
{
    HOTFIX(moveInto, panel);
    panelType = panel.panelType;
    Helper::SetParent(object(), &panel.panelHeadRoot());
    stateRoot->SetState(panel.panelHeadState);
    object().setActive(true);
    OnShow();
}

Routine UIPanelHeader::play(bool isForward)
{
    // The guard remembers the state at this moment, so callers must set it before they call; the
    // clip ends as soon as it changes.
    return m_PanelAnimator.PlayAnim(
        isForward, [this, run = Ref(&showing_), before = state] { return run && state == before; });
}

void UIPanelHeader::OnShow()
{
    HOTFIX(OnShow);
    ResetRedPrompt();
    ResetModuleOpen();
    // Guarded one by one, so that a part that fails does not keep the others from showing.
    for (auto& part : headerPart)
        Log::Guard([&] { part->Show(); });
}

Routine UIPanelHeader::Hide(bool isPlayAnim)
{
    HOTFIX(Hide, isPlayAnim);
    if (!isKnown(state)) {
        console::error("Hide:{0} isPlayAnim:{1}", state, isPlayAnim);
        return {};
    }
    return hide(isPlayAnim);
}

Routine UIPanelHeader::hide(bool isPlayAnim)
{
    if (state == State::Hide)
        co_return;
    // Only a fully open header closes with an animation. One that is still opening, or already
    // closing, is put away at once.
    if (state == State::Show && isPlayAnim && m_PanelAnimator) {
        state = State::Hiding;
        Ref run(&showing_);
        co_await play(false);
        // Another call has taken the header during the clip; finishing now would pull it out of
        // its new panel.
        if (!run || state != State::Hiding)
            co_return;
    }
    finishHide();
}

void UIPanelHeader::finishHide()
{
    HOTFIX(finishHide);
    Restore();
    object().setActive(false);
    OnHideEnd();
    state = State::Hide;
}

void UIPanelHeader::Restore()
{
    HOTFIX(Restore);
    Helper::SetParent(object(), startParent());
}

void UIPanelHeader::OnHideEnd()
{
    HOTFIX(OnHideEnd);
    panelType.clear();
    RemoveRedPrompt();
    RemoveMoudleOpen();
    for (auto& part : headerPart)
        Log::Guard([&] { part->Hide(); });
}

void UIPanelHeader::OnClosePanel()
{
    HOTFIX(OnClosePanel);
    // Only the type of the panel is kept, so it is looked up at the click and may be gone by then.
    auto panel = UISystem::Get(panelType);
    if (panel && panel->IsCanCloseByBtn())
        panel->Hide(true);
}

void UIPanelHeader::onDestroyed()
{
    HOTFIX(onDestroyed);
    Log::Warning("UIPanelHeader OnDestroy!!!");
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::HeaderPart);
