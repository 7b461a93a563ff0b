#pragma once
#include "app/markers/badge_manager.h"
#include "panels/card/card_icon.h"
#include "panels/widgets/common_cost.h"

namespace TQ::UI {

/// What a draw has brought.
struct BarrackReward {
    bool isSingle = false, isNormal = false;
    std::vector<Ptr<const Config::BarrackCardConfigLO>> cards;
    Shared<NetProto::RewardResult> reward; // the currency besides; may be none
    REFLECT(BarrackReward, isSingle, isNormal, cards, reward)
};

/// The barrack's page on which the player hires cards.
class CardGetPage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();
    void ShowNorml();
    void ShowAdvance();
    void UpdateLog();
    Routine CountDown();

    Ref<CommonCost> barrackCoin, sudaCoin, bearCoin; // what the player has
    Ref<Button> btn_BarrackCoin, btn_SudaCoin, btn_BearCoin;

    Ref<Text> normalFreeTime, normalGetOne;
    Ref<CommonCost> normalRewardTips, normalGetOneCost, normalGetFiveCost;
    Ref<Button> btn_NormalRewardTips, normalGetOneBtn, normalGetFiveBtn;
    Ref<BadgeComponent> normalBadge;

    Ref<Text> advanceFreeTime, advanceGetOne;
    Ref<CommonCost> advanceRewardTips, advanceGetOneCost, advanceGetFiveCost;
    Ref<Button> btn_AvanceRewardTips, advanceGetOneBtn, advanceGetFiveBtn;
    Ref<BadgeComponent> advanceBadge;

    Ref<ItemTileView> logList;

private:
    /// False once the draw is free.
    bool ShowSingle(bool isNormal);
    void Hire(bool isNormal, bool isSingle);

    bool isItem[2][2] = {}; // by isNormal and isSingle: the price that is shown is the item
    RoutineId countDown = 0;

    REFLECT_DERIVED(CardGetPage, Component, barrackCoin, sudaCoin, bearCoin, btn_BarrackCoin,
                    btn_SudaCoin, btn_BearCoin, normalFreeTime, normalGetOne, normalRewardTips,
                    normalGetOneCost, normalGetFiveCost, btn_NormalRewardTips, normalGetOneBtn,
                    normalGetFiveBtn, normalBadge, advanceFreeTime, advanceGetOne,
                    advanceRewardTips, advanceGetOneCost, advanceGetFiveCost, btn_AvanceRewardTips,
                    advanceGetOneBtn, advanceGetFiveBtn, advanceBadge, logList, OnShow, UpdateLog)
};

/// Shows a BarrackReward, and offers the same draw again.
class BarrackRewardPanel : public UIPanelBase {
public:
    Ref<SceneObject> effect, oneCard, fiveCard;
    Ref<CardIcon> singleCard;
    std::vector<Ref<CardIcon>> multiCards;
    Ref<CommonCost> singleReward, multiReward, againCost;
    Ref<Button> againBtn;
    Ref<Text> againTxt;
    BarrackReward Data;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void ShowCards();
    Routine CountDown();
    Ptr<const Config::CostSO> GetAgainCost(); // null: none
    /// Whether it is a single draw that is yet to become free.
    bool ShowAgain();
    void HireAgain();

    bool isItem = false;
    RoutineId countDown = 0;

    REFLECT_DERIVED(BarrackRewardPanel, UIPanelBase, effect, oneCard, fiveCard, singleCard,
                    multiCards, singleReward, multiReward, againCost, againBtn, againTxt, Data)
};

} // namespace TQ::UI
