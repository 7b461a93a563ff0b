#pragma once
#include "config/records/combat/dungeon.h"
#include "panels/widgets/common_icon.h"
#include "ui/state/state_toggle.h"
#include "ui/widgets/basic_list_adapter.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

using ChapterPtr = Ptr<const Config::DungeonChapterConfigLO>;

/// One chapter of the list; grey while it is locked.
class ChapterListItemViewsHolder : public MyListItemViewsHolder<ChapterPtr> {
public:
    void CollectViews() override;
    void SetData(const ChapterPtr& chapter) override;

    ChapterPtr Data = nullptr;
    Ref<Text> nameTxt, infoTxt, descTxt;
    Ref<Image> icon;
    Ref<GreyObject> iconGrayObj;
};

class ChapterListAdapter : public BasicListAdapter<ChapterPtr, ChapterListItemViewsHolder> {
    using Base = BasicListAdapter<ChapterPtr, ChapterListItemViewsHolder>;
    REFLECT_DERIVED(ChapterListAdapter, Base)
};

/// The row of an IconDataPtr.
class ChapterRewardComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    REFLECT_DERIVED(ChapterRewardComponent, ItemComponentBase, itemIcon)
};

/// Lets the player choose the chapter of the challenge page. It stands in for the main screen.
class ChapterSelectPanel : public UIPanelBase {
public:
    bool OnEscapeKey() override;
    std::string GetDifficultyStr(Config::ChapterDifficult type) const;

    Ref<StateToggle> difficultyTgl; // by ChapterDifficult
    Ref<ChapterListAdapter> chapterTileView;
    Ref<ScrollAdapter> snapper; // tells when the list has come to rest
    Ref<ItemTileView> rewardTileView;
    Ref<Text> lockTips;
    Ref<StateRoot> unlockState; // 1: locked
    Ref<Button> commitBtn;
    int32_t curIndex = -1; // of the chapter in the middle

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;
    void OnCloseBtnClick() override;

private:
    void OnSelectChange(StateRoot& tab, int32_t index);
    void RefreshChapterList(Config::ChapterDifficult type);
    void OnSelectChapter();
    void ShowChapter(int32_t index);
    void RefreshRewardList(ChapterPtr chapter);
    void OnCommitBtnClick();
    ChapterPtr Centred() const;
    static std::string GetLockTipsStr(const Config::DungeonChapterConfigLO& chapter);

    REFLECT_DERIVED(ChapterSelectPanel, UIPanelBase, difficultyTgl, chapterTileView, snapper,
                    rewardTileView, lockTips, unlockState, commitBtn, curIndex, GetDifficultyStr)
};

} // namespace TQ::UI
