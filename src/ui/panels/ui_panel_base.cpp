/*
 * Leads a panel from its set-up through showing and hiding, and settles which panel holds the
 * shared header. Init must end before Show is accepted. Show brings the panel to the front, runs
 * the subclass's hooks, takes the header and plays the animation; Hide goes back and ends in
 * hideNow, which releases what was acquired and passes the header on. The state says which calls
 * count, and the renewed run in showing tells waiting routines that a hide has overtaken them.
 * Hooks run guarded, so that one failure doesn't stop the steps around it.
 */
#include "ui/panels/ui_panel_base.h"

#include "app/app.h"
#include "config/lang.h"
#include "engine/reflection/hotfix.h"
#include "engine/time/clock.h"
#include "engine/ui/text.h"
#include "foundation/scene/object_extension.h"
#include "ui/input/click_areas.h"
#include "ui/input/input_module.h"
#include "ui/panels/panel_header.h"
#include "ui/panels/ui_blur_excep_root.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

UIPanelBase::UIPanelBase() : Timer(App::my ? &App::my->mainTimer : nullptr)
{
    HOTFIX_CTOR();
}

UIPanelBase::~UIPanelBase() = default;

const Type* UIPanelBase::plainElementsFrom() const
{
    return &typeOf<UIPanelBase>();
}

Routine attended(Ref<UIPanelBase> panel, Routine part)
{
    bool goesOn = true;
    // The panel is checked before each step, as it may have been destroyed during the wait. A
    // failed step ends the loop just as a finished part does, and the caller goes on.
    while (panel && Log::Guard([&] { goesOn = part.step(); }) && goesOn)
        co_await nextFrame;
}

// The beginning

Routine UIPanelBase::Init()
{
    HOTFIX(Init);
    return init(this);
}

Routine UIPanelBase::init(Ref<UIPanelBase> self)
{
    self->beginInit();
    co_await attended(self, [&] { return self->OnInitSync(); });
    if (self)
        self->endInit();
}

void UIPanelBase::beginInit()
{
    Log::Guard([&] { CheckLangFont(object()); });
    // The object's name serves as the key from here on: for the events, for the lookup in UISystem
    // and to tell who holds the header.
    panelType = object().name();
    state = State::Initing;
    canvas = &object().getOrAdd<Canvas>();
    canvas->setMode(Canvas::Mode::Camera);
    canvas->overrideSorting = true;
    Helper::CheckHitTester(object());
    showClickSpace();
    if (!openOrCloseAnimator)
        openOrCloseAnimator = get<Animator>();
    panelAnimator = PanelAnimator(openOrCloseAnimator.get());
    Log::Guard([&] { panelAnimator.OnBeginShow(true); });
    Log::GuardNamed([this] { OnInit(); }, "Panel:{0} Init Error!", object().name());
}

void UIPanelBase::endInit()
{
    panelDepth.InitDefaultDepth(object());
    // A fixed depth is set this once; other panels move to the front at each showing instead.
    if (isFixedDepth())
        AddDepth(defaultDepth);
    if (closeUbutton)
        closeUbutton->onClick.add([self = Ref(this)] { self->OnCloseBtnClick(); });
    if (backUbutton)
        backUbutton->onClick.add([self = Ref(this)] { self->OnBackBtnClick(); });
    // The state is set before OnInitEnd, so that a Show asked for in that hook is already
    // accepted.
    state = State::Inited;
    Log::Guard([&] { OnInitEnd(); });
    if (startBlurExcep)
        setBlurExcep(true);
}

void UIPanelBase::CheckLangFont(SceneObject& object)
{
    HOTFIX_STATIC(CheckLangFont, object);
    auto& font = Lang::current->defaultFont;
    if (!font)
        return;
    for (auto text : object.allInChildren<Text>(true))
        text->setFont(font.get());
}

// Showing

Routine UIPanelBase::Show(Any args, bool isPlayAnim)
{
    HOTFIX(Show, args, isPlayAnim);
    return show(this, std::move(args), isPlayAnim);
}

