/*
 * Keeps the registry of loaded panels and takes them by name from request to removal. A request
 * for a name not yet registered waits in InitPanelList while its template loads; load then makes
 * and initialises the panel, moves it into panels_ and shows it, or leaves it inactive if a hide
 * came in the meantime. Requests for a registered panel go straight to its Show. Panel callbacks
 * may themselves show or destroy panels and so change panels_; ForEach and DestroyAllPanel are
 * written to survive that. The late update handles the blur first, then whether the main panel is
 * in view.
 */
#include "ui/panels/ui_system.h"

#include "app/app.h"
#include "config/needs.h"
#include "engine/platform/input.h"
#include "engine/reflection/hotfix.h"
#include "engine/scene/answer.h"
#include "foundation/log/log.h"
#include "resources/assets/ra_load.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/input/input_module.h"
#include "ui/widgets/helper.h"
#include "ui/widgets/screen_event.h"

namespace TQ::UI {

// Panels of the floors above that are treated in ways of their own:
static constexpr std::string_view mainPanel = "TQ.UI.MainPanel";
static constexpr std::string_view dialogPanel = "TQ.UI.DialogPanel";
static constexpr std::string_view frameRatePanel = "TQ.UI.GMShowPanel";

// Walks from the panel's own type up its bases, so a derived class counts too. It compares
// qualified names such as the constants above, whereas panels_ and InitPanelList are keyed by
// short names; lookups there need shortName first.
static bool isA(const UIPanelBase& panel, std::string_view type)
{
    for (auto at = &panel.type(); at; at = at->base())
        if (at->name == type)
            return true;
    return false;
}

static bool staysOpen(const UIPanelBase& panel)
{
    return isA(panel, frameRatePanel) || isA(panel, dialogPanel);
}

// The root itself

void UISystem::onCreated()
{
    HOTFIX(onCreated);
    // Published before the shared parts are initialised, so that code run by their Init can
    // already reach the system through Get.
    instance = this;
    if (App::my)
        App::my->uiSystem = this;
    Waiting.Init();
    if (NotifyList)
        NotifyList->Init();
    if (MarqueeList)
        MarqueeList->Init();
    if (PanelHeader)
        PanelHeader->Init();
    prepareInput();
}

void UISystem::onStart()
{
    HOTFIX(onStart);
    if (!eventSys)
        eventSys = EventSystem::current();
    for (auto canvas : object().allInChildren<Canvas>(true)) // panels may stand below any of them
        if (canvas->isRoot())
            canvas->object().getOrAdd<ScreenEvent>();
    if (RootCanvas)
        RootCanvas->object().getOrAdd<CanvasScaler>().referenceResolution = {750, 1334};
}

/// All events pass through the input module of the interface.
void UISystem::prepareInput()
{
    if (!eventSys)
        return;
    auto& object = eventSys->object();
    for (auto module : object.getAll<PointerInputModule>())
        if (!cast<InputModule>(module))
            object.remove(*module);
    object.getOrAdd<InputModule>().forceModuleActive = true;
}

void UISystem::onLateUpdate()
{
    UpdateByBlur();
    UpdateByMainPanel();
}

Ptr<DialogPanel> UISystem::dialogMgr() const
{
    HOTFIX(dialogMgr);
    return DialogPanel::instance.get();
}

Ptr<SceneObject> UISystem::PointerOverObject() const
{
    HOTFIX(PointerOverObject);
    auto system = EventSystem::current();
    auto module = system ? cast<InputModule>(system->module()) : nullptr;
    // The touch list must be known to hold something before its first element is read below.
    if (!module || input::touches().empty())
        return nullptr;
    return module->PointerOverObject(input::touches()[0].fingerId);
}

// Showing

void UISystem::ShowPanel(std::string_view name, const Any& args, bool isPlayAnim)
{
    HOTFIX(ShowPanel, name, args, isPlayAnim);
    auto panel = GetByType(name);
    if (!panel)
        start(ShowPanelAsync(std::string(name), args, isPlayAnim), name);
    else
        start(panel->Show(args, isPlayAnim && !panel->object().activeSelf()), name);
}

// An ordinary function, not a coroutine: the request is recorded during the call itself, so a
// second show or a hide right after it finds the entry. Only the first request returns the loading
// routine; later ones just change the entry and return an empty one.
Routine UISystem::ShowPanelAsync(std::string name, Any args, bool isPlayAnim)
{
    HOTFIX(ShowPanelAsync, name, args, isPlayAnim);
    auto loading = InitPanelList.find(name);
    if (loading == InitPanelList.end()) {
        InitPanelList[name] = {std::move(args), isPlayAnim};
        return load(std::move(name));
    }
    auto& data = loading.value();
    // Showing with A, B and then C during one load leaves C as the arguments and A, B as
    // overtaken. Showing with A, hiding, then showing with B leaves only B, because the hide has
    // withdrawn A. The assignment below also resets isNeedHide, so the latest request wins.
    if (data.isNeedHide)
        data.overtaken.clear();
    else
        data.overtaken.push_back(std::move(data.args));
    data = {std::move(args), isPlayAnim, false, std::move(data.overtaken)};
    return {};
}

Routine UISystem::load(std::string name)
{
    Lease entry = lease([self = Ref(this), name] { // goes however this ends
        if (self)
            self->InitPanelList.erase(name);
    });
    evict();
    Answer<Tovu::AssetRef> asset;
    Lease waiting =
        Tovu::AssetManager::isMicroend ? needs::waiting() : nullptr; // it may be fetched
    RALoad::LoadTemplate(name, asset);
    co_await asset;
    waiting = nullptr;
    Ref<UIPanelBase> panel = make(name, *asset);
    *asset = {}; // the panel holds what it needs
    // A failing Init does not end this routine; it shows below as a state other than Inited.
    if (panel)
        co_await attended(panel, [&] { return panel->Init(); });
    // Copied before the lease is released, because the release erases this entry. From here to the
    // registration nothing is awaited, so other routines do not find the name missing from both
    // lists.
    InitPanelData data = InitPanelList[name];
    entry = nullptr;
    if (!panel)
        co_return;
    if (panel->state != UIPanelBase::State::Inited) { // it could never be shown
        panel->state = UIPanelBase::State::Hide;
        panel->object().destroy();
        co_return;
    }
    panels_.emplace_back(name, panel);
    if (!data.isNeedHide) {
        // Replaced arguments are handed over oldest first and before the first Show; a failure in
        // one does not keep the rest from being delivered.
        for (auto& args : data.overtaken)
            Log::Guard([&] { panel->OnOvertaken(args); });
        co_await attended(panel, [&] { return panel->Show(data.args, data.isPlayAnim); });
        co_return;
    }
    // Hidden while loading: it is registered without a show, so a later request finds it ready. As
    // its state is Hide, evict may choose it.
    panel->state = UIPanelBase::State::Hide;
    panel->object().setActive(false);
}

/// None, with an error in the log, for what is no panel.
Ref<UIPanelBase> UISystem::make(const std::string& name, const Tovu::AssetRef& asset)
{
    Ptr<SceneObject> made = nullptr;
    if (!asset) {
        Log::Error("Resources not found panel name is:{0}", name);
        return nullptr;
    }
    Log::Guard([&] { made = asset->Instantiate(); });
    if (!made)
        return nullptr;
    auto panel = made->get<UIPanelBase>();
    if (!panel) {
        Log::Error("type:{0} not find Compoment!", name);
        made->destroy();
        return nullptr;
    }
    // Activation runs the panel's own code, which may destroy it; this reference then becomes
    // empty and the caller gets none.
    Ref<UIPanelBase> alive = panel;
    panel->setEnabled(true);
    Log::Guard([&] { place(*panel); });
    made->setActive(true);
    if (!alive)
        Log::Error("panel:{0} cont bind UIPanelBase!", name);
    return alive;
}

void UISystem::place(UIPanelBase& panel)
{
    auto& root = panel.startBlurExcep ? Blur->blurRect() : *PanelRoot;
    Helper::SetParent(panel.object(), &root);
}

/// Hidden panels stay loaded, but for the one hidden last when there are many.
void UISystem::evict()
{
    // Counts visible panels as well, but not those still loading. With the default of 3, a load
    // that starts with three registered panels drops one hidden panel, if there is one to drop;
    // with two registered it drops none.
    if (PanelCount() < livePanelMax)
        return;
    Ptr<UIPanelBase> last = nullptr;
    ForEach([&](UIPanelBase& panel) {
        if (panel.state == UIPanelBase::State::Hide && !isA(panel, mainPanel) &&
            !isA(panel, frameRatePanel) && (!last || panel.last_hide_timer > last->last_hide_timer))
            last = &panel;
    });
    if (last)
        last->DestroySelf();
}

// Hiding

void UISystem::HidePanel(std::string_view name, bool isPlayAnim)
{
    HOTFIX(HidePanel, name, isPlayAnim);
    if (auto panel = GetByType(name)) {
        // An animated hide is ignored unless the panel is fully shown, for example while it is
        // still in ShowAnim. A hide without animation goes through in whatever state the panel is.
        if (!isPlayAnim || panel->state == UIPanelBase::State::Show)
            panel->Hide(isPlayAnim);
    } else if (auto loading = InitPanelList.find(name); loading != InitPanelList.end()) {
        loading.value().isNeedHide = true;
    }
}

void UISystem::HideAllPanel(const std::function<bool(UIPanelBase&)>& predicate)
{
    HOTFIX(HideAllPanel, predicate);
    // Also what is only about to appear, or it would turn up where it no longer belongs.
    for (auto loading = InitPanelList.begin(); loading != InitPanelList.end(); ++loading)
        if (auto& name = loading.key();
            !predicate && name != shortName(dialogPanel) && name != shortName(frameRatePanel))
            loading.value().isNeedHide = true;
    // One that is closing can still be tapped, and would open others.
    ForEach([&](UIPanelBase& panel) {
        // Without a predicate, panels in Hiding or Hide get the call too; with one, only visible
        // panels are asked. A predicate also leaves the loading list above untouched, as there is
        // no panel yet to hand to it.
        if (!staysOpen(panel) && (!predicate || (panel.isVisible() && predicate(panel))))
            panel.Hide(false);
    });
}

void UISystem::HideToMain(const std::vector<std::string>& keep)
{
    HOTFIX(HideToMain, keep);
    HideAllPanel([&](UIPanelBase& panel) {
        return !isA(panel, mainPanel) &&
               std::ranges::find(keep, panel.type().shortName()) == keep.end();
    });
}

bool UISystem::DestroyPanel(std::string_view name)
{
    HOTFIX(DestroyPanel, name);
    int32_t index = GetIndexByType(name);
    if (index < 0)
        return false;
    auto panel = panels_[index].second;
    // Taken out before Hide runs, so that code called from there no longer finds the panel, and a
    // nested DestroyPanel of the same name returns false instead of destroying it twice.
    panels_.erase(panels_.begin() + index);
    if (panel)
        panel->Hide(false);
    // Hide may already have destroyed the object, so the reference is checked again.
    if (!panel)
        return false;
    panel->object().setActive(false); // ends a hide that takes its time
    panel->object().destroy();
    return true;
}

void UISystem::DestroyAllPanel()
{
    HOTFIX(DestroyAllPanel);
    // Iterates over a copy, since destroying panels erases entries from panels_. An entry whose
    // panel is gone, perhaps through its own Hide, is removed by name.
    for (auto& [name, panel] : std::vector(panels_)) {
        if (panel)
            panel->Hide(false);
        if (panel)
            panel->DestroySelf(); // the frame-rate display stays
        else
            DestroyPanel(name);
    }
}

// Out of view

void UISystem::UpdateByRecordingPanel()
{
    HOTFIX(UpdateByRecordingPanel);
    std::vector<Ptr<UIPanelBase>> visible, recording;
    ForEach([&](UIPanelBase& panel) {
        if (panel.isVisible())
            visible.push_back(&panel);
    });
    // Exclusive panels take precedence: while one is visible, the others move out of view and the
    // recording rule below is skipped. Moving out of view does not change the state, so those
    // panels still count as visible on the next call and can be brought back.
    if (std::ranges::any_of(visible, &UIPanelBase::isExclusive)) {
        for (auto panel : visible)
            panel->setTemporaryHide(!panel->isExclusive);
        return;
    }
    std::ranges::copy_if(visible, std::back_inserter(recording), &UIPanelBase::isRecordingPanel);
    if (recording.empty())
        for (auto panel : visible)
            panel->setTemporaryHide(false);
    // max_element returns the first of equal values, hence the reversal: for A, B, C shown in
    // frames 10, 12, 12 the order becomes C, B, A and C stays. With no recording panels the loop
    // below does nothing.
    std::ranges::reverse(recording); // of those shown in one frame the last one stays
    auto last = std::ranges::max_element(recording, {}, &UIPanelBase::ShowPanelFrameCount);
    for (auto panel = recording.begin(); panel != recording.end(); ++panel)
        (*panel)->setTemporaryHide(panel != last);
}

void UISystem::UpdateByMainPanel()
{
    HOTFIX(UpdateByMainPanel);
    auto main = GetByType(shortName(mainPanel));
    if (main && main->state == UIPanelBase::State::Show)
        main->setTemporaryHide(CurrentHideMainPanel());
}

bool UISystem::CurrentHideMainPanel() const
{
    HOTFIX(CurrentHideMainPanel);
    using enum UIPanelBase::State;
    return std::ranges::any_of(panels_, [](auto& entry) {
        auto panel = entry.second.get();
        // Relies on the order of State: Showing, ShowAnim and Show count, so the main panel
        // returns as soon as the covering one begins to hide.
        return panel && panel->isHideMainPanel && panel->state >= Showing && panel->state <= Show;
    });
}

void UISystem::UpdateByBlur()
{
    HOTFIX(UpdateByBlur);
    blurUpdate.Update();
}

// Questions

Ptr<UIPanelBase> UISystem::Get(std::string_view name)
{
    HOTFIX_STATIC(Get, name);
    return instance ? instance->GetByType(name) : nullptr;
}

int32_t UISystem::GetIndexByType(std::string_view name) const
{
    HOTFIX(GetIndexByType, name);
    auto at = std::ranges::find(panels_, name, [](auto& entry) { return entry.first; });
    return at == panels_.end() ? -1 : int32_t(at - panels_.begin());
}

Ptr<UIPanelBase> UISystem::GetByType(std::string_view name) const
{
    HOTFIX(GetByType, name);
    int32_t index = GetIndexByType(name);
    // Null both for an unregistered name and for an entry whose panel no longer exists.
    return index < 0 ? nullptr : panels_[index].second.get();
}

bool UISystem::IsShow(std::string_view name) const
{
    HOTFIX(IsShow, name);
    auto panel = GetByType(name);
    return panel && panel->state == UIPanelBase::State::Show;
}

bool UISystem::ContainsBlurPanel() const
{
    HOTFIX(ContainsBlurPanel);
    return std::ranges::any_of(panels_, [](auto& entry) {
        auto panel = entry.second.get();
        return panel && panel->state == UIPanelBase::State::Show && panel->startBlurExcep;
    });
}

void UISystem::ForEach(const std::function<void(UIPanelBase&)>& action) const
{
    HOTFIX(ForEach, action);
    for (size_t i = 0; i < panels_.size(); ++i) {
        // A counted copy of the reference, not one into the vector, because the action may make
        // panels_ grow or shrink.
        auto panel = panels_[i].second;
        if (panel)
            action(*panel);
        // If the first of three panels is destroyed, the second now stands at index 0; i wraps
        // below zero and the loop's increment brings it back to 0, so that panel is not skipped.
        if (i < panels_.size() && panels_[i].second != panel) // one has left, the next moved up
            --i;
    }
}

void UISystem::GetMaxDepthPanel(std::vector<Ptr<UIPanelBase>>& list) const
{
    HOTFIX(GetMaxDepthPanel, list);
    for (auto& [name, panel] : panels_)
        if (panel && panel->isVisible())
            list.push_back(panel.get());
    // Sorts the whole list, including what the caller had in it. Panels of equal depth keep their
    // loading order: depths 20, 10, 20 become 10, 20, 20 with the earlier loaded 20 first.
    std::ranges::stable_sort(list, {}, &UIPanelBase::currentDepth);
}

void UISystem::GetMaxDepthPanelExFix(std::vector<Ptr<UIPanelBase>>& list) const
{
    HOTFIX(GetMaxDepthPanelExFix, list);
    GetMaxDepthPanel(list);
    // Fixed-depth panels the caller had already put into the list are removed as well.
    std::erase_if(list, [](Ptr<UIPanelBase> panel) { return panel->isFixedDepth(); });
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::UISystem);
