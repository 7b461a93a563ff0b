/*
 * Runs a panel whose pages are chosen by tabs, and the life of each page. The panel first prepares
 * its pages one after the other and then binds the tabs; a click, a call of Show or the opening of
 * the panel all end in turnTo, which hides the other pages and makes the wanted one current. A
 * page's state decides which calls count, and a renewed run stops a showing that a hide has
 * overtaken.
 */
#include "ui/panels/table_panel.h"

#include "engine/reflection/hotfix.h"

namespace TQ::UI {

// The page

Routine TablePage::Init(TablePanel& panel)
{
    HOTFIX(Init, panel);
    parent = &panel;
    return init(this);
}

Routine TablePage::init(Ref<TablePage> self)
{
    self->OnInitSync();
    co_await self->OnInit();
    self->state = State::Inited;
}

Routine TablePage::Show(Any args)
{
    HOTFIX(Show, args);
    // A page that is still being prepared, or is already showing or shown, ignores the call; its
    // new arguments are dropped.
    if (state != State::Inited && state != State::Hide)
        return {};
    return show(this, std::move(args));
}

Routine TablePage::show(Ref<TablePage> self, Any args)
{
    // Hide renews showing_, which empties this reference. The loop then stops, and the late
    // routine can't turn the state from Hide back to Showed.
    Ref run(&self->showing_);
    self->beginShow(args);
    Routine rest = self->OnShowSync(std::move(args));
    while (run && rest.step())
        co_await nextFrame;
    if (run)
        self->state = State::Showed;
}

void TablePage::beginShow(const Any& args)
{
    HOTFIX(beginShow, args);
    state = State::Showing;
    object().setActive(true);
    OnShow(args);
}

void TablePage::Hide()
{
    HOTFIX(Hide);
    if (state == State::Initing || state == State::Hide)
        return;
    // The state changes before OnHide, so a Hide called from there returns at once.
    state = State::Hide;
    showing_.renew();
    OnHide();
    object().setActive(false);
    Event.Release();
}

void TablePage::ToggleBtn(Ptr<StateRoot> tab)
{
    HOTFIX(ToggleBtn, tab);
    stateRoot = tab;
}

// The panel

Routine TablePanel::OnInitSync()
{
    HOTFIX(OnInitSync);
    stateToggle = &object().getOrAdd<StateToggle>();
    stateToggle->startSelect = -1;
    stateToggle->setEnabled(false); // the panel fills and binds it
    // Missing pages must go before the set-up, because the code after it follows each record's
    // pointer without a check.
    dropMissing(*this);
    return initPages(this);
}

Routine TablePanel::initPages(Ref<TablePanel> self)
{
    for (size_t i = 0; i < self->PageList.size(); ++i) {
        Ref<TablePage> page = self->PageList[i].Get();
        // A step that fails ends the preparation of this page only. That page keeps the state
        // Initing, in which Show and Hide do nothing, and the loop goes on to the next.
        co_await attended(self, [&] { return page->Init(*self); });
        page->object().setActive(false);
        // One tab is added for each record, in the order of PageList, since the callbacks use the
        // tab's index to look up the page there.
        self->stateToggle->list.push_back(page->ToggleBtn());
    }
    self->bindTabs();
}

void TablePanel::bindTabs()
{
    HOTFIX(bindTabs);
    stateToggle->OnSelectChange = [this](auto& tab, int32_t i) { OnSelectChange(tab, i); };
    stateToggle->OnPreChange = [this](auto&, int32_t i) {
        return OnPreChange(*PageList[size_t(i)].Get());
    };
    stateToggle->Init();
}

void TablePanel::OnSelectChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnSelectChange, tab, index);
    // OnHidePage is heard only on this path; turnTo and OnHide hide pages without calling it.
    if (auto left = GetShowPage())
        OnHidePage(*left);
    Show(PageList[size_t(index)].Get()->pageType(), {});
}

void TablePanel::Show(std::string_view pageType, const Any& args)
{
    HOTFIX(Show, pageType, args);
    start(ShowPage(std::string(pageType), args), "ShowPage");
}

Routine TablePanel::ShowPage(std::string pageType, Any args)
{
    HOTFIX(ShowPage, pageType, args);
    return showPage(this, std::move(pageType), std::move(args));
}

Routine TablePanel::showPage(Ref<TablePanel> self, std::string pageType, Any args)
{
    if (Ref<TablePage> page = self->turnTo(pageType))
        co_await page->Show(std::move(args));
}

Ptr<TablePage> TablePanel::turnTo(std::string_view pageType)
{
    HOTFIX(turnTo, pageType);
    Ptr<TablePage> page = choose(pageType, [](TablePage& other) {
        other.SetVisible(false);
        other.Hide();
    });
    if (!page)
        return nullptr;
    makeCurrent(*page);
    OnShowPage(*page);
    return page;
}

void TablePanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Show(CurrentPage, true);
}

Routine TablePanel::OnShowSync(Any args)
{
    HOTFIX(OnShowSync, args);
    return ShowPage(CurrentPage, std::move(args));
}

void TablePanel::OnHide()
{
    HOTFIX(OnHide);
    auto page = GetShowPage();
    if (!page)
        return;
    // The type is noted before Current is emptied, so that OnShowSync can ask for the same page at
    // the next opening.
    CurrentPage = page->pageType();
    page->Hide();
    Current = {};
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::TablePanel);
DESCRIBE(TQ::UI::TablePage);
