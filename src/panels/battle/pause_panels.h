#pragma once
#include "battle/panel_data.h"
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
    using Data = RevivalOffer;

    bool OnEscapeKey() override { return false; }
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

    Data data;
    bool enoughRevival = false;

    REFLECT_DERIVED(RevivalPanel, PanelOverBattle, contentRoot, last_count, time, commonCost,
                    OnRevivalBtn)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::BattlePausePanel);
DESCRIBED_ONCE(TQ::UI::RevivalPanel);
