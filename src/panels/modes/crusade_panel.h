#pragma once
#include "battle/models/rt_model.h"
#include "engine/ui/slider.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The boss, while the crusade is open.
class CrusadeStartPanel : public Component {
public:
    void InitStr();
    void Refresh();
    void OnBtnBuyTimes();
    /// In ticks, by the server's clock.
    int64_t GetIntervalTime(int64_t date) const;

    Ref<Text> txtTitle, txtContent, txtBtnState, txtEndTime, txtFightTimes;
    Ref<Slider> monsterHp;
    Ref<RTModel> role;

private:
    void ShowBoss();
    Routine EndCountDownTimer();

    RoutineId routine = 0;

    REFLECT_DERIVED(CrusadeStartPanel, Component, txtTitle, txtContent, txtBtnState, txtEndTime,
                    txtFightTimes, monsterHp, role, InitStr, Refresh, OnBtnBuyTimes,
                    GetIntervalTime)
};

/// The wait for the next one.
class CrusadeWaitStartPanel : public Component {
public:
    void InitStr();
    void Refrsh();
    int64_t GetIntervalTime(int64_t date) const;

    Ref<Text> txtTitle, txtContent, txtBtnState, txtOpenTime;
    Ref<Image> imgXuanWo; // the vortex

private:
    void DoAni();
    Routine OpenCountDownTimer();

    Ref<Component> xuanWoTw;
    RoutineId routine = 0;

    REFLECT_DERIVED(CrusadeWaitStartPanel, Component, txtTitle, txtContent, txtBtnState,
                    txtOpenTime, imgXuanWo, InitStr, Refrsh, GetIntervalTime)
};

/// The door to the crusade: one of those two views, as the server tells.
class CrusadePanel : public UIPanelBase {
public:
    void OnBtnFight();
    void OnBtnTip();

    Ref<CrusadeStartPanel> pnlStart;
    Ref<CrusadeWaitStartPanel> pnlWaitStart;
    Ref<Button> rankingBtn, rewardBtn, exchangeBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Refersh();

    REFLECT_DERIVED(CrusadePanel, UIPanelBase, pnlStart, pnlWaitStart, rankingBtn, rewardBtn,
                    exchangeBtn, OnBtnFight, OnBtnTip)
};

} // namespace TQ::UI
