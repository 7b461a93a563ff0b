/*
 * Registers the reflected types of the battle panels, then the argument records of two of them,
 * then a few members that the panels' REFLECT lists leave out.
 */
#include "panels/types.h"

#include "engine/script_members.h"
#include "panels/battle/battle_panel.h"
#include "panels/battle/choice_panels.h"
#include "panels/battle/pause_panels.h"
#include "panels/battle/random_skill_panels.h"
#include "panels/battle/result_panels.h"

using namespace TQ::UI;

void registerBattlePanelTypes()
{
    // Kept in alphabetical order. The bases ResultPanel, IconResultPanel and RandomSkillPanel have
    // no entry of their own.
    registerTypes({
        &typeOf<AdventureRandomSkillPanel>(),
        &typeOf<AdventureResultPanel>(),
        &typeOf<AdventureRewardComponent>(),
        &typeOf<AdventureSuccessPanel>(),
        &typeOf<AngelBuffPanel>(),
        &typeOf<BattleCurrencyItem>(),
        &typeOf<BattlePanel>(),
        &typeOf<BattlePausePanel>(),
        &typeOf<BattlePlayerHeader>(),
        &typeOf<BattleResultPanel>(),
        &typeOf<BuffEffectIcon>(),
        &typeOf<BuffTips>(),
        &typeOf<CrusadeRandomSkillPanel>(),
        &typeOf<CrusadeResultPanel>(),
        &typeOf<DemonBuffPanel>(),
        &typeOf<PanelOverBattle>(),
        &typeOf<PlayerSkillItem>(),
        &typeOf<RandomSkillComponent>(),
        &typeOf<RevivalPanel>(),
        &typeOf<SelectBuffPanel>(),
    });
    // These records are nested in their panels and are registered as types in their own right,
    // since a panel's entry names only the panel.
    registerTypes({&typeOf<RevivalPanel::Data>(), &typeOf<SelectBuffPanel::Data>()});
    // clang-format off
    members::addMembers<
        &BattlePausePanel::buffPools,
        &CrusadeRandomSkillPanel::buffPools,
        &IconResultPanel::rewardIconPools,
        &RandomSkillPanel::randomBuffs
    >();
    // clang-format on
}