Routine UIPanelBase::show(Ref<UIPanelBase> self, Any args, bool isPlayAnim)
{
    while (self && self->isLeaving_) // its own last steps ask for it
        co_await nextFrame;
    if (!self)
        co_return;
    // A running hide is finished at once. The panel then has the state Hide and is shown afresh
    // below instead of being refreshed.
    if (self->state == State::Hiding)
        co_await self->HideImp(false);
    if (self->state == State::ShowAnim || self->state == State::Show) {
        self->refreshShown(args);
        co_return;
    }
    // What remains is a panel still in its set-up or in the midst of Showing; a second Show then
    // ends here with an entry in the log.
    if (self->state != State::Inited && self->state != State::Hide) {
        Log::Error("{0} Show state:{1} error!", self->object().name(), self->state);
        co_return;
    }
    Ref run(&self->showing);
    self->beginShow(args, isPlayAnim);
    co_await attended(self, [&] { return self->OnShowSync(args); });
    // A hide has come during OnShowSync. Going on would take the header and play the animation for
    // a panel that is already hidden.
    if (!run)
        co_return;
    bool isAnimated = isPlayAnim && self->panelAnimator;
    Log::Guard([&] { self->ResetRedPrompt(); });
    Log::Guard([&] { self->ResetModuleOpen(); });
    Log::Guard([&] { self->takeHeader(isAnimated); });
    if (isAnimated)
        co_await playShow(self);
    if (run)
        self->endShow();
}

Routine UIPanelBase::playShow(Ref<UIPanelBase> self)
{
    // This must precede PlayAnim, which remembers the current state and lets the animation go on
    // only while it lasts.
    self->state = State::ShowAnim;
    Log::Guard([&] { self->OnBeginPlayAnimShow(); });
    co_await attended(self, [&] { return self->PlayAnim(true); });
    if (self)
        Log::Guard([&] { self->OnEndPlayAnimShow(); });
}

void UIPanelBase::refreshShown(const Any& args)
{
    if (!isFixedDepth())
        Log::Guard([&] { MoveToFront(); });
    Log::Guard([&] { CalculationCameraType(); });
    if (!holdsHeader())
        Log::Guard([&] { takeHeader(false); });
    Refresh(args);
}

/// Each step for itself: whatever fails, the panel gets its buttons.
void UIPanelBase::beginShow(const Any& args, bool isPlayAnim)
{
    ShowPanelFrameCount = Clock::frameCount();
    shownAt = Clock::time();
    // At the first showing the state is Inited, and no hide has switched the object off yet.
    if (state == State::Hide)
        object().setActive(true);
    if (temporaryHide_) // since before it was hidden
        Log::Guard([&] { moveOutOfView(false); });
    if (!isFixedDepth())
        Log::Guard([&] { MoveToFront(); });
    Log::Guard([&] { panelAnimator.OnBeginShow(isPlayAnim); });
    state = State::Showing;
    Log::Guard([&] { CalculationCameraType(); });
    Log::Guard([&] { OnShow(args); });
}

void UIPanelBase::endShow()
{
    state = State::Show;
    fireEvent(PanelEvent::Open);
}

void UIPanelBase::fireEvent(PanelEvent event)
{
    Event.FireEvent(event, panelType, this);
}

void UIPanelBase::Refresh(const Any& args)
{
    HOTFIX(Refresh, args);
    OnRefresh(args);
}

Routine UIPanelBase::PlayAnim(bool forward)
{
    HOTFIX(PlayAnim, forward);
    // Two things end the animation early: a hide, which renews showing, and any change from the
    // state in which it began.
    return panelAnimator.PlayAnim(
        forward, [this, run = Ref(&showing), before = state] { return run && state == before; });
}

// Hiding

void UIPanelBase::Hide(bool isPlayAnim)
{
    HOTFIX(Hide, isPlayAnim);
    // During an animated hide, a second animated call is ignored, while one without animation cuts
    // the first short.
    bool isDue = isVisible() || (state == State::Hiding && !isPlayAnim);
    if (!isDue || !isEnabled() || isLeaving_)
        return;
    Routine rest = HideImp(isPlayAnim);
    if (!rest.done())
        start(std::move(rest), "HideImp");
}

/// What takes no time is done inside the call.
Routine UIPanelBase::HideImp(bool isPlayAnim)
{
    HOTFIX(HideImp, isPlayAnim);
    // Only a fully shown panel plays the animation. One that is still in Showing or ShowAnim is
    // hidden at once.
    if (state == State::Show && isPlayAnim && panelAnimator)
        return playHide(this);
    hideNow();
    return {};
}

Routine UIPanelBase::playHide(Ref<UIPanelBase> self)
{
    self->state = State::Hiding;
    Ref run(&self->showing);
    Log::Guard([&] { self->OnBeginPlayAnimHide(); });
    if (self->holdsHeader())
        Log::Guard([] { UISystem::instance->start(panelHeader()->Hide(true)); });
    co_await attended(self, [&] { return self->PlayAnim(false); });
    // The panel stays until the header has gone or passed to another panel, so that both leave
    // together.
    while (run && self->holdsHeader())
        co_await nextFrame;
    if (run)
        self->hideNow();
}

