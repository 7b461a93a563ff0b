#pragma once
#include "ui/panels/tabbed_pages.h"
#include "ui/panels/ui_hot_panel.h"

namespace TQ::UI {

class HotTablePanel;

/// One page of a panel with tabs that is written in the hot-fix assembly. Its object gets this page
/// and hears "Init" with the panel's object, "InitSync", "Show", "ShowSync" and "Hide".
class HotTablePage : public Component {
public:
    Routine Init(HotTablePanel& panel);
    /// Once more, too, while it is shown.
    Routine Show(Any args);
    void Hide();
    /// For controls of the template.
    void OnEvent(const std::string& name);

    const qel::RefType& refType() const { return customizeData.refType_; }
    /// The short name of the hot type.
    std::string pageType() const;
    void SetVisible(bool visible); // its tab
    bool IsVisible() const;

    Ref<HotTablePanel> parent;
    qel::CustomizeData customizeData;
    Ref<StateRoot> stateRoot; // the tab: 1 is selected

    void onAfterLoad() override { customizeData.OnAfterDeserialize(*this); }

protected:
    virtual void OnShow(const Any& args);
    virtual Routine OnShowSync(Any args);
    virtual void OnHide();

public:
    REFLECT_DERIVED(HotTablePage, Component, customizeData, stateRoot, refType, OnEvent, pageType,
                    SetVisible, IsVisible)
};

/// A panel with tabs that is written in the hot-fix assembly. Beside what every hot panel hears,
/// its object is asked "OnPreChange" with the clicked page, false refuses, and hears "OnShowPage"
/// and "OnHidePage". It opens with its first page, unless "Show" calls ShowType.
class HotTablePanel : public UIHotPanel, public TabbedPages<HotTablePage> {
public:
    /// By the index of the page or by its type. Without such a type the first page is shown.
    void ShowType(const Any& page, const Any& args);
    Routine ShowPage(std::string pageType, Any args);

protected:
    Routine OnInitSync() override;
    Routine OnShowSync(Any args) override;
    void OnHide() override;
    bool OnPreChange(StateRoot& tab, int32_t index);
    void OnSelectChange(StateRoot& tab, int32_t index);
    virtual void OnShowPage(HotTablePage& page);
    virtual void OnHidePage(HotTablePage& page);

private:
    static Routine init(Ref<HotTablePanel> self);
    static Routine show(Ref<HotTablePanel> self, Any args);
    static Routine showPage(Ref<HotTablePanel> self, std::string pageType, Any args);
    void bindTabs();
    Ptr<HotTablePage> turnTo(std::string_view pageType);

public:
    REFLECT_DERIVED(HotTablePanel, UIHotPanel, PageList, Current, CurrentPage, ShowType, Get)
};

} // namespace TQ::UI
