#pragma once
#include "config/table_writer.h"

/// Loads tables from rows as JSON, through the file that the client reads.
inline void loadRows(const std::vector<Config::TableRows>& rows)
{
    ConfigUtility::ReadBlocks(Config::WriteTables(rows), Config::CsvLoadAll::GetInitAction());
}

/// Rows stay until others are loaded, also from one test to the next.
inline void emptyTables()
{
    std::vector<Config::TableRows> none;
    for (auto& table : Config::CsvLoadAll::tables())
        none.push_back({std::string(table.name()), "[]"});
    loadRows(none);
}
