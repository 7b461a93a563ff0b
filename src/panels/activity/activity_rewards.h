#pragma once
#include "modules/activity/activity_module.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// A reward of an activity.
struct ActivityTypeRewardItem {
    ActivityPtr vo;
    Any config; // points at a row of the table of its kind
    REFLECT(ActivityTypeRewardItem, config, vo)
};

/// The look of one kind of reward. It hides itself for the other kinds.
class ActivityReward : public Component {
public:
    ActivityTypeRewardItem Data;
    bool canExchange = false;
    Ref<GreyObject> greyObj;

protected:
    /// Null for another kind.
    template <class Row>
    Ptr<const Row> Take(const ActivityTypeRewardItem& item)
    {
        auto row = item.config.as<const Row>();
        Data = item;
        object().setActive(row);
        return row;
    }
    /// While it is not possible, the button is grey and does nothing.
    void Offer(const Ref<Button>& button, bool isPossible, Action send);

    REFLECT_DERIVED(ActivityReward, Component, Data, canExchange, greyObj)
};

/// For jade that was spent.
class AccumulationCostReward : public ActivityReward {
public:
    void Show(const ActivityTypeRewardItem& item);

    Ref<CommonCost> cost;
    std::vector<Ref<CommonIcon>> rewardsIcons;
    Ref<Button> getBtn;
    Ref<Text> progressTxt;
    REFLECT_DERIVED(AccumulationCostReward, ActivityReward, cost, rewardsIcons, getBtn, progressTxt)
};

/// In exchange for a festival's tokens.
class FestivalActivityReward : public ActivityReward {
public:
    void Show(const ActivityTypeRewardItem& item);

    Ref<CommonIcon> rewardIcon;
    std::vector<Ref<CommonIcon>> costIcons;
    std::vector<Ref<Text>> costAmounts; // one for each icon
    Ref<Button> exchangeBtn;
    Ref<Text> limitTxt;
    REFLECT_DERIVED(FestivalActivityReward, ActivityReward, rewardIcon, costIcons, costAmounts,
                    exchangeBtn, limitTxt)
};

/// A bundle that is sold a few times to each player.
class LimitBuyReward : public ActivityReward {
public:
    void Show(const ActivityTypeRewardItem& item);

    Ref<Text> nameTxt, limitTxt;
    Ref<CommonCost> cost;
    std::vector<Ref<CommonIcon>> rewardsIcons;
    Ref<Button> buyBtn;
    REFLECT_DERIVED(LimitBuyReward, ActivityReward, nameTxt, limitTxt, cost, rewardsIcons, buyBtn)
};

/// For telling others of the game.
class FaceBookShareReward : public ActivityReward {
public:
    void Show(const ActivityTypeRewardItem& item);

    Ref<Text> progressTxt, nextTimeTxt;
    std::vector<Ref<CommonIcon>> rewardsIcons;
    Ref<Button> shareBtn, getBtn;
    Ref<StateRoot> state_Btn; // 0 for all shares, 1 for those of today, 2 today's is drawn

private:
    void CountDown(int64_t resetDate);

    REFLECT_DERIVED(FaceBookShareReward, ActivityReward, progressTxt, nextTimeTxt, rewardsIcons,
                    shareBtn, getBtn, state_Btn)
};

/// The row of an ActivityTypeRewardItem.
class ActivityTypeRewardItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<AccumulationCostReward> accumulationCostReward;
    Ref<FestivalActivityReward> festivalActivityReward;
    Ref<LimitBuyReward> limitBuyReward;
    Ref<FaceBookShareReward> faceBookShareReward;
    REFLECT_DERIVED(ActivityTypeRewardItemComponent, ItemComponentBase, accumulationCostReward,
                    festivalActivityReward, limitBuyReward, faceBookShareReward)
};

} // namespace TQ::UI
