/*
 * Decides, more than two seconds of battle time apart, whether the hero should walk by itself.
 */
#include "battle/actors/player_ai.h"

#include "battle/actors/local_player.h"
#include "battle/actors/state_mgr.h"
#include "battle/battle_mgr.h"
#include "battle/fight_time.h"
#include "battle/projectiles/line_fly.h"
#include "battle/scene/scene_logic.h"
#include "battle/scene/terrain_load.h"
#include "engine/reflection/hotfix.h"

namespace TQ {

void PlayerAI::Update()
{
    HOTFIX(Update);
    if (FightTime::time - lastTime <= 2)
        return;
    // Set before the checks below, so a decision that comes to nothing waits its turn as well.
    lastTime = FightTime::time;
    if (!player.isCanMove())
        return;
    auto target = player.targetObj();
    if (target && !target->isDeath()) {
        if (Battle::LineFly::IsHidden(player.position(), target->position(), &player))
            player.stateMgr->Enter(StateType::FindPath, target->position());
        // A living target ends the decision even in plain view, so the hero doesn't leave for the
        // portal in mid-fight.
        return;
    }
    auto& logic = *BattleMgr::instance->logic();
    bool isDone = logic.isLogicComplete || logic.GetMonsterCount() == 0;
    auto portal = TerrainLoad::currentTerran->portal.get();
    // Required to be idle, so a walk already under way isn't started over.
    if (isDone && portal && player.isIn(StateType::Idle))
        player.stateMgr->Enter(StateType::FindPath, portal->position().xy());
}

} // namespace TQ
