/*
 * Lets the player browse the chapters of one difficulty, shows the rewards and the lock state of
 * the one in the middle, and notes the choice in the challenge cache. OnShow brings up the tab of
 * the cached difficulty, and a change of tab refills the list through RefreshChapterList. That
 * method and the end of a snap both lead to ShowChapter, which sets curIndex; Centred turns
 * curIndex back into a chapter for the details and for the commit. The difficulty goes into the
 * cache as soon as a tab is chosen, the chapter only on commit.
 */
#include "panels/modes/chapter_select_panel.h"

#include "modules/dungeon/challenge_cache_data.h"
#include "modules/dungeon/dungeon_module.h"
#include "modules/icon/item_icon_factory.h"
#include "panels/modes/common.h"
#include "ui/panels/ui_system.h"
#include "ui/widgets/helper.h"

namespace TQ::UI {

using Config::ChapterDifficult;
using Config::DungeonChapterConfigLO;
using Cache = PCD<ChallengeCacheData>;

void ChapterListItemViewsHolder::CollectViews()
{
    HOTFIX(CollectViews);
    nameTxt = Helper::FindComnpnent<Text>(*root, "nameTxt", true);
    infoTxt = Helper::FindComnpnent<Text>(*root, "infoTxt", true);
    descTxt = Helper::FindComnpnent<Text>(*root, "descTxt", true);
    icon = Helper::FindComnpnent<Image>(*root, "icon", true);
    // The grey effect is a component of the same "icon" object as the image above, so both are
    // looked up under one name.
    iconGrayObj = Helper::FindComnpnent<GreyObject>(*root, "icon", true);
}

void ChapterListItemViewsHolder::SetData(const ChapterPtr& chapter)
{
    HOTFIX(SetData, chapter);
    Data = chapter;
    nameTxt->setText(titleOf(*chapter));
    infoTxt->setText(Lang::To("章节长度：{0}", lengthOf(*chapter)));
    descTxt->setText(chapter->desc);
    iconGrayObj->setEnabled(!DungeonModule::instance->IsCanEnter(chapter->id));
    Helper::SetSprite(icon.get(), chapter->icon, true);
}

void ChapterRewardComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    itemIcon->SetData(recordOf<IIconData>(item));
}

void ChapterSelectPanel::OnInit()
{
    HOTFIX(OnInit);
    chapterTileView->Init();
    snapper->onSnapEnded.add([self = Ref(this)] { self->OnSelectChapter(); });
    rewardTileView->Init();
    onClick(commitBtn, this, &ChapterSelectPanel::OnCommitBtnClick);
    difficultyTgl->OnSelectChange = [self = Ref(this)](auto& tab, int32_t index) {
        self->OnSelectChange(tab, index);
    };
}

void ChapterSelectPanel::OnShow(const Any& args)
{
    HOTFIX(OnShow, args);
    UISystem::instance->HidePanel("MainPanel", false);
    auto& type = Cache::data().currentType;
    // The cast turns a negative value into a huge one, so a single test catches both ends: with
    // three tabs, -1 and 3 both fall back to EASY. As `type` is a reference, the fallback also
    // lands in the cache.
    if (size_t(type) >= difficultyTgl->list.size())
        type = ChapterDifficult::EASY;
    // If the tab already stands there, the list is filled directly; otherwise the selection does
    // it by way of OnSelectChange.
    if (difficultyTgl->Select() == int32_t(type))
        RefreshChapterList(type);
    else
        difficultyTgl->Select(int32_t(type));
}

void ChapterSelectPanel::OnSelectChange(StateRoot& tab, int32_t index)
{
    HOTFIX(OnSelectChange, tab, index);
    // RefreshChapterList compares its type with the cached one. Were the cache written first, the
    // two would always agree, and a chosen chapter of this difficulty would be kept instead of
    // moving on to the next one to be played.
    RefreshChapterList(ChapterDifficult(index)); // while the cache still tells the one before
    Cache::data().currentType = ChapterDifficult(index);
}

