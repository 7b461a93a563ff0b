#pragma once
#include "engine/ui/event_system.h"
#include "ui/feedback/marquee_list.h"
#include "ui/feedback/notify_list.h"
#include "ui/feedback/waiting.h"
#include "ui/panels/panel_header.h"
#include "ui/panels/ui_blur_control.h"
#include "ui/panels/ui_blur_excep_root.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

class DialogPanel;

/// The root of the interface: it loads panels by name, shows, hides and destroys them, and holds
/// what all of them share.
///
///     App::my->uiSystem->ShowPanel("MailPanel");
///     App::my->uiSystem->ShowPanel<MailPanel>(mail);
class UISystem : public Component {
public:
    /// Loads the panel the first time; one that is shown already gets the new arguments.
    void ShowPanel(std::string_view name, const Any& args = {}, bool isPlayAnim = true);
    void HidePanel(std::string_view name, bool isPlayAnim = true);
    /// All but the dialogs and the frame-rate display, at once.
    void HideAllPanel(const std::function<bool(UIPanelBase&)>& predicate = {});
    /// The same, but the main panel and the named ones stay.
    void HideToMain(const std::vector<std::string>& keep = {});
    /// False if there is none.
    bool DestroyPanel(std::string_view name);
    /// For an interface in another language.
    void DestroyAllPanel();
    /// Of several panels that show recordings, only the last one stays in view.
    void UpdateByRecordingPanel();

    static Ptr<UIPanelBase> Get(std::string_view name);
    Ptr<UIPanelBase> GetByType(std::string_view name) const;
    int32_t GetIndexByType(std::string_view name) const;
    bool IsShow(std::string_view name) const;
    int32_t PanelCount() const { return int32_t(panels_.size()); }
    bool IsLoading() const { return !InitPanelList.empty(); }
    bool ContainsBlurPanel() const;
    /// In the order in which they were first loaded. The action may show and destroy panels.
    void ForEach(const std::function<void(UIPanelBase&)>& action) const;
    /// Adds the visible panels, the top-most last.
    void GetMaxDepthPanel(std::vector<Ptr<UIPanelBase>>& list) const;
    /// The same without those of a fixed depth.
    void GetMaxDepthPanelExFix(std::vector<Ptr<UIPanelBase>>& list) const;

    // The same by the panel's class, which bears its name:
    template <class Panel>
    void ShowPanel(const Any& args = {}, bool isPlayAnim = true)
    {
        ShowPanel(nameOf<Panel>(), args, isPlayAnim);
    }
    template <class Panel>
    void HidePanel(bool isPlayAnim = true)
    {
        HidePanel(nameOf<Panel>(), isPlayAnim);
    }
    template <class Panel>
    static Ptr<Panel> Get()
    {
        return cast<Panel>(Get(nameOf<Panel>()));
    }

    Ptr<Camera> rootCamera() const { return RootCanvas->camera(); }
    /// What the first finger touches.
    Ptr<SceneObject> PointerOverObject() const;
    bool isContain() const { return PointerOverObject(); }

    /// Null before the dialogs are there.
    Ptr<DialogPanel> dialogMgr() const;

    static inline Ref<UISystem> instance;

    // Of the template:
    Ref<UIBlurControl> Blur;
    Ref<SceneObject> PanelRoot, TopPanelRoot; // the latter's panels stand above the blur
    Ref<Canvas> RootCanvas, TipCanvas;
    UI::Waiting Waiting;
    Ref<UI::NotifyList> NotifyList;
    Ref<UI::MarqueeList> MarqueeList;
    Ref<UIPanelHeader> PanelHeader;
    Ref<Component> FightTips; // what a gain of fighting power shows
    Ref<Component> t2d, t3d;  // the titles above the heads of actors
    Ref<EventSystem> eventSys;
    int32_t livePanelMax = 3; // so many stay loaded while hidden ones can go

    // Each frame:
    void UpdateByBlur();
    /// Out of view while a panel is shown that hides it.
    void UpdateByMainPanel();

    void onCreated() override;
    void onStart() override;
    void onLateUpdate() override;

private:
    /// A panel on its way into the registry.
    struct InitPanelData {
        Any args; // of the first show
        bool isPlayAnim = true;
        bool isNeedHide = false; // somebody has hidden it meanwhile
        AnyList overtaken;       // arguments that others have replaced
    };

    template <class Panel>
    static std::string_view nameOf()
    {
        return shortName(typeName<Panel>());
    }

    Routine ShowPanelAsync(std::string name, Any args, bool isPlayAnim);
    Routine load(std::string name);
    Ref<UIPanelBase> make(const std::string& name, const Tovu::AssetRef& asset);
    void place(UIPanelBase& panel);
    void evict();
    bool CurrentHideMainPanel() const;
    void prepareInput();

    std::vector<std::pair<std::string, Ref<UIPanelBase>>> panels_; // in the order of their loading
    OrderedMap<std::string, InitPanelData> InitPanelList;
    BlurUpdate blurUpdate;

public:
    REFLECT_DERIVED(UISystem, Component, instance, Blur, PanelRoot, TopPanelRoot, RootCanvas,
                    TipCanvas, Waiting, NotifyList, MarqueeList, PanelHeader, FightTips, t2d, t3d,
                    eventSys, livePanelMax, PanelCount, rootCamera, isContain)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::UISystem);
