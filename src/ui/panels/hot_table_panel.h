#pragma once
#include "ui/panels/tabbed_pages.h"
#include "ui/panels/ui_hot_panel.h"

namespace TQ::UI {

class HotTablePanel;

/// One page of a panel with tabs that is written in the hot-fix assembly. Its object gets this page
/// and hears "Init" with the panel's object, "InitSync", "Show", "ShowSync" and "Hide". The first
/// and the third must be there.
class HotTablePage : public PageWithTab {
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

    Ref<HotTablePanel> parent;
    qel::CustomizeData customizeData;

    void onAfterLoad() override { customizeData.OnAfterDeserialize(*this); }

protected:
    virtual void OnShow(const Any& args);
    virtual Routine OnShowSync(Any args);
    virtual void OnHide();

public:
    REFLECT_DERIVED(HotTablePage, PageWithTab, parent, customizeData, refType, OnEvent, pageType,
                    Show, Hide)
};

/// Names a page in the list of its panel.
struct HotPageData {
    Ptr<HotTablePage> Get() const { return page.get(); }
    void Set(Ptr<HotTablePage> page) { this->page = page; }

    Ref<HotTablePage> page;
    REFLECT(HotPageData, page, Get, Set)
};

/// A panel with tabs that is written in the hot-fix assembly. Beside what every hot panel hears,
/// its object is asked "OnPreChange" with the clicked page, false refuses, and hears "OnShowPage"
/// and "OnHidePage". It opens with its first page, unless "Show" calls ShowType.
class HotTablePanel : public UIHotPanel, public TabbedPages<HotPageData> {
public:
    /// By the index of the page or by its type. Without such a type the first page is shown.
    void ShowType(const Any& page, const Any& args);
    Routine ShowPage(std::string pageType, Any args);
    std::vector<HotPageData> GetPageList() const;

    StateToggleInfo stateToggleInfo; // the tabs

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
    REFLECT_DERIVED(HotTablePanel, UIHotPanel, PageList, Current, CurrentPage, ShowType, ShowPage,
                    Get, GetShowPage, GetPageList)
};

} // namespace TQ::UI
