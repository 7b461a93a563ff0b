#pragma once
#include "battle/battle_base.h"
#include "panels/battle/buff_widgets.h"
#include "panels/battle/panel_over_battle.h"
#include "panels/widgets/common_cost.h"
#include "ui/widgets/object_pools.h"

namespace TQ::UI {

/// Lists the buffs of the hero and of its first pet; the player goes on or leaves the battle.
class BattlePausePanel : public PanelOverBattle {
public:
    void GoToContinue();
    void OnExit();

    Ref<BuffEffectIcon> iconTemlator;
    std::optional<ObjectPools> buffPools;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

    REFLECT_DERIVED(BattlePausePanel, PanelOverBattle, iconTemlator, GoToContinue, OnExit)
};

/// Offers to revive the hero. Whatever hides it, other than its button, declines.
class RevivalPanel : public PanelOverBattle {
public:
    struct Data {
        float limitTime = 0;          // seconds; 0: none
        Shared<RevivalConfig> config; // none: there is nothing to buy
        std::function<void(bool isPaying)> action;
        REFLECT(Data, limitTime, config, action)
    };

    static void ShowPanel(float limitTime, Shared<RevivalConfig> config,
                          std::function<void(bool isPaying)> action);
    bool OnEscapeKey() override;
    void OnRevivalBtn();

    Ref<SceneObject> contentRoot;
    Ref<Text> last_count, time;
    Ref<CommonCost> commonCost;

protected:
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowCost();
    Routine CountDown();
    void OnResult(bool isPaying);

    Data data;
    bool enoughRevival = false;

    REFLECT_DERIVED(RevivalPanel, PanelOverBattle, contentRoot, last_count, time, commonCost,
                    ShowPanel, OnRevivalBtn)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::BattlePausePanel);
DESCRIBED_ONCE(TQ::UI::RevivalPanel);
