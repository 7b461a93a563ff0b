#pragma once
#include "ui/panels/tabbed_pages.h"
#include "ui/panels/ui_panel_base.h"

namespace TQ::UI {

class TablePanel;

/// One page of a panel with tabs. It is prepared once, then shown and hidden.
class TablePage : public PageWithTab {
public:
    enum class State : int32_t { Initing, Inited, Showing, Showed, Hide };

    Routine Init(TablePanel& panel);
    /// Nothing happens while it is shown.
    Routine Show(Any args);
    virtual void Hide();

    /// What the page is called for.
    virtual std::string pageType() const { return object().name(); }
    using PageWithTab::ToggleBtn;
    void ToggleBtn(Ptr<StateRoot> tab);

    Ref<TablePanel> parent;
    EventAgent Event; // ends with every hide
    State state = State::Initing;

protected:
    virtual void OnInitSync() {}
    virtual Routine OnInit() { return {}; }
    virtual void OnShow(const Any&) {}
    virtual Routine OnShowSync(Any) { return {}; } // ends when the page is hidden
    virtual void OnHide() {}

private:
    static Routine init(Ref<TablePage> self);
    static Routine show(Ref<TablePage> self, Any args);
    void beginShow(const Any& args);

    Run showing_;

public:
    REFLECT_DERIVED(TablePage, PageWithTab, parent, Event, state, Show, Hide)
};

/// Names a page in the list of its panel.
struct PageData {
    Ptr<TablePage> Get() const { return page.get(); }
    void Set(Ptr<TablePage> page) { this->page = page; }

    Ref<TablePage> page;
    REFLECT(PageData, page, Get, Set)
};

/// A panel that shows one of several pages, chosen by tabs. It opens again with the page with which
/// it was hidden; the first one is whatever `CurrentPage` names.
class TablePanel : public UIPanelBase, public TabbedPages<PageData> {
public:
    void Show(std::string_view pageType, const Any& args);
    /// Without such a page none is shown.
    Routine ShowPage(std::string pageType, Any args);

    using TabbedPages::Get;
    template <class Page>
    Ptr<Page> Get() const
    {
        for (auto& record : PageList)
            if (auto found = cast<Page>(record.Get()))
                return found;
        return nullptr;
    }

    Ref<StateToggle> stateToggle; // the tabs, on the panel's own object

protected:
    void OnInit() override {}
    void OnShow(const Any& args) override;
    Routine OnInitSync() override;
    Routine OnShowSync(Any args) override;
    void OnHide() override;

    /// Whether a click may lead to the page.
    virtual bool OnPreChange(TablePage&) { return true; }
    virtual void OnSelectChange(StateRoot& tab, int32_t index);
    virtual void OnShowPage(TablePage&) {}
    virtual void OnHidePage(TablePage&) {}

private:
    static Routine initPages(Ref<TablePanel> self);
    static Routine showPage(Ref<TablePanel> self, std::string pageType, Any args);
    void bindTabs();
    Ptr<TablePage> turnTo(std::string_view pageType);

public:
    REFLECT_DERIVED(TablePanel, UIPanelBase, PageList, Current, CurrentPage, GetShowPage)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::TablePanel);
DESCRIBED_ONCE(TQ::UI::TablePage);