void UIPanelBase::hideNow()
{
    // The flag stops a second entry from one of the hooks below. The state is tested first, so an
    // early return for a hidden panel doesn't leave the flag set.
    if (state == State::Hide || std::exchange(isLeaving_, true))
        return;
    if (state == State::Show || state == State::Hiding)
        Log::Guard([&] { OnEndPlayAnimHide(); });
    // The header has to be let go here, because passHeaderOn acts only when it finds it in its
    // state Hide.
    if (holdsHeader())
        Log::Guard([] { panelHeader()->Hide(false).step(); });
    // This comes before the header is passed on: it sets the state to Hide, so nextHeaderHolder
    // can't choose the leaving panel again.
    release();
    if (isShowPanelHead)
        Log::Guard([] { passHeaderOn(); });
    fireEvent(PanelEvent::Close);
}

/// Gives back what it has acquired since it was shown.
void UIPanelBase::release()
{
    last_hide_timer = Clock::realtimeSinceStartup();
    Log::GuardNamed(
        [this] {
            letGo();
            OnHide();
        },
        "panel:{0} error!", panelType);
    // The state must be Hide before the object is switched off, since onDisabled calls hideNow in
    // every other state.
    state = State::Hide; // whatever failed, the player gets rid of it
    isLeaving_ = false;
    object().setActive(false);
    Log::Guard([&] { CalculationCameraType(); });
    InputModule::Uncover(shownAt);
}

void UIPanelBase::letGo()
{
    Event.Release();
    Timer.Release();
    // Routines that hold a reference to the old run see it end here, among them a show still
    // waiting and an animation.
    showing.renew();
    RemoveRedPrompt();
    RemoveMoudleOpen();
    if (auto resources = get<Tovu::ResLoadComponent>())
        resources->Reset();
}

/// Somebody else has switched it off: it can't host a routine any more.
void UIPanelBase::onDisabled()
{
    HOTFIX(onDisabled);
    if (state != State::Hide && App::my && UISystem::instance) // else everything ends
        hideNow();
}

void UIPanelBase::onDestroyed()
{
    HOTFIX(onDestroyed);
    Log::GuardNamed(
        [this] {
            auto system = UISystem::instance.get();
            if (system && !system->GetByType(panelType)) // else a newer one bears the name
                system->DestroyPanel(panelType);
        },
        "Panel:{0} OnDestroy Error!", object().name());
}

void UIPanelBase::DestroySelf()
{
    HOTFIX(DestroySelf);
    UISystem::instance->DestroyPanel(panelType);
}

// What the player does

bool UIPanelBase::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    // Unlike the two buttons, this key doesn't ask IsCanCloseByBtn. The answer is true even when
    // Hide finds nothing to do.
    Hide(true);
    return true;
}

bool UIPanelBase::IsCanCloseByBtn()
{
    HOTFIX(IsCanCloseByBtn);
    return true;
}

void UIPanelBase::OnCloseBtnClick()
{
    HOTFIX(OnCloseBtnClick);
    if (IsCanCloseByBtn())
        Hide(true);
}

void UIPanelBase::OnBackBtnClick()
{
    HOTFIX(OnBackBtnClick);
    if (IsCanCloseByBtn())
        Hide(true);
}

// Settings that change while it lives

void UIPanelBase::setTemporaryHide(bool hide)
{
    HOTFIX(setTemporaryHide, hide);
    if (temporaryHide_ == hide)
        return;
    // This sets temporaryHide_ first, so isAbove already ranks the panel anew when a header holder
    // is sought below.
    moveOutOfView(hide);
    start(PlayAnim(!hide), "temporaryHide");
    if (hide && holdsHeader()) {
        panelHeader()->Hide(false).step();
        passHeaderOn();
    } else if (!hide && !holdsHeader() && nextHeaderHolder() == this) {
        takeHeader(false);
    }
}

void UIPanelBase::moveOutOfView(bool hide)
{
    temporaryHide_ = hide;
    if (hide)
        setBlurExcep(false);
    else if (startBlurExcep)
        setBlurExcep(true);
    Vector3 place = object().localPosition();
    // The panel is moved away and not switched off: its state stays as it is, its routines go on
    // and onDisabled isn't called.
    place.y = hide ? 100'000.0f : 0.0f;
    object().setLocalPosition(place);
}

void UIPanelBase::setClickSpaceClose(bool closes)
{
    HOTFIX(setClickSpaceClose, closes);
    if (std::exchange(isClickSpaceClosePanel, closes) != closes)
        showClickSpace();
}

void UIPanelBase::showClickSpace()
{
    if (isClickSpaceClosePanel)
        object().getOrAdd<OnClickHidePanel>().setEnabled(true);
    else if (auto area = get<OnClickHidePanel>())
        object().remove(*area);
}

