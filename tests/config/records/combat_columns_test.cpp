/*
 * Compares the columns of the combat tables with a written list, so that a field that is added,
 * dropped, renamed, moved or given another form shows up as a failure. Each table is described by
 * a text of name:form pairs, built from its fields by reflection in the order in which eachField
 * visits them. formOf reduces a field's type to one letter, so two types that look alike in the
 * file, such as an enum and a plain text, are not told apart. A change to a table's columns
 * therefore needs the same change in the list here.
 */
#include "config/records/tables.h"

#include <gtest/gtest.h>

using namespace Config;

namespace {

/// How a column stands in the file. Lists of such are written in capitals.
char formOf(const Type& type)
{
    // Numbers and flags have letters of their own because they are stored as such. The letters are
    // i, l, f and b, and s stands for everything kept as text.
    switch (type.kind) {
    case Kind::Int32:
        return 'i';
    case Kind::Int64:
        return 'l';
    case Kind::Float:
        return 'f';
    case Kind::Bool:
        return 'b';
    case Kind::List: // of rewards and costs: one text
        return type.element().name.ends_with("SO") ? 's' : char(toupper(formOf(type.element())));
    default:
        return 's'; // a text, whatever is made of it
    }
}

} // namespace

TEST(CombatTables, HaveTheColumnsOfTheFileInItsOrder)
{
    // Keyed by the name of the table, so the order of the tables does not matter, but the order of
    // columns within a text does. For example, "id:i needExp:i" means two Int32 columns with id
    // first. Names are compared letter by letter, so odd spellings must stand here exactly as in
    // the fields.
    const std::map<std::string_view, std::string> columns = {
        {"AdventureConstantConfigLO", "id:s content:s"},
        {"AdventureLevelConfigLO", "id:i reward:s baseAtts:s resPaths:S skillNum:i"},
        {"AdventureRankRewardConfigLO", "id:i reward:s rewardRanking:i"},
        {"AdventureSkillLO", "id:i baseWeights:i"},
        {"AppentBuffEffectLO", "id:i resPath:s bindName:s"},
        {"ArtilleryConfigLO", "id:i resPath:s flyId:i targetRadius:f targetCount:i"},
        {"BuffEffectConfigLO", "id:i name:s icon:s desc:s effect:i boneName:s buffTarget:s "
                               "buffType:s buffParam:s lastTime:f spaceTime:f lockChapter:i "
                               "limitCount:i baseWeights:i isShow:b cpFactor:f mids:I isPet:b"},
        {"BulletLayoutConfigLO",
         "id:i coordinate:s isRebel:b spaceTime:f cycleCount:f startBullet:s startBoneName:s "
         "isTargetByStart:b targetType:s targetParam:f customBullets:S"},
        {"CrusadeBossConfigLO",
         "id:i roskinId:i initAttr:s initHp:l restChapter:s bossChapter:s bossName:s"},
        {"CrusadeBossRationConfigLO", "id:i ratio:f"},
        {"CrusadeChallengeRewardConfigLO", "id:s bossId:i damage:i rewardStr:s"},
        {"CrusadeConstantConfigLO", "id:s content:s"},
        {"CrusadeRankConfigLO", "id:i rewardStr:s rewardRanking:i"},
        {"CrusadeSkillLO", "id:i baseWeights:i"},
        {"DungeonBuffDepotConfigLO", "id:i group:i money:i buffid:i weights:i"},
        {"DungeonChapterConfigLO",
         "id:i preChapterIds:I chapterType:i difficult:s challengeCostStr:s passFight:i "
         "travelReward:s sweepItemCostStr:s sweepCurrencyCostStr:s travelRewardStr:s team:b icon:s "
         "name:s desc:s controlFight:i"},
        {"DungeonConstantConfigLO", "id:s content:s"},
        {"DungeonLevelConfigLO", "id:i needExp:i"},
        {"DungeonMapConfigLO", "id:i chapterId:i lv:i flagType:i baseAtts:s resPaths:S depotType:i "
                               "welfare:s exp:i sceneExp:i demon:s"},
        {"EffectConfigLO", "id:i resPath:s effectType:s spaceTime:f"},
        {"FightConfigLO", "id:s reviveCount:i reviveCostStrs:s"},
        {"FlyEffectConfigLO",
         "id:i resName:s delayTime:f speed:f acc:f maxSpeed:f isSetRot:b isReflex:b reflexCount:i "
         "isRebound:b flyMaxDis:f throughType:s isRepel:b repelSpeed:f repelTime:f hitEffect:s "
         "isHitBindBone:b hitBoneName:s hitBonePos:s hitBoneDir:s colliderHitEffect:s "
         "damageRound:f damageMaxCount:i collideSkills:I flyFeatureIds:I"},
        {"FlyExplodeConfigLO", "id:i targetCount:i radius:f isCheckCollider:b flyid:i "
                               "lightningRes:s damageType:i hitEffect:s"},
        {"FlyFeatureConfigLO", "id:i minTime:f maxTime:f probability:i type:i minAngle:f "
                               "maxAngle:f splits:S restoreTime:f"},
        {"LauncherConfigLO", "id:i type:s fly:i spaceInfos:S lineCount:i ooTime:f lineSpaceTime:f "
                             "lineHeight:f spaceTime:f totalCount:i featureIds:s"},
        {"ModelSettingLO", "id:i name:s model:s attackEffect:s SkillEffect:s"},
        {"MonsterAIConfigLO", "id:s fireSkillMinDis:f fireSkillMaxDis:f patrolDis:f chaseDis:f "
                              "interval_skill:f die_fire_skillid:i isStealth:b"},
        {"MonsterConfigLO",
         "id:i model:i name:s addition:i isBoss:b isRepel:b factors:s rewardGroupIds:I "
         "rewardRates:I rewardTimes:I skillids:I ai_id:s mpReward:i"},
        {"MonsterRewardConfigLO",
         "id:i groupId:i rewardTypeCode:s baseId:i content:s minCount:i maxCount:i weight:i"},
        {"PetInBattlePositionConfigLO", "id:s level:i"},
        {"PetSkillConfigLO", "id:i describe:s skillEffectId:i buffEffectId:i propertyStr:s"},
        {"PlayerBuffConfigLO",
         "id:s name:s icon:s describe:i addition:s rewards:s type:s sortId:i"},
        {"RoleConfigLO", "id:s skinId:i parts:S racName:s defaultAttr:s"},
        {"RoleSkinLO",
         "id:i name:s body:s icon:s portrait:s skillids:I hitAction:i hpEffect:s offect:s scale:f"},
        {"SkillConfigLO", "id:i sectId:i jobSort:i skillType:s skillTypeStr:s costItemStr:s name:s "
                          "icon:s describe:s quality:i isShow:b"},
        {"SkillEffectConfigLO",
         "id:i flyRoute:s type:s timeEvents:S launcherId:i bulletInfos:S extraDirs:F "
         "extraParallels:F frameEvents:S isFireDir:b ewTime:f isewDir:b ewType:s isTargetDir:b "
         "stateValue:s time:f speed:f stateValue1:s damge:f fixDamage:i damgetype:i"},
        {"SkillFrameEventConfigLO",
         "id:s behavior:s flyId:i bulletInfos:S artilleryId:i frozeTime:f damageValue:f effect:s "
         "isBindBone:b boneName:s offset:s eulerAngles:s splite_monsterid:i splite_count:i "
         "shakeTime:f shakeAmount:f shakeFactor:f soundName:s isFireOnce:b flyFeatureIds:I"},
        {"SkillLevelConfigLO", "id:i level:i skillId:i playerLevelLimit:i costStr:s propertyStr:s "
                               "skillType:s battleSkillIds:I cd:f mp:i describe:s fight:i"},
    };
    // Catches an entry left in the list for a table that is gone, since the loop below only goes
    // through the tables that exist.
    EXPECT_EQ(combatTables.size(), columns.size());
    for (auto& table : combatTables) {
        std::string found;
        table.type().eachField([&](const Field& field) {
            // The space goes before each pair but the first, so the text has none at its end and
            // can be compared as a whole.
            found +=
                (found.empty() ? "" : " ") + std::string(field.name) + ":" + formOf(field.type());
        });
        // at() throws for a table that the list does not name, which ends the test there, whereas
        // a mere difference in columns is reported with the table's name and the loop goes on to
        // the next.
        EXPECT_EQ(found, columns.at(table.name())) << table.name();
    }
}
