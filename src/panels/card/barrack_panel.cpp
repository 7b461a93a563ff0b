/*
 * Switches between the four card pages and keeps the open one up to date. A tab change, whether by
 * button or by the number passed on showing, ends in OnTabChanged, which shows one page and hides
 * the others. Events from the barrack go to the open page.
 */
#include "panels/card/barrack_panel.h"

#include "panels/widgets/tabs.h"

namespace TQ::UI {

/// The first page unless it is told.
static int32_t tabOf(const Any& args)
{
    // The number isn't checked against the range of Tab.
    return args.type().isNumber() ? args.number<int32_t>() : BarrackPanel::Suits;
}

void BarrackPanel::OnInit()
{
    HOTFIX(OnInit);
    cardSuitPage->OnInit();
    cardPackPage->OnInit();
    cardStorePage->OnInit();
    cardGetPage->OnInit();
    bindTabs(tabs, {cardSuitBtn, cardPackBtn, cardStoreBtn, cardGetBtn}, Suits, OpenTab::ShowsAnew);
    tabs->onStateChange.add([self = Ref(this)] { self->OnTabChanged(); });
}

void BarrackPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    Event.Subscribe(EventID::UpdateBarrackSuits, [self = Ref(this)] { self->OnCardsChanged(); });
    Event.Subscribe(EventID::UpdateBarrackLog, [self = Ref(this)] {
        // Skipping the update on other pages loses nothing, as the hiring page renews its log
        // whenever it is shown.
        if (self->tabs->CurrentState() == Hiring)
            self->cardGetPage->UpdateLog();
    });
    tabs->SetState(tabOf(args)); // also the one of last time, whose numbers and clocks are old
}

void BarrackPanel::OnRefresh(const Any& args)
{
    HOTFIX(OnRefresh, args);
    tabs->CurrentState(tabOf(args));
}

void BarrackPanel::OnTabChanged()
{
    HOTFIX(OnTabChanged);
    int32_t tab = tabs->CurrentState();
    // Every page gets a call at each change, even one that is already hidden, and OnCardsChanged
    // shows the open page a second time. So OnShow and OnHide of a page must bear being repeated.
    auto turn = [tab](int32_t own, auto& page) {
        if (tab == own)
            page->OnShow();
        else
            page->OnHide();
    };
    turn(Suits, cardSuitPage);
    turn(Pack, cardPackPage);
    turn(Store, cardStorePage);
    turn(Hiring, cardGetPage);
}

void BarrackPanel::OnCardsChanged()
{
    HOTFIX(OnCardsChanged);
    if (tabs->CurrentState() == Pack)
        cardPackPage->UpdatePackList(); // keeps the chosen quality
    else
        OnTabChanged();
}

} // namespace TQ::UI
