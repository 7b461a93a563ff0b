#pragma once
#include "config/table_writer.h"

/// Loads tables from rows as JSON, through the file that the client reads.
inline void loadRows(const std::vector<Config::TableRows>& rows)
{
    ConfigUtility::ReadBlocks(Config::WriteTables(rows), Config::CsvLoadAll::GetInitAction());
}