bool UIPanelBase::isBlurExcep() const
{
    HOTFIX(isBlurExcep);
    auto root = get<UIBlurExcepRoot>();
    return root && root->isEnabled();
}

void UIPanelBase::setBlurExcep(bool excepted)
{
    HOTFIX(setBlurExcep, excepted);
    // The comparison also keeps Get from adding a root merely to disable it, as a panel without
    // one already counts as not excepted.
    if (isBlurExcep() != excepted)
        UIBlurExcepRoot::Get(object()).setEnabled(excepted);
}

// The header

Ptr<UIPanelHeader> UIPanelBase::panelHeader()
{
    HOTFIX_STATIC(panelHeader);
    return UISystem::instance ? UISystem::instance->PanelHeader.get() : nullptr;
}

bool UIPanelBase::holdsHeader() const
{
    HOTFIX(holdsHeader);
    auto header = isShowPanelHead ? panelHeader() : nullptr;
    return header && header->state != UIPanelHeader::State::Hide && header->panelType == panelType;
}

/// In the player's eyes.
bool UIPanelBase::isAbove(const UIPanelBase& other) const
{
    // A panel moved out of view ranks below one in view whatever their depths: hidden at 50, it is
    // not above another at 10. Depth decides only when both are alike.
    if (temporaryHide_ != other.temporaryHide_)
        return other.temporaryHide_;
    return currentDepth() > other.currentDepth();
}

/// Not from a panel above.
void UIPanelBase::takeHeader(bool isPlayAnim)
{
    HOTFIX(takeHeader, isPlayAnim);
    auto header = isShowPanelHead ? panelHeader() : nullptr;
    if (!header)
        return;
    auto holder = UISystem::Get(header->panelType);
    // The header is free to take if its holder is unknown, is this panel, isn't visible or isn't
    // above this one.
    if (!holder || holder == this || !holder->isVisible() || !holder->isAbove(*this))
        start(header->Show(this, isPlayAnim));
}

/// The top-most panel that is shown and wants it.
Ptr<UIPanelBase> UIPanelBase::nextHeaderHolder()
{
    HOTFIX_STATIC(nextHeaderHolder);
    Ptr<UIPanelBase> next = nullptr;
    UISystem::instance->ForEach([&](UIPanelBase& panel) {
        // A panel in Showing isn't counted, as it takes the header itself later in show. One that
        // is temporarily hidden still counts, but loses to any in view.
        bool isOpen = panel.state == State::ShowAnim || panel.state == State::Show;
        if (panel.isShowPanelHead && isOpen && (!next || panel.isAbove(*next)))
            next = &panel;
    });
    return next;
}

/// Unless one has taken it.
void UIPanelBase::passHeaderOn()
{
    HOTFIX_STATIC(passHeaderOn);
    if (!panelHeader() || panelHeader()->state != UIPanelHeader::State::Hide)
        return;
    if (auto next = nextHeaderHolder())
        next->takeHeader(false);
}

SceneObject& UIPanelBase::panelHeadRoot() const
{
    HOTFIX(panelHeadRoot);
    return m_PanelHeadRoot ? *m_PanelHeadRoot : object();
}

Tovu::IBindRes& UIPanelBase::resLoad()
{
    HOTFIX(resLoad);
    return Tovu::Factory::GetOrCreate(object());
}

// Init waits for this routine before the state becomes Inited, so a subclass can load here what
// its first showing needs.
Routine UIPanelBase::OnInitSync()
{
    HOTFIX(OnInitSync);
    return {};
}

void UIPanelBase::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
}

void UIPanelBase::OnBeginPlayAnimShow()
{
    HOTFIX(OnBeginPlayAnimShow);
}

void UIPanelBase::OnEndPlayAnimShow()
{
    HOTFIX(OnEndPlayAnimShow);
}

void UIPanelBase::OnBeginPlayAnimHide()
{
    HOTFIX(OnBeginPlayAnimHide);
}

// Called from hideNow for a shown panel too, even if no animation was played; events and timers
// are still alive here.
void UIPanelBase::OnEndPlayAnimHide()
{
    HOTFIX(OnEndPlayAnimHide);
}

void UIPanelBase::OnInitEnd()
{
    HOTFIX(OnInitEnd);
}

// By now letGo has released events, timers and red dots, but the object is still active.
void UIPanelBase::OnHide()
{
    HOTFIX(OnHide);
}

// Runs after OnShow; the header, the red dots and the animation wait until it is through.
Routine UIPanelBase::OnShowSync(Any args)
{
    HOTFIX(OnShowSync, args);
    return {};
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::UIPanelBase);
DESCRIBE(Ref<TQ::UI::UIPanelBase>);
