#pragma once
#include "battle/models/rt_model.h"
#include "config/records/content/sect.h"
#include "engine/ui/slider.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

/// What the player does for its sect, and waits for: tasks and exercises.
namespace TQ::UI {

/// The tasks of the player's sect.
class SectTaskTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<Text> txt_Job;
    Ref<ItemTileView> sectTask_TileView;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SectTaskTips, UIPanelBase, txt_Job, sectTask_TileView, RefreshData)
};

/// The row of a task.
class SectTaskCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    Routine StartSectTask();

    Ref<StateRoot> sectTask_State; // a Progress
    Ref<Text> txt_Name, txt_Des, txt_Job, txt_Time, txt_ResidueTime;
    Ref<ItemTileView> reward_ItemTileView;
    Ref<Slider> slider;
    Ref<Button> btn_Start, btn_draw;
    Ptr<const Config::SectTaskConfigLO> LO;

private:
    void OnStartClick();

    REFLECT_DERIVED(SectTaskCompontent, ItemComponentBase, sectTask_State, txt_Name, txt_Des,
                    txt_Job, txt_Time, txt_ResidueTime, reward_ItemTileView, slider, btn_Start,
                    btn_draw, LO)
};

/// A reward of a task, with what the welfare card adds to it.
class SectTaskRewardCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> itemIcon;
    REFLECT_DERIVED(SectTaskRewardCompontent, ItemComponentBase, itemIcon)
};

/// The exercise: to begin it, to watch it, and to draw what it has brought.
class SectExerciseTips : public UIPanelBase {
public:
    void RefreshData();
    Routine StartSectExercise();

    Ref<StateRoot> exercise_State; // a Progress
    Ref<Text> txt_Des, txt_Reward, txt_ResidueTime;
    Ref<RTModel> rTModel;
    Ref<Button> btn_Alone, btn_Sect, btn_Draw;
    Ref<CommonCost> commonCost;
    Ref<Slider> slider;
    Ptr<const Config::SectExerciseConfigLO> LO; // the lone one
    Config::CostSO costSO;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnAloneClick();
    void OnSectClick();
    void OnDrawClick();

    REFLECT_DERIVED(SectExerciseTips, UIPanelBase, exercise_State, txt_Des, txt_Reward,
                    txt_ResidueTime, rTModel, btn_Alone, btn_Sect, btn_Draw, commonCost, slider, LO,
                    costSO, RefreshData)
};

/// Offers the exercise with the master of the sect.
class SectSpecialExerciseTips : public UIPanelBase {
public:
    Ref<Image> img_Icon;
    Ref<Text> txt_Name, txt_Job;
    Ref<Button> btn_Exercise;
    Ref<CommonCost> commonCost;
    Config::CostSO costSO;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnExerciseClick();

    REFLECT_DERIVED(SectSpecialExerciseTips, UIPanelBase, img_Icon, txt_Name, txt_Job, btn_Exercise,
                    commonCost, costSO)
};

} // namespace TQ::UI
