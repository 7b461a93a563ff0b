/*
 * Supplies what BattleBase asks of a battle, for a single local room: OnInit starts the room named
 * in the start value, kills pay rewards computed with the battle's own generator, and the end
 * comes as a dialog. Victory and death share the exit that leaver builds; OnNextLogic and
 * OnShowEndPanel go straight to EndBattle.
 */
#include "battle/single_logic_battle.h"

#include "battle/actors/local_player.h"
#include "battle/actors/monster.h"
#include "battle/level_battle.h"
#include "battle/skills/att_help.h"
#include "config/lang.h"
#include "config/records/combat/monster.h"
#include "engine/random.h"
#include "engine/reflection/hotfix.h"
#include "ui/dialogs/dialog_panel.h"
#include "ui/panels/ui_system.h"

namespace TQ {

Shared<BattleBase> SingleBattleData::Create()
{
    HOTFIX(Create);
    // shared_from_this needs this data to be owned by a shared pointer already; the new battle
    // then shares that ownership.
    return std::make_shared<SingleLogicBattle>(shared_from_this());
}

SingleLogicBattle::SingleLogicBattle(Shared<BattleDataBase> data)
    : BattleBase(std::move(data)), random(chance::between(INT32_MIN, INT32_MAX))
{
}

bool SingleLogicBattle::OnInit(const Any& start)
{
    HOTFIX(OnInit, start);
    auto room = start.get<std::string>();
    // A start value that holds no string begins nothing and makes the result false.
    if (room)
        BeginLogic(*room);
    return room;
}

void SingleLogicBattle::OnMonsterInitAtt(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterInitAtt, monster);
    fillHp(*monster);
}

std::optional<RewardData> SingleLogicBattle::OnMonsterReward(Ptr<Monster> monster)
{
    HOTFIX(OnMonsterReward, monster);
    // The MP goes to the hero here, as a side effect; the caller only receives the reward.
    AttHelp::AddMP(my.get(), monster);
    return RewardData{monster->config->id, 0, monster->config->ComputeReward(random)};
}

void SingleLogicBattle::OnGameStartReward(Action onend)
{
    HOTFIX(OnGameStartReward, onend);
    if (onend)
        onend();
}

void SingleLogicBattle::OnTerrainLoadEnd()
{
    HOTFIX(OnTerrainLoadEnd);
}

void SingleLogicBattle::OnNextLogic()
{
    HOTFIX(OnNextLogic);
    EndBattle();
}

void SingleLogicBattle::OnShowEndPanel()
{
    HOTFIX(OnShowEndPanel);
    EndBattle();
}

/// Back to the main screen.
BattleBase::Action SingleLogicBattle::leaver()
{
    // Only built here; nothing is released until the dialog calls it.
    return [self = Ref(this)] {
        self->Release();
        UI::UISystem::instance->ShowPanel("MainPanel");
    };
}

void SingleLogicBattle::OnSceneLogicEnd()
{
    HOTFIX(OnSceneLogicEnd);
    auto dialog = UI::UISystem::instance->dialogMgr()->ShowSingleBtn(
        Lang::To("胜利"), Lang::To("你杀光了所有的怪！"), Lang::To("返回主界面"), leaver());
    dialog->closeWith(this);
}

void SingleLogicBattle::OnRoleDeath()
{
    HOTFIX(OnRoleDeath);
    auto revive = [hero = my] { hero->Revival(1); };
    auto dialog = UI::UISystem::instance->dialogMgr()->ShowDoubleBtn(
        Lang::To("失败"), Lang::To("您被杀死了！"), Lang::To("复活"), Lang::To("退出"), revive,
        leaver());
    dialog->closeWith(this);
}

} // namespace TQ
