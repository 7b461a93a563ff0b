/*
 * Runs the life of one reusable message box, from filling its controls and animating it to
 * cleaning up and returning it to the panel. `state` steers everything: show takes it from Hide
 * over ShowAnim to Show, hide over Hiding back to Hide, and each coroutine checks after its
 * animation whether somebody else has changed it meanwhile. Init must run first, since a dialog in
 * state Null refuses to be shown or set. Every way of closing ends in finishHide.
 */
#include "ui/dialogs/dialog_base.h"

#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/dialogs/on_click_hide_dialog.h"
#include "ui/input/input_module.h"
#include "ui/panels/ui_blur_excep_root.h"

namespace TQ::UI {

void DialogBase::Init()
{
    HOTFIX(Init);
    openOrCloseAnimator = get<Animator>();
    animator_ = PanelAnimator(openOrCloseAnimator.get());
    state = State::Hide;
    for (auto ctrl : object().allInChildren<Dialog::IDialogCtrl>(true)) {
        ctrl->Init(this);
        // Of two controls with the same name the later one takes the place in the map, though both
        // are initialised.
        ctrls[ctrl->oid()] = cast<Component>(ctrl);
    }
    OnInit();
}

Ptr<Dialog::IDialogCtrl> DialogBase::Get(const std::string& flag) const
{
    HOTFIX(Get, flag);
    auto at = ctrls.find(flag);
    return at == ctrls.end() ? nullptr : cast<Dialog::IDialogCtrl>(at->second.get());
}

void DialogBase::Set(const std::string& flag, const Any& data)
{
    HOTFIX(Set, flag, data);
    if (state == State::Null)
        return Log::Error("ctrls is null!");
    if (auto ctrl = Get(flag))
        ctrl->Set(data);
    else
        Log::Error("Set Dialog flag:{0} not find!", flag);
}

/// A value that does not fit its control leaves the others in place.
void DialogBase::Show(const Dialog::Data& data)
{
    HOTFIX(Show, data);
    for (auto& [name, value] : data.param)
        if (auto ctrl = Get(name))
            Log::Guard([&, &value = value] { ctrl->Set(value); });
        else
            Log::Error("dialog ctrl:{0} not find!", name);
    OnShow(data);
}

Routine DialogBase::Show(const Dialog::Data& data, bool isPlayAnim)
{
    HOTFIX(Show, data, isPlayAnim);
    return show(data, isPlayAnim);
}

// Takes the data by value, as the caller's may be gone before the animation ends.
Routine DialogBase::show(Dialog::Data data, bool isPlayAnim)
{
    isModal = data.isModle;
    sr->SetState(int32_t(data.type));
    // A dialog that is already open just gets the new content, without animation or a new shownAt.
    // During either animation a request is refused with an error.
    if (state == State::Show) {
        Show(data);
        co_return;
    }
    if (state != State::Hide) {
        Log::Error("Show state:{0} error!", state);
        co_return;
    }
    setBlurExcep(false);
    object().setActive(true);
    object().moveToBack();
    animator_.OnBeginShow(isPlayAnim);
    // Set before the controls are filled and the animation starts, because play remembers the
    // state it finds as the one to last.
    state = State::ShowAnim;
    shownAt = Clock::time();
    Show(data);
    if (isPlayAnim && openOrCloseAnimator)
        co_await play(true);
    // A hide during the animation has changed the state; setting Show regardless would bring a
    // closed dialog back to life on paper.
    if (state == State::ShowAnim)
        state = State::Show;
}

/// Ends early once the state changes.
Routine DialogBase::play(bool isForward)
{
    return animator_.PlayAnim(isForward, [this, before = state] { return state == before; });
}

void DialogBase::Hide(bool isPlayAnim)
{
    HOTFIX(Hide, isPlayAnim);
    if (isVisible())
        start(HideImp(isPlayAnim));
}

Routine DialogBase::HideImp(bool isPlayAnim)
{
    HOTFIX(HideImp, isPlayAnim);
    return hide(isPlayAnim);
}

Routine DialogBase::hide(bool isPlayAnim)
{
    if (!isVisible())
        co_return;
    // A second hide during the closing animation skips it and finishes at once. The first one then
    // wakes up, finds the state Hide and leaves, so the cleanup runs once.
    if (state != State::Hiding && isPlayAnim && openOrCloseAnimator) {
        state = State::Hiding;
        co_await play(false);
        if (state != State::Hiding) // another hide was faster
            co_return;
    }
    finishHide();
}

/// Whatever fails here, the dialog goes: it may keep the player from everything below.
void DialogBase::finishHide()
{
    HOTFIX(finishHide);
    for (auto& [name, component] : ctrls)
        if (auto ctrl = Get(name))
            Log::Guard([ctrl] { ctrl->Release(); });
    Log::Guard([this] { OnHide(); });
    // Must be set before setActive(false), which can lead to onDisabled: that would otherwise find
    // the dialog visible and hide it again.
    state = State::Hide;
    // Ends the references to this request, by which a button's click tells whether its dialog is
    // still the same showing.
    showing.renew();
    asker_.reset();
    // The event is emptied before it fires, so a handler added by one of the listeners waits for
    // the next hide.
    std::exchange(onHideEvent, {}).fire();
    object().setActive(false);
    setClickSpaceClose(false);
    if (auto panel = DialogPanel::instance.get())
        panel->Free(*this);
    InputModule::Uncover(shownAt);
}

void DialogBase::closeWith(const Ref<Referable>& asker)
{
    HOTFIX(closeWith, asker);
    asker_ = asker;
}

void DialogBase::onUpdate()
{
    HOTFIX(onUpdate);
    // Without the test for Hiding, the next frame's call would count as a second hide and cut the
    // animation short.
    if (isForgotten() && state != State::Hiding)
        Hide(true);
}

/// Somebody switched it off, or what it stands in.
void DialogBase::onDisabled()
{
    HOTFIX(onDisabled);
    // Stepped by hand: without an animation the routine has nothing to wait for and reaches
    // finishHide within this call.
    if (isVisible())
        HideImp(false).step();
}

void DialogBase::Release()
{
    HOTFIX(Release);
    isModal = false;
    OnRelease();
}

void DialogBase::setClickSpaceClose(bool on)
{
    HOTFIX(setClickSpaceClose, on);
    // Also spares a dialog that never used this from getting the component just to have it
    // switched off.
    if (isClickSpaceClosePanel == on)
        return;
    isClickSpaceClosePanel = on;
    object().getOrAdd<OnClickHideDialog>().setEnabled(on);
}

bool DialogBase::isBlurExcep() const
{
    HOTFIX(isBlurExcep);
    auto root = get<UIBlurRoot>();
    return root && root->isEnabled();
}

void DialogBase::setBlurExcep(bool on)
{
    HOTFIX(setBlurExcep, on);
    if (isBlurExcep() != on)
        UIBlurExcepRoot::Get<UIBlurRoot>(object()).setEnabled(on);
}

} // namespace TQ::UI
