#pragma once
#include "config/table.h"

/// The records of each family. Every name must be one of the file's tables.
namespace Config {

extern const std::vector<TableEntry> combatTables;
extern const std::vector<TableEntry> growthTables;
extern const std::vector<TableEntry> contentTables;

} // namespace Config
