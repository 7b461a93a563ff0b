#pragma once
#include "config/config_utility.h"
#include "config/lang.h"
#include "config/table.h"

namespace Config {

/// The tables of the file, and what is done with all of them.
class CsvLoadAll {
public:
    /// Their names in the order of the file.
    static const std::vector<std::string_view> names;
    /// The records that the client has, sorted by their names.
    static const std::vector<TableEntry>& tables();

    static void InitBinary();
    /// One reader a table of the file, empty where there is no record.
    static std::vector<ConfigUtility::Reader>
    GetInitAction(std::span<const TableEntry> records = tables());
    static void LangTo(std::span<const TableEntry> records = tables());
    static std::vector<LangConfig> GetLang(std::span<const TableEntry> records = tables());

    // For scripts, which name a table: CsvLoadAll.Get("GuideConfigLO", 5). A table that the client
    // does not have throws.
    static Any Get(const std::string& table, const Any& id);
    static AnyList GetAll(const std::string& table);
    /// The source texts of all tables.
    static std::vector<std::string> GetTexts();
    REFLECT(CsvLoadAll, Get, GetAll, GetTexts)
};

} // namespace Config