/// It opens at the chosen chapter; a change of the difficulty leads to the next one to be played.
void ChapterSelectPanel::RefreshChapterList(ChapterDifficult type)
{
    HOTFIX(RefreshChapterList, type);
    // A difficulty without a group gives an empty list, and then no chapter is shown.
    auto group = DungeonChapterConfigLO::GetDifficult(type);
    auto chapters = group ? group->configs : std::vector<ChapterPtr>();
    auto indexOf = [&](int32_t id) {
        auto at = std::ranges::find(chapters, id, &DungeonChapterConfigLO::id);
        return at == chapters.end() ? -1 : int32_t(at - chapters.begin());
    };
    int32_t target = Cache::data().chapter;
    // The cached chapter may belong to another difficulty, so it counts only if it is in this
    // list. Otherwise the module supplies the target.
    if (type != Cache::data().currentType || indexOf(target) < 0)
        DungeonModule::instance->GetDifficcultyUnlockProgress(type, target);
    chapterTileView->SetItems(chapters);
    if (!chapters.empty())
        chapterTileView->jumpTo(indexOf(target));
    // Called directly, so that the details don't wait for a snap to end. With an empty list the
    // index is -1.
    ShowChapter(indexOf(target));
}

void ChapterSelectPanel::OnSelectChapter()
{
    HOTFIX(OnSelectChapter);
    ShowChapter(chapterTileView->nearestRow(0.5f));
}

ChapterPtr ChapterSelectPanel::Centred() const
{
    HOTFIX(Centred);
    auto& chapters = chapterTileView->Data.items();
    // An index of -1 becomes larger than any size through the cast, so it gives null just like one
    // past the end.
    return size_t(curIndex) < chapters.size() ? chapters[size_t(curIndex)] : nullptr;
}

void ChapterSelectPanel::ShowChapter(int32_t index)
{
    HOTFIX(ShowChapter, index);
    curIndex = index;
    auto chapter = Centred();
    // This comes before the null check because it also empties the rewards when there is no
    // chapter; what follows needs one.
    RefreshRewardList(chapter);
    if (!chapter)
        return;
    lockTips->setText(Lang::To("通关{0}解锁", GetLockTipsStr(*chapter)));
    unlockState->SetState(DungeonModule::instance->IsCanEnter(chapter->id) ? 0 : 1);
}

std::string ChapterSelectPanel::GetLockTipsStr(const DungeonChapterConfigLO& chapter)
{
    HOTFIX_STATIC(GetLockTipsStr, chapter);
    std::string names;
    // Ids without a record are skipped. The line break goes before every name but the first, so A
    // and B give "A\nB", and a chapter without predecessors gives an empty text.
    for (int32_t id : chapter.preChapterIds)
        if (auto before = DungeonChapterConfigLO::TryGetValue(id))
            names += (names.empty() ? "" : "\n") + std::string(before->name);
    return names;
}

void ChapterSelectPanel::RefreshRewardList(ChapterPtr chapter)
{
    HOTFIX(RefreshRewardList, chapter);
    std::vector<IconDataPtr> icons;
    if (chapter)
        for (auto& reward : chapter->travelReward)
            icons.push_back(ItemIconFactory::Create(reward));
    rewardTileView->SetDatas(icons);
}

std::string ChapterSelectPanel::GetDifficultyStr(ChapterDifficult type) const
{
    HOTFIX(GetDifficultyStr, type);
    switch (type) {
    case ChapterDifficult::EASY:
        return Lang::To("普通");
    case ChapterDifficult::ELITE:
        return Lang::To("精英");
    case ChapterDifficult::EPIC:
        return Lang::To("史诗");
    }
    return filled("{0}", type);
}

void ChapterSelectPanel::OnCommitBtnClick()
{
    HOTFIX(OnCommitBtnClick);
    // While the list moves, curIndex is still the chapter of the last rest, so a commit now would
    // take that one and not the one the player sees.
    if (snapper->isMoving()) // the player doesn't know yet what it would take
        return;
    // With no chapter in the middle the cached one stays, and the panel closes all the same.
    if (auto chapter = Centred())
        Cache::data().chapter = chapter->id;
    OnCloseBtnClick();
}

bool ChapterSelectPanel::OnEscapeKey()
{
    HOTFIX(OnEscapeKey);
    OnCloseBtnClick();
    return true;
}

/// Without an argument the main screen opens at the challenge page.
void ChapterSelectPanel::OnCloseBtnClick()
{
    HOTFIX(OnCloseBtnClick);
    Hide(true);
    // Brings back the main screen that OnShow has hidden. Commit and escape both pass through
    // here, so neither leaves the player without a screen.
    UISystem::instance->ShowPanel("MainPanel", {}, false);
}

void ChapterSelectPanel::OnHide()
{
    HOTFIX(OnHide);
    Cache::Save();
}

} // namespace TQ::UI
