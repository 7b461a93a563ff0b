#pragma once
#include "battle/models/rt_model.h"
#include "engine/ui/slider.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The boss, while the crusade is open.
class CrusadeStartPanel : public Component {
public:
    void Refresh();
    void OnBtnBuyTimes();

    Ref<Text> txtTitle, txtContent, txtBtnState, txtEndTime, txtFightTimes;
    Ref<Slider> monsterHp;
    Ref<RTModel> role;

private:
    void ShowBoss();

    RoutineId routine = 0;

    REFLECT_DERIVED(CrusadeStartPanel, Component, txtTitle, txtContent, txtBtnState, txtEndTime,
                    txtFightTimes, monsterHp, role, Refresh, OnBtnBuyTimes)
};

/// The wait for the next one.
class CrusadeWaitStartPanel : public Component {
public:
    void Refrsh();

    Ref<Text> txtTitle, txtContent, txtBtnState, txtOpenTime;
    Ref<Image> imgXuanWo; // the vortex

private:
    void DoAni();

    Ref<Component> xuanWoTw;
    RoutineId routine = 0;

    REFLECT_DERIVED(CrusadeWaitStartPanel, Component, txtTitle, txtContent, txtBtnState,
                    txtOpenTime, imgXuanWo, Refrsh)
};

/// The door to the crusade: one of those two views, as the server tells.
class CrusadePanel : public UIPanelBase {
public:
    void OnBtnFight();

    Ref<CrusadeStartPanel> pnlStart;
    Ref<CrusadeWaitStartPanel> pnlWaitStart;
    Ref<Button> rankingBtn, rewardBtn, exchangeBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void Refersh();

    REFLECT_DERIVED(CrusadePanel, UIPanelBase, pnlStart, pnlWaitStart, rankingBtn, rewardBtn,
                    exchangeBtn, OnBtnFight)
};

} // namespace TQ::UI
