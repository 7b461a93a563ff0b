#pragma once
#include "config/records/content/activity.h"
#include "engine/ui/slider.h"
#include "modules/activity/activity_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// A wheel of prizes, and the boxes that open with the keys of its draws.
class ActivityLotteryPanel : public UIPanelBase {
public:
    using Rewards = std::vector<NetProto::RewardResult>;

    void UpdateIntegralInfo();
    void UpdateBtns();

    std::vector<Ref<CommonIcon>> rewardIcons; // around the wheel
    Ref<SceneObject> selected, freeTips;
    Ref<Button> skipBtn, onceBtn, fiveBtn;
    Ref<StateRoot> skipBtnState;
    Ref<ItemTileView> logList;
    Ref<Text> timeTxt, integralNum;
    Ref<Slider> progress;
    // One of each for a box:
    std::vector<Ref<Button>> boxBtns;
    std::vector<Ref<StateRoot>> boxStates; // 1: opened
    std::vector<Ref<Text>> boxCosts;
    Ref<CommonCost> onceCost, fiveCost;

    void Hide(bool isPlayAnim) override;

    ActivityPtr Data;
    bool skipAnimation = false;
    size_t selectIndex = 0; // the slots that the marker has passed
    float startTime = 0;    // how long it stays on the present one

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    /// False, and the panel closes, without a lottery.
    bool TakeLottery();
    void PlaceBoxes();
    void UpdateLog();
    bool CountDown();
    void Draw(int32_t times);
    void OnDrawn(const std::string& row, const Rewards& rewards);
    void ShowPrizes();
    Routine RandomReward(size_t slot, const Rewards& rewards);
    static Routine spin(Ref<ActivityLotteryPanel> self, size_t slot);
    void Mark(size_t slot);
    void OpenBox(size_t index);

    std::vector<Ptr<const Config::HappyLotteryConfigLO>> rewardConfigs;
    std::vector<Ptr<const Config::HappyLotteryIntegralConfigLO>> integralRewards;
    Rewards prizes; // of the draws for which the wheel still turns
    RoutineId countDown{}, spinning{};
    double freeDraw = -INFINITY; // the game time of the last one

    REFLECT_DERIVED(ActivityLotteryPanel, UIPanelBase, rewardIcons, selected, freeTips, skipBtn,
                    onceBtn, fiveBtn, skipBtnState, logList, timeTxt, integralNum, progress,
                    boxBtns, boxStates, boxCosts, onceCost, fiveCost, Data, skipAnimation,
                    UpdateIntegralInfo, UpdateBtns, selectIndex, startTime, rewardConfigs,
                    integralRewards)
};

} // namespace TQ::UI
