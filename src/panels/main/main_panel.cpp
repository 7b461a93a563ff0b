/*
 * Runs the main screen as a horizontal strip of pages with a row of tabs. A tab press or the end
 * of a drag goes to TurnTo, which settles currentIndex and starts a glide to that page. While the
 * strip moves, onUpdate shows the pages around it, and when the glide is over it hides all but the
 * current one. currentIndex changes only to pages that IsOpen accepts, so a locked target makes
 * the strip glide back.
 */
#include "panels/main/main_panel.h"

#include "battle/battle_data_base.h"
#include "battle/battle_mgr.h"
#include "engine/reflection/adapt.h"
#include "modules/store/store_score_module.h"
#include "ui/dialogs/dialog_panel.h"

namespace TQ::UI {

static constexpr int32_t PAGE_WIDTH = 750;
static constexpr float MARKER_WAY = 600; // from the first tab to the last
static constexpr float GLIDE_TIME = 0.2f;

static int32_t lastPage(const MainPanel& main)
{
    return int32_t(main.subPanels.size()) - 1;
}

static float placeOf(const MainPanel& main)
{
    return main.scrollArea->normalizedPosition().x;
}

void MainPanel::OnInit()
{
    HOTFIX(OnInit);
    Ref self(this);
    // Each handler captures its own copy of index; a reference would dangle once the loop is over.
    for (int32_t index = 0; auto& page : subPanels) {
        page->Init();
        if (page->button)
            page->button->onClick.add([self, index] {
                if (self->IsOpen(index))
                    self->toggle->Select(index);
            });
        ++index;
    }
    scrollArea->onBegonDrag = [self] { self->OnBeginDrag(); };
    scrollArea->onEndDrag_ = [self] { self->OnEndDrag(); };
    scrollArea->onValueChanged.add([self](Vector2 at) { self->OnScrollRectChange(at); });
    toggle->OnSelectChange = [self](auto& tab, int32_t index) { self->OnSelectChange(tab, index); };
    toggle->OnPreChange = [self](auto& tab, int32_t index) {
        return self->OnPreChange(tab, index);
    };
    LayOutPages();
}

// Places the pages side by side by their centres: with pages 750 wide, x is 375, 1125, 1875 and so
// on. It must run once only, because it multiplies the root's own width by the number of pages and
// a second run would multiply it again.
void MainPanel::LayOutPages()
{
    HOTFIX(LayOutPages);
    float x = PAGE_WIDTH / 2;
    for (auto& page : subPanels) {
        page->pageRect()->setAnchoredPosition({x, 0});
        x += page->pageRect()->sizeDelta().x;
    }
    Vector2 size = pageRoot->rect()->sizeDelta();
    pageRoot->rect()->setSizeDelta({size.x * float(subPanels.size()), size.y});
}

void MainPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    using enum BadgeType;
    hidePanel("LoginPanel");
    auto mode = fit<ShowMode>(args);
    auto index = int32_t(mode ? *mode : ShowMode::Challege);
    // Jumps to the requested page without a glide, even if that page is locked.
    scrollArea->setHorizontal(GetProgressByScrollRect(index));
    if (IsOpen(index))
        SetBtnEffect(currentIndex = index);
    else
        TurnTo(index); // glides back to the page before
    // currentIndex may differ from the requested index here, when TurnTo has refused a locked
    // page.
    ShowSubPanel(currentIndex);
    start(CountDown(
        {ShopUITreasureBoxFree, BarrackUICanGetFreeCard, MainUIBarrack, PartnerAdventure}));
    BattleMgr::instance->endReports.SendAgain();
    // The score panel is considered only if no saved battle was offered, so the two do not open
    // together.
    if (!OfferSavedBattle() && StoreScoreModule::instance->IsShowStoreScorePanel())
        showPanel("StorescorePanel");
}

void MainPanel::OnHide()
{
    HOTFIX(OnHide);
    // Ends both the glide and the drag, so that onUpdate does not show pages again after they are
    // hidden here.
    StopScroll();
    isDraging = false;
    for (auto& page : subPanels)
        page->Hide();
}

bool MainPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    return false;
}

bool MainPanel::OfferSavedBattle()
{
    HOTFIX(OfferSavedBattle);
    auto saved = BattleDataBase::ReaderCache();
    if (!saved)
        return false;
    auto question = DialogPanel::instance->ShowDoubleBtn(
        Lang::To("关卡"), Lang::To("检测到有上次未完成的战斗，是否继续？"),
        [saved] { BattleMgr::instance->Begin(saved); }, [saved] { saved->DeleteTemp(); });
    question->closeWith(&showing);
    return true;
}

Routine MainPanel::CountDown(std::vector<BadgeType> types)
{
    HOTFIX(CountDown, types);
    return repeated(1, [types] {
        std::ranges::for_each(types, BadgeManager::UpdateBadge);
        return true;
    });
}

// The tabs

bool MainPanel::IsOpen(int32_t index) const
{
    HOTFIX(IsOpen, index);
    // A negative index turns into a huge size_t, so this one comparison rejects both ends.
    if (size_t(index) >= toggle->list.size())
        return false;
    // The lock itself learns of its feature only after the panel's show step.
    auto lock = toggle->list[size_t(index)]->get<ModuleOpenWithLock>();
    // A tab without a lock component counts as open.
    return !lock || lock->isCanOpen();
}

bool MainPanel::OnPreChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnPreChange, tab, index);
    return IsOpen(index);
}

