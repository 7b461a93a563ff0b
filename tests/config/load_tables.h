#pragma once
#include "config/config_utility.h"
#include "config/table_writer.h"

/// Loads these tables as the client does; all others keep what they hold.
inline void loadTables(const std::vector<Config::TableRows>& tables)
{
    ConfigUtility::ReadBlocks(Config::WriteTables(tables), Config::CsvLoadAll::GetInitAction());
}
