/*
 * Collects the table types of combat records into one list, with an entry made by table<T>() for
 * each type. Only types derived from Table stand here. Records that are merely columns of other
 * rows, such as TimeEvent or BulletInfo, are read along with their owners and need no entry, and
 * neither do the plain IConfig records for battle scripts.
 */
#include "config/records/tables.h"

#include "config/records/combat/adventure.h"
#include "config/records/combat/buff.h"
#include "config/records/combat/buff_effects.h"
#include "config/records/combat/bullet_layout.h"
#include "config/records/combat/crusade.h"
#include "config/records/combat/fight.h"
#include "config/records/combat/monster.h"
#include "config/records/combat/role.h"
#include "config/records/combat/skill.h"
#include "config/records/combat/skill_effect.h"

namespace Config {

// Filled during dynamic initialization, so initializers of globals in other source files cannot
// count on finding it complete. A new table needs its header included above and a line here,
// placed by the alphabet like the others.
const std::vector<TableEntry> combatTables = {
    table<AdventureConstantConfigLO>(),
    table<AdventureLevelConfigLO>(),
    table<AdventureRankRewardConfigLO>(),
    table<AdventureSkillLO>(),
    table<AppentBuffEffectLO>(),
    table<ArtilleryConfigLO>(),
    table<BuffEffectConfigLO>(),
    table<BulletLayoutConfigLO>(),
    table<CrusadeBossConfigLO>(),
    table<CrusadeBossRationConfigLO>(),
    table<CrusadeChallengeRewardConfigLO>(),
    table<CrusadeConstantConfigLO>(),
    table<CrusadeRankConfigLO>(),
    table<CrusadeSkillLO>(),
    table<DungeonBuffDepotConfigLO>(),
    table<DungeonChapterConfigLO>(),
    table<DungeonConstantConfigLO>(),
    table<DungeonLevelConfigLO>(),
    table<DungeonMapConfigLO>(),
    table<EffectConfigLO>(),
    table<FightConfigLO>(),
    table<FlyEffectConfigLO>(),
    table<FlyExplodeConfigLO>(),
    table<FlyFeatureConfigLO>(),
    table<LauncherConfigLO>(),
    table<ModelSettingLO>(),
    table<MonsterAIConfigLO>(),
    table<MonsterConfigLO>(),
    table<MonsterRewardConfigLO>(),
    table<PetInBattlePositionConfigLO>(),
    table<PetSkillConfigLO>(),
    table<PlayerBuffConfigLO>(),
    table<RoleConfigLO>(),
    table<RoleSkinLO>(),
    table<SkillConfigLO>(),
    table<SkillEffectConfigLO>(),
    table<SkillFrameEventConfigLO>(),
    table<SkillLevelConfigLO>(),
};

} // namespace Config
