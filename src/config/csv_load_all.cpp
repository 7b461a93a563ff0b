#include "config/csv_load_all.h"

#include "config/config_value.h"
#include "config/records/tables.h"
#include "engine/reflection/hotfix.h"

namespace Config {

const std::array<std::string_view, 136> CsvLoadAll::names = {"AccumulationCostConfigLO",
                                                             "ActivityConfigValueLO",
                                                             "ActivityTypeConfigLO",
                                                             "AdventureConstantConfigLO",
                                                             "AdventureLevelConfigLO",
                                                             "AdventureRankRewardConfigLO",
                                                             "AdventureSkillLO",
                                                             "AppentBuffEffectLO",
                                                             "ArmorConfigLO",
                                                             "ArmorEnhancePropertyConfigLO",
                                                             "ArmorLevelConfigLO",
                                                             "ArmorStarConfigLO",
                                                             "ArtilleryConfigLO",
                                                             "AttributeConfigLO",
                                                             "BarrackCardConfigLO",
                                                             "BarrackCardSuitAttrsConfigLO",
                                                             "BarrackLotteryTypeConfigLO",
                                                             "BarrackSectCardAttrsConfigLO",
                                                             "BoxConfigLO",
                                                             "BoxDiscountConfigLO",
                                                             "BoxLevelConfigLO",
                                                             "BuffEffectConfigLO",
                                                             "BulletLayoutConfigLO",
                                                             "ChargeGoodsConfigLO",
                                                             "ChatChannelConfigLO",
                                                             "ChatConfigLO",
                                                             "ColorConfigLO",
                                                             "ConditionSettingLO",
                                                             "ConfigValueLO",
                                                             "CostConfigLO",
                                                             "CostItemPriceLO",
                                                             "CrusadeBossConfigLO",
                                                             "CrusadeBossRationConfigLO",
                                                             "CrusadeChallengeRewardConfigLO",
                                                             "CrusadeConstantConfigLO",
                                                             "CrusadeRankConfigLO",
                                                             "CrusadeSkillLO",
                                                             "CurrencyConfigLO",
                                                             "DescribeConfigLO",
                                                             "DungeonBuffDepotConfigLO",
                                                             "DungeonChapterConfigLO",
                                                             "DungeonConstantConfigLO",
                                                             "DungeonLevelConfigLO",
                                                             "DungeonMapConfigLO",
                                                             "EffectConfigLO",
                                                             "EmailConfigValueLO",
                                                             "EmailId2NameConfigLO",
                                                             "EmailTemplateConfigLO",
                                                             "EquipAdditionAttrsConfigLO",
                                                             "EquipBaseAttrsConfigLO",
                                                             "EquipBasicConfigLO",
                                                             "EquipConfigLO",
                                                             "EquipEnhanceConfigLO",
                                                             "EquipEnhanceFactorConfigLO",
                                                             "EquipQualityAttrsConfigLO",
                                                             "EquipSuitAttrsConfigLO",
                                                             "EquipSuitNameConfigLO",
                                                             "ExchangeGiftConfigLO",
                                                             "ExchangeGoldConfigLO",
                                                             "ExchangeJodeConfigLO",
                                                             "FacebookShareConfigLO",
                                                             "FashionConfigLO",
                                                             "FestivalActivityConfigLO",
                                                             "FightConfigLO",
                                                             "FirstChargeConfigLO",
                                                             "FlyEffectConfigLO",
                                                             "FlyExplodeConfigLO",
                                                             "FlyFeatureConfigLO",
                                                             "FormulaLO",
                                                             "FriendConfigValueLO",
                                                             "GAConfigLO",
                                                             "GemConfigLO",
                                                             "GiftsConfigLO",
                                                             "GuideConfigLO",
                                                             "GuideContentConfigLO",
                                                             "HappyLotteryConfigLO",
                                                             "HappyLotteryCostConfigLO",
                                                             "HappyLotteryIntegralConfigLO",
                                                             "HelpConfigLO",
                                                             "ItemConfigLO",
                                                             "ItemUseTypeValueLO",
                                                             "LauncherConfigLO",
                                                             "LevelSettingLO",
                                                             "LimitBuyConfigLO",
                                                             "ModelSettingLO",
                                                             "MonsterAIConfigLO",
                                                             "MonsterConfigLO",
                                                             "MonsterRewardConfigLO",
                                                             "NetResultCodeLO",
                                                             "PartnerConfigLO",
                                                             "PartnerConfigValueLO",
                                                             "PartnerLevelConfigLO",
                                                             "PetConfigLO",
                                                             "PetConfigValueLO",
                                                             "PetInBattlePositionConfigLO",
                                                             "PetLevelConfigLO",
                                                             "PetQualityConfigLO",
                                                             "PetSkillConfigLO",
                                                             "PlayerBasicConfigLO",
                                                             "PlayerBuffConfigLO",
                                                             "PortalLO",
                                                             "PostConfigLO",
                                                             "ProgressShowConfigLO",
                                                             "PropertyUpLO",
                                                             "RandomTaskContentConfigLO",
                                                             "RankingConfigLO",
                                                             "RoleConfigLO",
                                                             "RoleSkinLO",
                                                             "SectConfigLO",
                                                             "SectConfigValueLO",
                                                             "SectDonationConfigLO",
                                                             "SectExerciseConfigLO",
                                                             "SectJobConfigLO",
                                                             "SectTaskConfigLO",
                                                             "SignDayConfigLO",
                                                             "SkillConfigLO",
                                                             "SkillEffectConfigLO",
                                                             "SkillFrameEventConfigLO",
                                                             "SkillLevelConfigLO",
                                                             "StoreConfigLO",
                                                             "StoreGoodsConfigLO",
                                                             "StoreScoreAnswerConfigLO",
                                                             "StoreScoreConstantConfigLO",
                                                             "SystemOpenConfigLO",
                                                             "TaskColorConfigLO",
                                                             "TaskConfigLO",
                                                             "TaskTemplateConfigLO",
                                                             "TaskTypeConfigLO",
                                                             "TrainExpMonsterConfigLO",
                                                             "TrainLevelConfigLO",
                                                             "TrainValueConfigLO",
                                                             "VitalityBuyConfigLO",
                                                             "VitalityConfigValueLO",
                                                             "WelfareCardConfigLO",
                                                             "WelfareCardConfigValueLO",
                                                             "WelfareCardLevelConfigLO"};

const std::vector<TableEntry>& CsvLoadAll::tables()
{
    static const std::vector<TableEntry> all = [] {
        std::vector<TableEntry> tables = {table<ConfigValueLO>(), table<FormulaLO>()};
        for (auto family : {&combatTables, &growthTables, &contentTables})
            tables.insert(tables.end(), family->begin(), family->end());
        std::ranges::sort(tables, {}, &TableEntry::name);
        return tables;
    }();
    return all;
}

void CsvLoadAll::InitBinary()
{
    HOTFIX_STATIC(InitBinary);
    ConfigUtility::Init(GetInitAction());
}

std::vector<ConfigUtility::Reader> CsvLoadAll::GetInitAction(std::span<const TableEntry> records)
{
    HOTFIX_STATIC(GetInitAction, records);
    std::vector<ConfigUtility::Reader> readers(names.size());
    for (auto& record : records) {
        auto place = std::ranges::find(names, record.name());
        assert(place != names.end() && "a record without a table");
        readers[place - names.begin()] = [record](BinaryReader& reader) {
            record.InitBytes(reader);
        };
    }
    return readers;
}

void CsvLoadAll::LangTo(std::span<const TableEntry> records)
{
    HOTFIX_STATIC(LangTo, records);
    for (auto& table : records)
        table.LangToAll();
}

std::vector<LangConfig> CsvLoadAll::GetLang(std::span<const TableEntry> records)
{
    HOTFIX_STATIC(GetLang, records);
    std::vector<LangConfig> all;
    for (auto& reader : GetInitAction(records))
        all.push_back({reader, {}});
    for (auto& table : records)
        if (table.hasTexts())
            all[std::ranges::find(names, table.name()) - names.begin()].getLang =
                [table](auto& texts) { table.GetLang(texts); };
    return all;
}

static const TableEntry& tableNamed(std::string_view name)
{
    auto found = std::ranges::find(CsvLoadAll::tables(), name, &TableEntry::name);
    if (found == CsvLoadAll::tables().end())
        throw BadValue(filled("there is no table {0}", name));
    return *found;
}

Any CsvLoadAll::Get(const std::string& table, const Any& id)
{
    HOTFIX_STATIC(Get, table, id);
    return tableNamed(table).get(id);
}

AnyList CsvLoadAll::GetAll(const std::string& table)
{
    HOTFIX_STATIC(GetAll, table);
    return tableNamed(table).getAll();
}

std::vector<std::string> CsvLoadAll::GetTexts()
{
    HOTFIX_STATIC(GetTexts);
    std::unordered_set<std::string> texts;
    for (auto& table : GetLang())
        if (table.getLang)
            table.getLang(texts);
    return {texts.begin(), texts.end()};
}

} // namespace Config
