#include "config/records/tables.h"

namespace Config {

const std::vector<TableEntry> growthTables = {};

} // namespace Config
