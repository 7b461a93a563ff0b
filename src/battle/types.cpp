#include "battle/types.h"

#include "battle/fight_time.h"
#include "battle/hurm_num.h"

void registerBattleTypes()
{
    // One a line: that merges well.
    // clang-format off
    registerTypes({
        // The battle
        &typeOf<TQ::FightTime>(),
        &typeOf<TQ::HurmNum>(),
        &typeOf<TQ::HurmNum_Crit>(),
        &typeOf<TQ::HurmNum_Eva>(),
        &typeOf<TQ::HurmNum_Kill>(),
        &typeOf<TQ::HurmNum_Property>(),
        // Actors
        // Skills
        // Projectiles
        // Rooms
        // Models
    });
    // clang-format on
}
