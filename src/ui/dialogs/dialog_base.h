#pragma once
#include "engine/animation/animator.h"
#include "engine/ui/ui_event.h"
#include "ui/dialogs/dialog_ctrl.h"
#include "ui/panels/panel_animator.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

/// One message box: a copy of the dialog panel's template that shows request after request.
class DialogBase : public Component {
public:
    enum class State : int32_t { Null, ShowAnim, Show, Hiding, Hide };

    /// Once for each copy.
    void Init();
    /// Opens the dialog. The routine's first part shows it and fills its controls.
    virtual Routine Show(const Dialog::Data& data, bool isPlayAnim);
    virtual void Hide(bool isPlayAnim);
    virtual Routine HideImp(bool isPlayAnim);
    /// Called when it goes back to the pool.
    virtual void Release();

    /// Null if there is none of that name.
    Ptr<Dialog::IDialogCtrl> Get(const std::string& flag) const;
    /// Changes one control of the shown dialog.
    void Set(const std::string& flag, const Any& data);

    bool isVisible() const
    {
        return state == State::ShowAnim || state == State::Show || state == State::Hiding;
    }
    /// A tap beside the controls closes the dialog. Goes off with every hide.
    bool isClickSpaceClose() const { return isClickSpaceClosePanel; }
    void setClickSpaceClose(bool on);
    /// Stays sharp above the blur.
    bool isBlurExcep() const;
    void setBlurExcep(bool on);

    /// From the end of the asker on the dialog closes and takes no press.
    void closeWith(const Ref<Referable>& asker);
    bool isForgotten() const { return asker_ && !*asker_; }

    void onUpdate() override;
    void onDisabled() override;

    Ref<TQ::UI::State::StateRoot> sr; // its states are the types of dialogs
    Ref<Animator> openOrCloseAnimator;
    bool isClickSpaceClosePanel = false;
    bool isModal = false;
    bool isCounted = false; // among the modal ones of its panel, whatever becomes of `isModal`
    State state = State::Null;
    double shownAt = -INFINITY;                    // game time
    OrderedMap<std::string, Ref<Component>> ctrls; // each an IDialogCtrl
    UiEvent<> onHideEvent;                         // once, at the end of the next hide
    Run showing;                                   // of one request

protected:
    virtual void OnInit() {}
    virtual void OnShow(const Dialog::Data&) {}
    virtual void OnHide() {}
    virtual void OnRelease() {}

private:
    void Show(const Dialog::Data& data);
    Routine show(Dialog::Data data, bool isPlayAnim);
    Routine hide(bool isPlayAnim);
    Routine play(bool isForward);
    void finishHide();

    PanelAnimator animator_;
    std::optional<Ref<Referable>> asker_;

    REFLECT_DERIVED(DialogBase, Component, sr, isClickSpaceClosePanel, isModal, state, shownAt,
                    Hide, Set, isVisible, isClickSpaceClose, setClickSpaceClose, onHideEvent)
};

/// The dialog of the dialog panel's template.
class GeneralDialog : public DialogBase {
    REFLECT_DERIVED(GeneralDialog, DialogBase)
};

} // namespace TQ::UI
