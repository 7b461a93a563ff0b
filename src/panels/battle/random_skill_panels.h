#pragma once
#include "panels/battle/buff_widgets.h"
#include "panels/battle/panel_over_battle.h"
#include "panels/widgets/common_cost.h"
#include "ui/widgets/object_pools.h"

namespace TQ::UI {

/// The buffs that the hero starts a battle with. The player may pay for another draw, and gets
/// them only by starting, so the Escape key doesn't close it.
class RandomSkillPanel : public PanelOverBattle {
public:
    bool OnEscapeKey() override;
    void OnBtnBeginFight();

    BuffRows randomBuffs;

protected:
    void OnShow(const Any& args) override;
    /// Draws, and shows the result.
    void OnRefresh(const Any& args) override = 0;
    void Draw(BuffRows pool, int32_t count, const std::function<int32_t(BuffRow)>& weight);

    REFLECT_DERIVED(RandomSkillPanel, PanelOverBattle, OnBtnBeginFight)
};

/// Before an adventure, which may also be begun again at its first level.
class AdventureRandomSkillPanel : public RandomSkillPanel {
public:
    static void ShowPanel();

    Ref<ItemTileView> skillList;
    Ref<Button> randomBtn, reStartBtn, startBtn;
    Ref<CommonCost> randomCost;
    Ref<Text> historicalRecordTxt, startLevelTxt;

protected:
    void OnInit() override;
    void OnRefresh(const Any& args) override;

private:
    void OnBtnRandom();
    void OnBtnReStart();

    REFLECT_DERIVED(AdventureRandomSkillPanel, RandomSkillPanel, skillList, randomBtn, reStartBtn,
                    startBtn, randomCost, historicalRecordTxt, startLevelTxt, ShowPanel)
};

/// Before a crusade's fight, which begins by itself after a minute.
class CrusadeRandomSkillPanel : public RandomSkillPanel {
public:
    void OnBtnRandom();

    Ref<BuffEffectIcon> iconTemlator;
    Ref<CommonCost> comCost;
    Ref<Text> txtCountDownStart;
    std::optional<ObjectPools> buffPools;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    void SetFinishTime(int32_t left);

    int32_t finishTime = 0; // seconds

    REFLECT_DERIVED(CrusadeRandomSkillPanel, RandomSkillPanel, iconTemlator, comCost,
                    txtCountDownStart, OnBtnRandom)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::AdventureRandomSkillPanel);
DESCRIBED_ONCE(TQ::UI::CrusadeRandomSkillPanel);
