/*
 * Holds the widgets of the battle screen as reflected fields, with a small private state beside
 * them. BattlePanel initialises its BattleCurrencyItem and BuffTips once and refreshes the
 * currency at each showing, while the item also follows reward events through its own EventAgent.
 * The private methods are grouped by what they draw: the experience, the boss, then the hero and
 * the room.
 */
#pragma once
#include "battle/panel_data.h"
#include "engine/ui/slider.h"
#include "panels/battle/buff_widgets.h"
#include "panels/battle/player_skill_item.h"
#include "ui/input/joystick.h"

namespace TQ {
class Monster;
}

namespace TQ::UI {

/// The gold that the hero has picked up in this battle.
class BattleCurrencyItem : public Component {
public:
    // Compared with the code of a CURRENCY reward; other codes don't count towards the amount.
    static constexpr int32_t currencyCode = 0;

    void Init();
    void UpdateCurrency();
    int64_t GetAmount() const;

    Ref<Image> icon;
    Ref<Text> cdTxt;

private:
    EventAgent Event;

    REFLECT_DERIVED(BattleCurrencyItem, Component, icon, cdTxt, UpdateCurrency, GetAmount,
                    currencyCode)
};

/// What lies over a running battle: the joystick, the bars and the buttons. Events drive all of it.
class BattlePanel : public UIPanelBase {
public:
    using Data = BattlePanelData;
    // The values are passed on as state numbers, so their order has to match the states set up
    // there.
    enum Progress : int32_t { Experience, Boss, Neither }; // of progressState

    bool OnEscapeKey() override;
    void OnPauseBtn();

    Ref<Joystick> joystick;
    Ref<Slider> sceneExp, bossBloodBar, playerMpBar;
    Ref<Text> sceneExpValue, bossTxt, playerMpTxt, limitTimeTxt;
    Ref<SceneObject> levelUpEffect, bloodIcon, limitTimeRoot;
    Ref<StateRoot> progressState;
    Ref<PlayerSkillItem> leftSkll, rightSkill;
    Ref<BattleCurrencyItem> currencyItem;
    Ref<BuffTips> buffTips;
    Ref<Button> pauseBtn;
    float duration = 1; // seconds in which the experience fills its whole bar

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void FollowExperience();
    void OnUpdateSceneExp(int32_t exp);
    Tween& ShowExpProgress(float target);
    void ShowLevel(int32_t level);
    Routine PlayLevelUp();

    void FollowBosses();
    void OnSecenBoss(Ref<Monster> boss);
    void UpdateBossHP();
    void ShowBossHP(float share, const std::string& text);
    void SetProgressBarState();

    void UpdatePlayerMP();
    void UpdateLimitTime();
    void InitSkill();

    // Taken in OnShow. Its experience ages, so later events ask the battle again.
    Data panelData;
    std::string sceneExpValueFormat;
    Tween expTweener;
    int32_t lastlevel = 0, lastexp = 0; // drawn last
    // To the hero's CURRENT_MP event; OnHide cuts and empties it.
    CommonBase::IConnection mp_dis;
    // Null while no boss is followed; UpdateBossHP then does nothing.
    Ref<Monster> curBoss;

    REFLECT_DERIVED(BattlePanel, UIPanelBase, joystick, sceneExp, bossBloodBar, playerMpBar,
                    sceneExpValue, bossTxt, playerMpTxt, limitTimeTxt, levelUpEffect, bloodIcon,
                    limitTimeRoot, progressState, leftSkll, rightSkill, currencyItem, buffTips,
                    pauseBtn, duration, OnPauseBtn)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::BattleCurrencyItem);
DESCRIBED_ONCE(TQ::UI::BattlePanel);