void MainPanel::OnSelectChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnSelectChange, tab, index);
    TurnTo(index);
}

void MainPanel::TurnTo(int32_t index)
{
    HOTFIX(TurnTo, index);
    SetScrollRectValue(index);
    SetBtnEffect(currentIndex);
    // SetScrollRectValue leaves currentIndex alone for a locked page, and this mismatch is how the
    // refusal is noticed.
    if (index != currentIndex)
        toast("角色等级不足");
}

void MainPanel::SetBtnEffect(int32_t index)
{
    HOTFIX(SetBtnEffect, index);
    toggle->Select(index);
    UpdateBadges();
    btnBg->SetState(index);
}

void MainPanel::UpdateBadges()
{
    HOTFIX(UpdateBadges);
    for (int32_t index = 0; auto& marker : badges) {
        auto badge = cast<MainMenuBadge>(marker->Badge().get());
        // The increment is in the first operand, so it runs for skipped markers too and badges
        // stay in step with the tabs.
        if (!IsOpen(index++) || !badge)
            continue;
        badge->Mode = ShowMode(currentIndex);
        marker->UpdateBadge();
    }
}

// The strip

float MainPanel::GetProgressByScrollRect(int32_t index) const
{
    // Needs at least two pages. With five, page 2 lies at 2 / 4 = 0.5.
    HOTFIX(GetProgressByScrollRect, index);
    return float(index) / float(lastPage(*this));
}

// Splits a scroll position into the page at the left and the units scrolled past it. With five
// pages, 0.3125 gives 1.25 pages: index 1, section 187. Positions below zero count as zero, but
// those above one can exceed the last page, so OnEndDrag clamps.
MainPanel::Place MainPanel::GetIndex(float position) const
{
    HOTFIX(GetIndex, position);
    float pages = float(lastPage(*this)) * std::max(position, 0.0f);
    auto index = int32_t(pages);
    return {index, int32_t((pages - float(index)) * PAGE_WIDTH)};
}

void MainPanel::SetScrollRectValue(int32_t index)
{
    HOTFIX(SetScrollRectValue, index);
    if (IsOpen(index))
        currentIndex = index;
    StopScroll();
    // The start is copied now, so the glide begins where the strip stands, also in the middle of a
    // drag or an earlier glide.
    tweenScroll = tween::value([from = placeOf(*this)] { return from; },
                               [strip = scrollArea](float at) {
                                   if (strip)
                                       strip->setHorizontal(at);
                               },
                               GetProgressByScrollRect(currentIndex), GLIDE_TIME);
}

void MainPanel::StopScroll()
{
    HOTFIX(StopScroll);
    // The member is emptied before the kill, and a glide stopped this way does not reach DragEnd
    // through onUpdate.
    if (auto running = std::exchange(tweenScroll, {}))
        running->kill();
}

void MainPanel::OnScrollRectChange(Vector2 position)
{
    HOTFIX(OnScrollRectChange, position);
    maskBtn->rect()->setAnchoredPosition({position.x * MARKER_WAY, 0});
}

void MainPanel::OnBeginDrag()
{
    HOTFIX(OnBeginDrag);
    StopScroll();
    isDraging = true;
    dragStartPosition = placeOf(*this);
}

void MainPanel::OnEndDrag()
{
    HOTFIX(OnEndDrag);
    isDraging = false;
    scrollArea->stopMovement();
    float place = placeOf(*this);
    auto [index, section] = GetIndex(place);
    // The threshold is measured in the direction of the drag. If it were 100, a forward drag would
    // turn the page from section 100 on, while a backward drag would go to the left page once
    // section is below 650.
    bool isLeftOne = place >= dragStartPosition ? section < spaceThreshold
                                                : spaceThreshold < PAGE_WIDTH - section;
    TurnTo(std::clamp(isLeftOne ? index : index + 1, 0, lastPage(*this)));
}

// Does nothing while the strip rests. After a glide has ended, the tween is dropped first, so
// DragEnd runs once for it.
void MainPanel::onUpdate()
{
    HOTFIX(onUpdate);
    if (!isDraging && !tweenScroll)
        return;
    Draging(GetIndex(placeOf(*this)).index);
    if (!tweenScroll || tweenScroll->isRunning())
        return;
    tweenScroll.reset();
    DragEnd(currentIndex);
}

void MainPanel::ShowSubPanel(int32_t index)
{
    HOTFIX(ShowSubPanel, index);
    if (size_t(index) < subPanels.size())
        subPanels[size_t(index)]->Show();
}

void MainPanel::Draging(int32_t index)
{
    HOTFIX(Draging, index);
    // Neighbours beyond either end are passed on as they are, since ShowSubPanel ignores them.
    // During movement this repeats on every update, so Show is called again on pages already
    // visible.
    for (int32_t near : {index, index + 1, index - 1})
        ShowSubPanel(near);
}

// The loop indexes subPanels directly, and its bound from lastPage keeps it in range.
void MainPanel::DragEnd(int32_t index)
{
    HOTFIX(DragEnd, index);
    for (int32_t other = 0; other <= lastPage(*this); ++other)
        if (other != index)
            subPanels[size_t(other)]->Hide();
    UpdateBadges();
}

// This page adds no work of its own to the three steps; each holds just its HOTFIX line.
void SocialPage::OnInit()
{
    HOTFIX(OnInit);
}

void SocialPage::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
}

void SocialPage::OnHide()
{
    HOTFIX(OnHide);
}

} // namespace TQ::UI
