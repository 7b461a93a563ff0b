/*
 * Compares the columns of each loaded table with a layout written down by hand, so that moving,
 * renaming, adding or retyping a member of a record makes the test fail. columnsOf() and kindOf()
 * turn the description of a record into one line of text by calling each other: one walks the
 * members, the other spells the type of a single column. The test finds the row for a table by its
 * name and compares the two strings, so the notation of the rows and the words returned here have
 * to stay in step.
 */
#include "config/column.h"
#include "config/csv_load_all.h"
#include "config/rewards.h"
#include "log_guard.h"

#include <gtest/gtest.h>

using namespace Config;

namespace {

// Declared ahead because the two functions call each other. The recursion ends at the plain forms,
// so a record that held itself, even through a list, would never finish.
std::string columnsOf(const Column& record);

/// What stands in the file for a value.
std::string kindOf(const Column& column)
{
    // Three types are recognised by identity first, and what is left is spelled by its form. The
    // order matters: after the switch these checks would come too late, and the rows with
    // attributes, rewards and costs would no longer match.
    const Type* type = column.type;
    // Types are compared by address, which relies on typeOf() handing out the same object for the
    // same type.
    if (type == &typeOf<AttributeMap>())
        return "attributes";
    // The C++ type decides and not the name of the member: costItemStr of SkillConfigLO stands as
    // rewards, because that is the type of its column.
    if (type == &typeOf<std::vector<RewardSO>>())
        return "rewards";
    // Has a word of its own, so giving a member the other of the two types fails the test.
    // GiftsConfigLO has itemStr:costs, while StoreGoodsConfigLO has goodsStr:rewards.
    if (type == &typeOf<std::vector<CostSO>>())
        return "costs";
    // There is no default branch, so a compiler that warns about enumerators missing from a switch
    // can point here when a form is added. A new form needs its own word, or two different columns
    // would read alike.
    switch (column.form) {
    // The words from here on are the notation of the rows; changing one means changing it in each
    // row that uses it.
    case Column::Bool:
        return "bool";
    case Column::Int32:
        return "int";
    // Told apart from int so that a change of width shows: LevelSettingLO has exp:long next to
    // buyVitalityCount:int. With one word for both, swapping the widths would pass.
    case Column::Int64:
        return "long";
    // A member's name says nothing certain about its type: discount is a float in
    // BoxDiscountConfigLO but an int in StoreGoodsConfigLO.
    case Column::Float:
        return "float";
    case Column::Text:
        return "text";
    // Separate from text, so that changing a member from one to the other counts as a change of
    // layout. EquipSuitNameConfigLO has name:lang, while EquipSuitAttrsConfigLO has name:text.
    case Column::LangText:
        return "lang";
    // Both forms show the name of the type, as in part:PartType or offset:Vector3. A row therefore
    // tells neither which of the two a member has nor what lies inside the type, but renaming the
    // type does fail the test.
    case Column::Enum:
    case Column::Parsed:
        return std::string(type->shortName());
    // Brackets go around whatever the element reads as, so the pieces combine: a list of optional
    // ModelPart values becomes [ModelPart?]. A list must have its element column set, since it is
    // dereferenced without a check.
    case Column::List:
        return "[" + kindOf(*column.element) + "]";
    // Key and value follow the same rules as other columns. For featureIds of LauncherConfigLO the
    // key gives int, the value is itself a list and gives [int], and together they read
    // {int=[int]}.
    case Column::Map:
        return "{" + kindOf(*column.key) + "=" + kindOf(*column.element) + "}";
    // The place of the mark carries meaning: [SpaceInfo?] is a list of optional entries, while
    // [SpaceInfo]? would be an optional list.
    case Column::Optional:
        return kindOf(*column.element) + "?";
    // A nested record also shows its own members in parentheses, so a move inside it is noticed
    // too. exeUnit of PortalLO is an optional record: the inner call gives ct:text mapid:int and
    // so on, this line puts ExeUnit( and ) around it, and the branch for Optional adds the
    // question mark.
    case Column::Record:
        return std::string(type->shortName()) + "(" + columnsOf(column) + ")";
    }
    // Reached when the form has no branch above. The member then reads as a name with nothing
    // after the colon, such as id:, which fits no row, so the test fails instead of passing over
    // the column.
    return "";
}

// Serves both a whole table and a record inside one, so both are written the same way. A record
// without members gives an empty string.
std::string columnsOf(const Column& record)
{
    std::string all;
    // Has to keep the order of the record; sorting the members by name, for instance, would make a
    // moved one invisible to the test.
    for (auto& member : record.members)
        all += filled("{0}{1}:{2}", all.empty() ? "" : " ", member.name, kindOf(*member.column));
    return all;
}

/// The file has no names of columns: who moves one reads the wrong values from all players' files.
const std::map<std::string_view, std::string_view> layout = {
    {"AccumulationCostConfigLO",
     "id:text activityId:text period:int costAmount:int reward:rewards"},
    {"ActivityConfigValueLO", "id:text content:text"},
    {"ActivityTypeConfigLO", "id:text type:text name:lang banner:text description:lang"},
    {"AdventureConstantConfigLO", "id:text content:text"},
    {"AdventureLevelConfigLO",
     "id:int reward:rewards baseAtts:attributes resPaths:[text] skillNum:int"},
    {"AdventureRankRewardConfigLO", "id:int reward:rewards rewardRanking:int"},
    {"AdventureSkillLO", "id:int baseWeights:int"},
    {"AppentBuffEffectLO", "id:int resPath:text bindName:text"},
    {"ArmorConfigLO",
     "id:int wearProperty:attributes skinId:int name:lang icon:text quality:int access:lang"},
    {"ArmorEnhancePropertyConfigLO",
     "id:int enhanceType:text level:int enhanceCost:costs enhanceProperty:attributes armorLv:int"},
    {"ArmorLevelConfigLO", "id:int upCost:costs systemProperty:attributes name:lang callname:lang"},
    {"ArmorStarConfigLO", "id:int armorId:int level:int upStartCost:costs property:attributes"},
    {"ArtilleryConfigLO", "id:int resPath:text flyId:int targetRadius:float targetCount:int"},
    {"AttributeConfigLO", "id:text content:lang isRate:bool isShow:bool icon:text"},
    {"BarrackCardConfigLO", "id:int name:lang icon:text quality:int description:lang access:lang "
                            "skills:[int] belong:[int] decompositionReward:rewards"},
    {"BarrackCardSuitAttrsConfigLO",
     "id:int name:lang sectId:int costCards:costs property:attributes"},
    {"BarrackLotteryTypeConfigLO",
     "id:text tipsRreward:rewards singleItemCost:costs singleCurrencyCost:costs "
     "multiItemCost:costs multiCurrencyCost:costs"},
    {"BarrackSectCardAttrsConfigLO", "id:int property:attributes"},
    {"BoxConfigLO", "id:int freePeriodInMinute:int"},
    {"BoxDiscountConfigLO", "id:int discount:float"},
    {"BoxLevelConfigLO", "id:text boxId:int maxPlayerLevel:int name:lang icon:text background:text "
                         "frame:text description:lang costs:[text] costDiscount:[bool]"},
    {"BuffEffectConfigLO",
     "id:int name:lang icon:text desc:lang effect:int boneName:text buffTarget:BuffTarget "
     "buffType:BuffType buffParam:BuffParam? lastTime:float spaceTime:float lockChapter:int "
     "limitCount:int baseWeights:int isShow:bool cpFactor:float mids:[int] isPet:bool"},
    {"BulletLayoutConfigLO",
     "id:int coordinate:BulletCoordinate isRebel:bool spaceTime:float cycleCount:float "
     "startBullet:StartBullet? startBoneName:text isTargetByStart:bool targetType:BulletTargetType "
     "targetParam:float customBullets:[CustomBullet?]"},
    {"ChargeGoodsConfigLO",
     "id:text discount:int firstRewardStr:rewards firstExtraRewardStr:rewards rewardStr:rewards "
     "describe:lang name:lang"},
    {"ChatChannelConfigLO", "id:int chatChannel:int verifyId:text allowSend:bool time:int"},
    {"ChatConfigLO", "id:int type:text content:lang"},
    {"ColorConfigLO", "id:text key:text value:long style:int color:text"},
    {"ConditionSettingLO", "id:text onlyPlayerLevel:int desc:lang icon:text"},
    {"ConfigValueLO", "id:text content:text"},
    {"CostConfigLO", "id:text costStr:costs"},
    {"CostItemPriceLO", "id:text type:text code:int exitCost:bool priceTpye:int priceAmount:float"},
    {"CrusadeBossConfigLO", "id:int roskinId:int initAttr:attributes initHp:long restChapter:text "
                            "bossChapter:text bossName:lang"},
    {"CrusadeBossRationConfigLO", "id:int ratio:float"},
    {"CrusadeChallengeRewardConfigLO", "id:text bossId:int damage:int rewardStr:rewards"},
    {"CrusadeConstantConfigLO", "id:text content:text"},
    {"CrusadeRankConfigLO", "id:int rewardStr:rewards rewardRanking:int"},
    {"CrusadeSkillLO", "id:int baseWeights:int"},
    {"CurrencyConfigLO", "id:int icon:text name:lang describe:lang quality:int useLevel:int"},
    {"DescribeConfigLO", "id:int content:text"},
    {"DungeonBuffDepotConfigLO", "id:int group:int money:int buffid:int weights:int"},
    {"DungeonChapterConfigLO",
     "id:int preChapterIds:[int] chapterType:int difficult:ChapterDifficult challengeCostStr:costs "
     "passFight:int travelReward:rewards sweepItemCostStr:costs sweepCurrencyCostStr:costs "
     "travelRewardStr:rewards team:bool icon:text name:lang desc:lang controlFight:int"},
    {"DungeonConstantConfigLO", "id:text content:text"},
    {"DungeonLevelConfigLO", "id:int needExp:int"},
    {"DungeonMapConfigLO",
     "id:int chapterId:int lv:int flagType:int baseAtts:attributes resPaths:[text] depotType:int "
     "welfare:DungeonWelfare? exp:int sceneExp:int demon:DungeonDemon?"},
    {"EffectConfigLO", "id:int resPath:text effectType:EffectType spaceTime:float"},
    {"EmailConfigValueLO", "id:text content:text"},
    {"EmailId2NameConfigLO", "id:int name:lang"},
    {"EmailTemplateConfigLO",
     "id:int expireTime:int title:lang content:lang senderNpcId:int senderName:lang"},
    {"EquipAdditionAttrsConfigLO", "id:int nextId:int property:attributes"},
    {"EquipBaseAttrsConfigLO", "id:int nextId:int quality:int grade:int property:attributes "
                               "cost:costs decomposeReward:rewards"},
    {"EquipBasicConfigLO", "id:text content:lang"},
    {"EquipConfigLO", "id:int nextId:int part:PartType subType:int suitType:int equipLv:int "
                      "gemHoleAmount:int baseAttrsId:int name:lang color:int power:int icon:text "
                      "models:[ModelPart?] racName:text operates:[int] equipSkill:int"},
    {"EquipEnhanceConfigLO", "id:int coefficient:int cost:costs"},
    {"EquipEnhanceFactorConfigLO", "id:text equipLv:int part:PartType property:text factor:int"},
    {"EquipQualityAttrsConfigLO",
     "id:int name:lang quality:int equipLv:int amount:int property:attributes"},
    {"EquipSuitAttrsConfigLO", "id:int name:text type:int amount:int property:attributes"},
    {"EquipSuitNameConfigLO", "id:int name:lang"},
    {"ExchangeGiftConfigLO",
     "id:int introduce:lang openLevel:int iosStoreId:text androidStoreId:text webStoreId:text"},
    {"ExchangeGoldConfigLO", "id:int costJode:int rewardGold:text name:lang icon:text"},
    {"ExchangeJodeConfigLO", "id:int name:lang icon:text recommended:bool iosStoreId:text "
                             "androidStoreId:text webStoreId:text"},
    {"FacebookShareConfigLO",
     "id:text period:int shareTimes:int rewardStr:rewards daily:bool activityId:text"},
    {"FashionConfigLO",
     "id:int type:FashionType propertyStr:attributes talentPropertyStr:attributes getdes:lang "
     "talentBuffId:int equipSkill:int storeId:int name:lang iconFemale:text iconMale:text "
     "fashionGetType:int quality:int skinid:int weaponParts:[ModelPart?] modelFemaleId:int "
     "modelMaleId:int describe:lang"},
    {"FestivalActivityConfigLO",
     "id:text activityId:text period:int reward:rewards cost:costs limit:int"},
    {"FightConfigLO", "id:FightType reviveCount:int reviveCostStrs:costs"},
    {"FirstChargeConfigLO", "id:int rewards:rewards fashionId:int"},
    {"FlyEffectConfigLO",
     "id:int resName:text delayTime:float speed:float acc:float maxSpeed:float isSetRot:bool "
     "isReflex:bool reflexCount:int isRebound:bool flyMaxDis:float throughType:BlockType "
     "isRepel:bool repelSpeed:float repelTime:float hitEffect:text isHitBindBone:bool "
     "hitBoneName:text hitBonePos:Vector3 hitBoneDir:Vector3 colliderHitEffect:text "
     "damageRound:float damageMaxCount:int collideSkills:[int] flyFeatureIds:[int]"},
    {"FlyExplodeConfigLO", "id:int targetCount:int radius:float isCheckCollider:bool flyid:int "
                           "lightningRes:text damageType:int hitEffect:text"},
    {"FlyFeatureConfigLO", "id:int minTime:float maxTime:float probability:int type:int "
                           "minAngle:float maxAngle:float splits:[FlySplit?] restoreTime:float"},
    {"FormulaLO", "id:text content:text"},
    {"FriendConfigValueLO", "id:text content:text"},
    {"GAConfigLO", "id:text type:GAType condition:int icon:text name:lang"},
    {"GemConfigLO", "id:int level:int partTypes:[PartType] property:attributes"},
    {"GiftsConfigLO", "id:int itemStr:costs exp:int"},
    {"GuideConfigLO", "id:int condition:text guideTalkId:int steps:[int]"},
    {"GuideContentConfigLO", "id:int action:GuideOperats forceGuide:bool showBGMask:bool "
                             "Guideposition:int effect:int guideDesc:text"},
    {"HappyLotteryConfigLO", "id:text period:int reward:rewards"},
    {"HappyLotteryCostConfigLO", "id:text period:int times:int cost:costs"},
    {"HappyLotteryIntegralConfigLO", "id:text period:int integral:int reward:rewards"},
    {"HelpConfigLO", "id:text desc:lang"},
    {"ItemConfigLO",
     "id:int name:lang icon:text quality:int stack:bool sort:int itemType:int useDescribe:text "
     "useLevel:int operates:[int] selectReward:rewards describe:lang access:lang"},
    {"ItemUseTypeValueLO", "id:text name:text"},
    {"LauncherConfigLO",
     "id:int type:text fly:int spaceInfos:[SpaceInfo?] lineCount:int ooTime:float "
     "lineSpaceTime:float lineHeight:float spaceTime:float totalCount:int featureIds:{int=[int]}"},
    {"LevelSettingLO", "id:int exp:long property:attributes buyVitalityCount:int"},
    {"LimitBuyConfigLO",
     "id:text activityId:text name:lang period:int reward:rewards cost:costs limit:int"},
    {"ModelSettingLO", "id:int name:text model:text attackEffect:text SkillEffect:text"},
    {"MonsterAIConfigLO",
     "id:text fireSkillMinDis:float fireSkillMaxDis:float patrolDis:float chaseDis:float "
     "interval_skill:float die_fire_skillid:int isStealth:bool"},
    {"MonsterConfigLO", "id:int model:int name:lang addition:int isBoss:bool isRepel:bool "
                        "factors:attributes rewardGroupIds:[int] rewardRates:[int] "
                        "rewardTimes:[int] skillids:[int] ai_id:text mpReward:int"},
    {"MonsterRewardConfigLO", "id:int groupId:int rewardTypeCode:RewardType baseId:int "
                              "content:text minCount:int maxCount:int weight:int"},
    {"NetResultCodeLO", "id:int content:lang desc:lang"},
    {"PartnerConfigLO",
     "id:int sectId:int sex:Sex finishRewards:rewards adventureDuration:long name:lang job:lang "
     "icon:text modelId:int btnType:int describe:lang chatIds:[int]"},
    {"PartnerConfigValueLO", "id:text content:text"},
    {"PartnerLevelConfigLO", "id:int upgradeExp:int helpMate:int name:lang type:int"},
    {"PetConfigLO", "id:int name:lang icon:text quality:int petType:int modelId:int skillId:int"},
    {"PetConfigValueLO", "id:text content:text"},
    {"PetInBattlePositionConfigLO", "id:text level:int"},
    {"PetLevelConfigLO", "id:int upgradeItemStr:costs resetRewardStr:rewards attrRadio:int "
                         "level:int petId:int additionStr:attributes"},
    {"PetQualityConfigLO",
     "id:int upgradeQualityExp:int propertyStr:attributes petId:int nextId:int devourExp:int "
     "var:int grade:int skillIds:[int] petSkillIds:[int] quality:int"},
    {"PetSkillConfigLO",
     "id:int describe:lang skillEffectId:int buffEffectId:int propertyStr:attributes"},
    {"PlayerBasicConfigLO", "id:text content:text"},
    {"PlayerBuffConfigLO",
     "id:text name:lang icon:text describe:int addition:lang rewards:rewards type:text sortId:int"},
    {"PortalLO", "id:int exeUnit:ExeUnit(ct:text mapid:int npcid:int page:text param:text "
                 "ui:text)? typeName:lang btnName:lang icon:text"},
    {"PostConfigLO", "id:int template:lang"},
    {"ProgressShowConfigLO", "id:int icon:text title:lang duration:float"},
    {"PropertyUpLO", "id:text target:text"},
    {"RandomTaskContentConfigLO",
     "id:int content:lang targetType:int targetNpcId:[int] "
     "targetContent:TargetContent(afterProgress:int intellType:text intellValue:int isAuto:bool "
     "itemInfo:text mapId:int petId:int portalId:int portalNpcId:int)? publishNpcId:int "
     "submitNpcId:int publishTalkId:int executeTalkId:int submitTalkId:int"},
    {"RankingConfigLO", "id:text name:lang desc:text"},
    {"RoleConfigLO", "id:Sex skinId:int parts:[ModelPart?] racName:text defaultAttr:attributes"},
    {"RoleSkinLO", "id:int name:lang body:text icon:text portrait:text skillids:[int] "
                   "hitAction:int hpEffect:text offect:Vector3 scale:float"},
    {"SectConfigLO", "id:int passDungeonId:int exitCostStr:costs suppressRewardStr:rewards "
                     "defaultJobId:int name:lang bg:text icon:text joinTitle:lang describe:lang"},
    {"SectConfigValueLO", "id:text content:lang"},
    {"SectDonationConfigLO", "id:int maxTimes:int rewardStr:rewards costStr:costs"},
    {"SectExerciseConfigLO",
     "id:int expNumFormula:text expRewardStr:rewards duration:int costStr:costs"},
    {"SectJobConfigLO",
     "id:int sectId:int nextJobId:int costStr:costs wageRewardStr:rewards jobSort:int name:lang"},
    {"SectTaskConfigLO", "id:int sectId:int duration:int rewardStr:rewards jobSort:int name:lang "
                         "describe:lang chatId:int"},
    {"SignDayConfigLO", "id:int day:int type:int dayRewardStr:rewards continuousRewardStr:rewards"},
    {"SkillConfigLO",
     "id:int sectId:int jobSort:int skillType:SkillType skillTypeStr:lang costItemStr:rewards "
     "name:lang icon:text describe:lang quality:int isShow:bool"},
    {"SkillEffectConfigLO",
     "id:int flyRoute:FlyRoute type:SkillCategory timeEvents:[TimeEvent?] launcherId:int "
     "bulletInfos:[BulletInfo?] extraDirs:[float] extraParallels:[float] frameEvents:[SEFEvent?] "
     "isFireDir:bool ewTime:float isewDir:bool ewType:text isTargetDir:bool stateValue:text "
     "time:float speed:float stateValue1:text damge:float fixDamage:int damgetype:int"},
    {"SkillFrameEventConfigLO",
     "id:text behavior:SkillBehavior flyId:int bulletInfos:[BulletInfo?] artilleryId:int "
     "frozeTime:float damageValue:float effect:text isBindBone:bool boneName:text offset:Vector3 "
     "eulerAngles:Vector3 splite_monsterid:int splite_count:int shakeTime:float shakeAmount:float "
     "shakeFactor:float soundName:text isFireOnce:bool flyFeatureIds:[int]"},
    {"SkillLevelConfigLO",
     "id:int level:int skillId:int playerLevelLimit:int costStr:costs propertyStr:attributes "
     "skillType:PlayerSkillType battleSkillIds:[int] cd:float mp:int describe:lang fight:int"},
    {"StoreConfigLO", "id:text refreshCost:costs refreshTimes:[int]"},
    {"StoreGoodsConfigLO", "id:int type:text openLv:int sectId:int quality:int goodsStr:rewards "
                           "trueCostStr:costs price:int discount:int limit:int"},
    {"StoreScoreAnswerConfigLO", "id:text rewardStr:rewards content:lang"},
    {"StoreScoreConstantConfigLO", "id:text content:lang"},
    {"SystemOpenConfigLO", "id:text open:bool desc:lang"},
    {"TaskColorConfigLO", "id:text color:text"},
    {"TaskConfigLO", "id:int type:text preTaskId:int name:lang showProgress:bool totalProgress:int "
                     "finishFixedRewards:rewards"},
    {"TaskTemplateConfigLO",
     "id:int type:text title:lang content:lang description:lang finishFixedRewards:rewards"},
    {"TaskTypeConfigLO", "id:text name:text"},
    {"TrainExpMonsterConfigLO", "id:int nextId:int type:int addExp:int color:text"},
    {"TrainLevelConfigLO", "id:int monsterType:int needExp:int propertyStr:attributes "
                           "specialLv:bool costStr:costs name:lang var:lang"},
    {"TrainValueConfigLO", "id:text contnet:text"},
    {"VitalityBuyConfigLO", "id:int costJode:int rewardVitality:int"},
    {"VitalityConfigValueLO", "id:text content:lang"},
    {"WelfareCardConfigLO", "id:int propertyStr:attributes name:lang icon:text quality:int"},
    {"WelfareCardConfigValueLO", "id:text iosStoreId:text androidStoreId:text"},
    {"WelfareCardLevelConfigLO", "id:int welfareCardId:int level:int upgradeExp:int "
                                 "normalRewardStr:rewards extraRewardStr:rewards"},
};

} // namespace

// A record that changes on purpose needs its row changed in the same step. No data file is read
// here: the test shows that records and rows agree, so a new row has to be checked against what
// the files hold, not just copied from the failure message.
TEST(Columns, StandAsTheFileHasThem)
{
    // The loop below goes over the loaded tables, so a row whose table is gone would go unseen
    // there; the count finds it. If one table takes the place of another the counts agree, and
    // then the loop fails at the new name.
    EXPECT_EQ(CsvLoadAll::tables().size(), layout.size());
    // The check inside is an EXPECT and not an ASSERT, so one wrong table does not stop the loop
    // and a single run lists each mismatch.
    for (auto& table : CsvLoadAll::tables()) {
        auto known = layout.find(table.name());
        // A table without a row is compared with an empty string, so it fails as soon as it has
        // one column, and the message shows the text that a row for it would need. The name is
        // added because the two strings don't say which table they belong to.
        EXPECT_EQ(columnsOf(columnOf(table.type())), known == layout.end() ? "" : known->second)
            << table.name();
    }
}
