#pragma once
#include "engine/ui/control.h"
#include "foundation/log/log.h"
#include "foundation/time/owner_timer.h"
#include "resources/assets/res_load.h"
#include "ui/panels/panel_animator.h"
#include "ui/panels/panel_depth.h"
#include "ui/panels/red_and_module_mono.h"

namespace TQ::UI {

class UIPanelHeader;

/// The base of every screen. The panel system makes it from the template of its class's name, runs
/// `Init` once and then `Show` and `Hide`; a hidden panel keeps its object and gives back what it
/// has acquired since it was shown.
///
///     class MailPanel : public UIPanelBase {
///     protected:
///         void OnInit() override;               // once
///         void OnShow(const Any& args) override; // each time
///     };
class UIPanelBase : public RedAndModuleMono {
public:
    enum class State : int32_t { Initing, Inited, Showing, ShowAnim, Show, Hiding, Hide };

    UIPanelBase();
    ~UIPanelBase() override;

    // Called by the panel system:
    virtual Routine Init();
    /// A panel that is shown already is refreshed.
    virtual Routine Show(Any args, bool isPlayAnim);

    virtual void Hide(bool isPlayAnim);
    virtual void DestroySelf();
    /// True if it takes the key.
    virtual bool OnEscapeKey();
    /// Whether its close button, or that of the header, hides it.
    virtual bool IsCanCloseByBtn();
    void Refresh(const Any& args);
    /// Before the first show: somebody else has shown it with these while it was loaded.
    virtual void OnOvertaken(const Any&) {}
    Routine PlayAnim(bool forward);

    bool isVisible() const { return state < State::Hiding; }
    bool isFixedDepth() const { return defaultDepth != 0; }

    void MoveToFront();
    /// Panels above the blur go to the top layer, the others back to the common one.
    void CalculationCameraType();
    PanelCameraType cameraType() const { return cameraType_; }
    void setCameraType(PanelCameraType layer);
    /// Of the panel's own canvas alone.
    void SetDepth(int32_t depth);
    void AddDepth(float depth) { panelDepth.AddDepth(depth); }
    void DefaultDepth() { panelDepth.DefaultDepth(); }
    float currentDepth() const { return panelDepth.currentDepth; }
    int32_t maxDepth() const { return panelDepth.GetMaxDepth(); }

    /// Moved out of view, while it stays shown.
    bool temporaryHide() const { return temporaryHide_; }
    void setTemporaryHide(bool hide);
    /// Stays sharp above the blur.
    bool isBlurExcep() const;
    void setBlurExcep(bool excepted);
    /// A click beside the content hides it.
    bool isClickSpaceClose() const { return isClickSpaceClosePanel; }
    void setClickSpaceClose(bool closes);

    /// Gives all texts below the object the font of the player's language.
    static void CheckLangFont(SceneObject& object);
    static Ptr<UIPanelHeader> panelHeader();
    SceneObject& panelHeadRoot() const;
    Tovu::IBindRes& resLoad();

    // Settings of the template:
    bool isShowPanelHead = false; // uses the header that all panels share
    int32_t panelHeadState = 0;
    std::string panelName; // the title in the header
    bool isHideMainPanel = false;
    bool isRecordingPanel = false;
    bool isExclusive = false;
    bool isClickSpaceClosePanel = false;
    int8_t defaultDepth = 0; // 0: comes to the front whenever it is shown
    bool startBlurExcep = false;
    Ref<Button> closeUbutton, backUbutton;
    Ref<SceneObject> m_PanelHeadRoot;  // its own object if there is none
    Ref<Animator> openOrCloseAnimator; // the one beside it if there is none

    std::string panelType; // its name, which is that of its template
    State state = State::Initing;
    int32_t ShowPanelFrameCount = -1; // the frame in which it was last shown
    double shownAt = -INFINITY;       // the game time of that frame
    float last_hide_timer = 0;        // real time
    // End with every hide:
    EventAgent Event;
    qTimer::SimpleTimer Timer;
    Run showing;
    Ref<Canvas> canvas; // its own

    void onDisabled() override;
    void onDestroyed() override;
    const Type* plainElementsFrom() const override;

protected:
    virtual void OnCloseBtnClick();
    virtual void OnBackBtnClick();
    virtual Routine HideImp(bool isPlayAnim);

    virtual void OnInit() = 0;
    virtual void OnShow(const Any& args) = 0;
    virtual Routine OnInitSync();
    virtual void OnRefresh(const Any& args);
    virtual void OnBeginPlayAnimShow();
    virtual void OnEndPlayAnimShow();
    virtual void OnBeginPlayAnimHide();
    virtual void OnEndPlayAnimHide();
    virtual void OnInitEnd();
    virtual Routine OnShowSync(Any args);
    virtual void OnHide();

private:
    static Routine init(Ref<UIPanelBase> self);
    static Routine show(Ref<UIPanelBase> self, Any args, bool isPlayAnim);
    static Routine playShow(Ref<UIPanelBase> self);
    static Routine playHide(Ref<UIPanelBase> self);
    void beginInit();
    void endInit();
    void refreshShown(const Any& args);
    void beginShow(const Any& args, bool isPlayAnim);
    void endShow();
    void hideNow();
    void release();
    void letGo();
    void moveOutOfView(bool hide);
    void showClickSpace();
    void fireEvent(PanelEvent event);
    bool holdsHeader() const;
    bool isAbove(const UIPanelBase& other) const;
    void takeHeader(bool isPlayAnim);
    static Ptr<UIPanelBase> nextHeaderHolder();
    static void passHeaderOn();

    PanelAnimator panelAnimator;
    PanelDepth panelDepth;
    PanelCameraType cameraType_ = PanelCameraType::Default;
    bool temporaryHide_ = false;
    bool isLeaving_ = false; // its last steps run; it still counts as shown

public:
    REFLECT_DERIVED(UIPanelBase, RedAndModuleMono, isShowPanelHead, panelHeadState, panelName,
                    isHideMainPanel, isRecordingPanel, isExclusive, isClickSpaceClosePanel,
                    defaultDepth, startBlurExcep, closeUbutton, backUbutton, m_PanelHeadRoot,
                    openOrCloseAnimator, panelType, state, Event, Timer, Hide, DestroySelf, Refresh,
                    isVisible, isFixedDepth, AddDepth, DefaultDepth, currentDepth, maxDepth,
                    cameraType, temporaryHide, isClickSpaceClose, ShowPanelFrameCount, shownAt,
                    last_hide_timer)
};

/// Runs a part of another routine that belongs to the panel: it ends with the panel, and a failure
/// ends nothing else.
Routine attended(Ref<UIPanelBase> panel, Routine part);
/// The same, where already the call that makes it may fail.
template <class Make>
requires std::invocable<Make> Routine attended(const Ref<UIPanelBase>& panel, Make make)
{
    Routine part;
    Log::Guard([&] { part = make(); });
    return attended(panel, std::move(part));
}

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::UIPanelBase);
DESCRIBED_ONCE(Ref<TQ::UI::UIPanelBase>);
