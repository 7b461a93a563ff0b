#pragma once
#include "battle/panel_data.h"
#include "engine/ui/slider.h"
#include "panels/battle/panel_over_battle.h"
#include "panels/widgets/common_icon.h"
#include "panels/widgets/role_widgets.h"
#include "ui/widgets/object_pools.h"
#include "ui/widgets/text_tools.h"

namespace TQ::UI {

/// How a battle went. Whatever hides it ends the battle.
class ResultPanel : public PanelOverBattle {
protected:
    void OnHide() override;
    void EndWhenHidden(std::function<void()> endBattle);

private:
    std::function<void()> onend;

    REFLECT_DERIVED(ResultPanel, PanelOverBattle)
};

/// A player with its share of the damage.
class BattlePlayerHeader : public Component {
public:
    void SetData(const std::string& sprite, const std::string& name, int32_t dealt, float share);

    Ref<Image> icon;
    Ref<Text> playerName;
    TextStencil damage;
    Ref<Slider> damagePerc;
    REFLECT_DERIVED(BattlePlayerHeader, Component, icon, playerName, damage, damagePerc, SetData)
};

/// Of a chapter. After a defeat it shows where the hero can get stronger.
class BattleResultPanel : public ResultPanel {
public:
    using Data = BattleResultData;

    Ref<SceneObject> contentRoot, objBtnGroup;
    TextStencil reachLevel, chapter, beat_player;
    Ref<ItemTileView> itemTileView;
    Ref<BattlePlayerHeader> playerTemplate; // for scripts to copy
    Ref<StateRoot> sr;
    Ref<Button> FirstChargeBtn, EquipOperateBtn, ArmorBtn, PetBtn;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void LeaveFor(std::string_view panel, const Any& args = {});
    void LeaveForEquipment();

    REFLECT_DERIVED(BattleResultPanel, ResultPanel, contentRoot, objBtnGroup, reachLevel, chapter,
                    beat_player, itemTileView, playerTemplate, sr, FirstChargeBtn, EquipOperateBtn,
                    ArmorBtn, PetBtn)
};

/// A result whose rewards are copies of one icon.
class IconResultPanel : public ResultPanel {
public:
    Ref<CommonIcon> templateIcon;
    std::optional<ObjectPools> rewardIconPools;

protected:
    void OnInit() override;
    void ShowRewards(const std::vector<NetProto::RewardResult>& rewards);

    REFLECT_DERIVED(IconResultPanel, ResultPanel, templateIcon)
};

/// The damage of a crusade's fight, and that of the day.
class CrusadeResultPanel : public IconResultPanel {
public:
    using Data = CrusadeResultData;

    Ref<Text> txtFightHurt, txtAllFightHurt;

protected:
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(CrusadeResultPanel, IconResultPanel, txtFightHurt, txtAllFightHurt)
};

/// How high an adventure has led, and the rank that this earns.
class AdventureResultPanel : public IconResultPanel {
public:
    using Data = AdventureResultData;

    Ref<Text> levelTxt, rankTxt;

protected:
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(AdventureResultPanel, IconResultPanel, levelTxt, rankTxt)
};

struct AdventureSuccessData {
    int32_t level = 0;
    NetProto::Sex sex{};
    std::string name; // of another player who has cleared it; may be empty
    REFLECT(AdventureSuccessData, level, sex, name)
};

/// The banner of a cleared level.
class AdventureSuccessPanel : public UIPanelBase {
public:
    enum Look : int32_t { OtherPlayer = 1, Plain, First }; // of tipsState

    /// Asks the server who else has come so far, and shows the answer unless it comes after `Hide`.
    static void Show(int32_t level);
    static void Hide();
    using UIPanelBase::Hide;
    using UIPanelBase::Show;

    Ref<StateRoot> tipsState;
    Ref<RoleIcon> icon;
    Ref<Text> name, tips;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    static inline Run question; // whose answer is wanted

    REFLECT_DERIVED(AdventureSuccessPanel, UIPanelBase, tipsState, icon, name, tips)
};

/// The row of a reward.
class AdventureRewardComponent : public ItemComponentBase {
public:
    void SetData(const Any& reward) override;

    Ref<CommonIcon> commonIcon;
    REFLECT_DERIVED(AdventureRewardComponent, ItemComponentBase, commonIcon)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::BattlePlayerHeader);
DESCRIBED_ONCE(TQ::UI::BattleResultPanel);
DESCRIBED_ONCE(TQ::UI::CrusadeResultPanel);
DESCRIBED_ONCE(TQ::UI::AdventureResultPanel);
DESCRIBED_ONCE(TQ::UI::AdventureSuccessPanel);
DESCRIBED_ONCE(TQ::UI::AdventureRewardComponent);
