/*
 * Runs tabbed panels whose pages are written in hot-fix types: a page passes its life cycle on by
 * method name to its hot object, and the panel decides which page is current. Initialising goes
 * page by page, collects the tab buttons, and only then binds the tabs. A tab click or a call by
 * type or index ends in turnTo, which settles the current page before that page's own Show runs.
 * Hiding the panel forgets the current page.
 */
#include "ui/panels/hot_table_panel.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

// The page

Routine HotTablePage::Init(HotTablePanel& panel)
{
    HOTFIX(Init, panel);
    parent = &panel;
    object().setActive(false);
    refType().InvokeMethod("Init", panel.refType().instance);
    return hotRoutine(refType().TryInvokeMethod("InitSync"));
}

Routine HotTablePage::Show(Any args)
{
    HOTFIX(Show, args);
    object().setActive(true);
    OnShow(args);
    return OnShowSync(std::move(args));
}

void HotTablePage::Hide()
{
    HOTFIX(Hide);
    // Turning to a page hides the others whether they were shown or not, so an inactive page has
    // to leave here. Otherwise its hot object would hear "Hide" without a "Show" before it.
    if (!object().activeSelf())
        return;
    OnHide();
    object().setActive(false);
}

void HotTablePage::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    refType().InvokeMethod("Show", args);
}

Routine HotTablePage::OnShowSync(Any args)
{
    HOTFIX(OnShowSync, args);
    return hotRoutine(refType().TryInvokeMethod("ShowSync", args));
}

void HotTablePage::OnHide()
{
    HOTFIX(OnHide);
    refType().TryInvokeMethod("Hide");
}

void HotTablePage::OnEvent(const std::string& name)
{
    HOTFIX(OnEvent, name);
    refType().InvokeMethod("OnEvent", name);
}

std::string HotTablePage::pageType() const
{
    HOTFIX(pageType);
    return std::string(shortName(refType().type.fullName));
}

// The panel

Routine HotTablePanel::OnInitSync()
{
    HOTFIX(OnInitSync);
    dropMissing(*this);
    return init(this);
}

Routine HotTablePanel::init(Ref<HotTablePanel> self)
{
    for (size_t i = 0; i < self->PageList.size(); ++i) {
        Ref<HotTablePage> page = self->PageList[i].Get();
        co_await attended(self, [&] { return page->Init(*self); });
        // Tabs are added in the order of PageList, so the index that a tab reports is also the
        // index of its page. The handlers below rely on that.
        self->stateToggleInfo.list.push_back(page->ToggleBtn());
    }
    // Only after the loop is the list of tabs complete for its Init.
    self->bindTabs();
    co_await self->UIHotPanel::OnInitSync();
}

void HotTablePanel::bindTabs()
{
    HOTFIX(bindTabs);
    stateToggleInfo.OnSelectChange = [this](auto& tab, int32_t i) { OnSelectChange(tab, i); };
    stateToggleInfo.OnPreChange = [this](auto& tab, int32_t i) { return OnPreChange(tab, i); };
    stateToggleInfo.Init();
}

bool HotTablePanel::OnPreChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnPreChange, tab, index);
    // Only an answer equal to false refuses the tab.
    return refType().TryInvokeMethod("OnPreChange", PageList[size_t(index)].page) != Any(false);
}

void HotTablePanel::OnSelectChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnSelectChange, tab, index);
    // Must come before ShowType: until turnTo makes another page current, GetShowPage still
    // answers the one that is being left.
    if (auto left = GetShowPage())
        OnHidePage(*left);
    ShowType(PageList[size_t(index)].Get()->pageType(), {});
}

void HotTablePanel::OnShowPage(HotTablePage& page)
{
    HOTFIX(OnShowPage, page);
    refType().TryInvokeMethod("OnShowPage", Ref(&page));
}

void HotTablePanel::OnHidePage(HotTablePage& page)
{
    HOTFIX(OnHidePage, page);
    refType().TryInvokeMethod("OnHidePage", Ref(&page));
}

void HotTablePanel::ShowType(const Any& page, const Any& args)
{
    HOTFIX(ShowType, page, args);
    auto index = page.number<size_t>();
    // With three pages, 1 gives the type of the second page, while 3 is out of range and gives an
    // empty name, which is left to turnTo.
    std::string type = page.kind() == Kind::Text ? page.text()
                       : index < PageList.size() ? PageList[index].Get()->pageType()
                                                 : "";
    start(ShowPage(std::move(type), args), "ShowPage");
}

Routine HotTablePanel::ShowPage(std::string pageType, Any args)
{
    HOTFIX(ShowPage, pageType, args);
    return showPage(this, std::move(pageType), std::move(args));
}

Routine HotTablePanel::showPage(Ref<HotTablePanel> self, std::string pageType, Any args)
{
    // The page is chosen before the first wait. A panel without pages gets null here and the
    // routine ends at once.
    if (Ref<HotTablePage> page = self->turnTo(shortName(pageType)))
        co_await attended(self, [&] { return page->Show(std::move(args)); });
}

/// Without such a page to the first.
Ptr<HotTablePage> HotTablePanel::turnTo(std::string_view pageType)
{
    HOTFIX(turnTo, pageType);
    Ptr<HotTablePage> page = choose(pageType, [](HotTablePage& other) {
        other.ToggleBtn()->SetCurrentState(0, false);
        other.Hide();
    });
    if (!page && PageList.empty())
        return nullptr;
    // With pages A and B, asking for C finds nothing and makes A current.
    makeCurrent(page ? *page : *PageList[0].Get());
    OnShowPage(*GetShowPage());
    return GetShowPage();
}

std::vector<HotPageData> HotTablePanel::GetPageList() const
{
    HOTFIX(GetPageList);
    return PageList;
}

Routine HotTablePanel::OnShowSync(Any args)
{
    HOTFIX(OnShowSync, args);
    return show(this, std::move(args));
}

Routine HotTablePanel::show(Ref<HotTablePanel> self, Any args)
{
    Ref run(&self->showing);
    co_await self->ShowPage(self->CurrentPage, args);
    // The panel may have been hidden while its page was still showing itself; then the base must
    // not go on with a showing that is over.
    if (run)
        co_await self->UIHotPanel::OnShowSync(args);
}

void HotTablePanel::OnHide()
{
    HOTFIX(OnHide);
    // The page is hidden while Current still names it. CurrentPage is cleared as well, because
    // show starts from that name.
    if (auto page = GetShowPage())
        page->Hide();
    Current = {};
    CurrentPage.clear();
    UIHotPanel::OnHide();
}

} // namespace TQ::UI
