#pragma once
#include "engine/ui/text.h"
#include "ui/panels/header_part.h"
#include "ui/panels/panel_animator.h"
#include "ui/panels/red_and_module_mono.h"
#include "ui/state/state_root.h"

namespace TQ::UI {

class UIPanelBase;

/// The one bar of title, close button and currencies that all panels share. It moves into the panel
/// that is shown, and back to the UI root when that hides.
class UIPanelHeader : public RedAndModuleMono {
public:
    enum class State : int32_t { Showing, Show, Hiding, Hide };

    void Init();
    Routine Show(Ref<UIPanelBase> panel, bool isPlayAnim);
    Routine Hide(bool isPlayAnim);
    /// The close button's.
    void OnClosePanel();

    /// No panel holds it.
    bool isStartParent() const { return object().parent() == startParent(); }
    void onDestroyed() override;

    // Of the template:
    Ref<TQ::UI::State::StateRoot> stateRoot; // what a panel's `panelHeadState` selects
    Ref<Text> panelName;                     // the title; may be absent
    Ref<Animator> openOrCloseAnimator;       // the one beside it if there is none

    std::string panelType; // of the panel that holds it; empty: none does
    State state = State::Hide;

private:
    Routine show(Ref<UIPanelBase> panel, bool isPlayAnim);
    Routine hide(bool isPlayAnim);
    Routine play(bool isForward);
    void moveInto(UIPanelBase& panel);
    void OnShow();
    void finishHide();
    void Restore();
    void OnHideEnd();
    Ptr<SceneObject> startParent() const;

    Ref<SceneObject> _startParent;
    std::vector<Ref<HeaderPart>> headerPart;
    PanelAnimator m_PanelAnimator;
    Run showing_; // in one panel

    REFLECT_DERIVED(UIPanelHeader, RedAndModuleMono, stateRoot, panelName, openOrCloseAnimator,
                    panelType, state, OnClosePanel, isStartParent)
};

} // namespace TQ::UI
