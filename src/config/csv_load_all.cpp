/*
 * Ties the client's record types to the blocks of the table file through the place of each name in
 * the list of names. InitBinary passes one reader a place to ConfigUtility::Init, and a filled
 * reader goes through readTable, which turns to the installed file when the block can't be used.
 * GetLang relies on the same places to pair each reader with what collects the texts of its table.
 * The order of the records themselves does not matter for reading, since the place is looked up by
 * name.
 */
#include "config/csv_load_all.h"

#include "config/config_value.h"
#include "config/records/tables.h"
#include "engine/reflection/hotfix.h"
#include "foundation/log/log.h"
#include "resources/packs/kept_packs.h"

namespace Config {

// New ones stand at the end, whatever their name: older programs read the file by these places.
const std::vector<std::string_view> CsvLoadAll::names = {
    "AccumulationCostConfigLO",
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
    "WelfareCardLevelConfigLO",
};

// Built once, at the first call, from the two records named here and the three families. The
// entries of the families are copied, so the families must be filled before that call; what is
// added to them later does not show up here.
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

/// False if the client came without it, or if it can't be read there either.
static bool readInstalled(const TableEntry& table, size_t place)
{
    auto file = ConfigUtility::GetInstalledBytes();
    // The list ends at the wanted place, so ReadBlocks passes over the blocks before it and stops
    // after it: place 2 gives three readers, of which the first two are empty.
    std::vector<ConfigUtility::Reader> readers(place + 1);
    // This calls InitBytes and not readTable, so a failure in the installed file does not start
    // the same fallback again.
    readers[place] = [&](BinaryReader& reader) { table.InitBytes(reader); };
    return file && Log::Guard([&] { ConfigUtility::ReadBlocks(*file, readers); });
}

/// A patch for newer programs may bring other columns: then the table stays as the client came with
/// it.
static void readTable(const TableEntry& table, size_t place, BinaryReader& reader)
{
    try {
        table.InitBytes(reader);
        // InitBytes can return without the rows counting as loaded. Then the installed table is
        // tried as well, and the load goes on whether or not that works.
        if (!table.rows().wasLoaded)
            readInstalled(table, place);
    } catch (const std::exception& failure) {
        Log::Error("config: {0} can't be read: {1}", table.name(), failure.what());
        // If the installed table fails too, the first failure is thrown on and ends the load.
        // Under Init, KeptPacks then hears of it there, so the call below is for the case where
        // the fallback worked.
        if (!readInstalled(table, place))
            throw;
        Tovu::KeptPacks::Suspect(); // or the disk has damaged it
    }
}

std::vector<ConfigUtility::Reader> CsvLoadAll::GetInitAction(std::span<const TableEntry> records)
{
    HOTFIX_STATIC(GetInitAction, records);
    std::vector<ConfigUtility::Reader> readers(names.size());
    for (auto& record : records) {
        // The index in the list is the number of the block: "ActivityConfigValueLO" stands second,
        // so its reader goes to place 1. Places without a record keep an empty reader, whose block
        // is skipped.
        size_t place = std::ranges::find(names, record.name()) - names.begin();
        assert(place < names.size() && "a table that the list of names lacks");
        // The record and its place are captured by copy, because the reader is called after this
        // loop has ended and must not depend on the caller's span.
        readers[place] = [record, place](BinaryReader& reader) {
            readTable(record, place, reader);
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
    // There is one entry for each place of the file, also where no record exists. getLang stays
    // empty for a table without texts, so it has to be tested before it is called, as GetTexts
    // does.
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
    // Compares the names one by one. The reference that is returned points into the static list of
    // tables(), so it stays valid after the call.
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
    // The set keeps a text that several tables share just once, and it leaves the result in no
    // particular order.
    std::unordered_set<std::string> texts;
    for (auto& table : GetLang())
        if (table.getLang)
            table.getLang(texts);
    return {texts.begin(), texts.end()};
}

} // namespace Config
