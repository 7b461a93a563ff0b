#include "config/records/tables.h"

namespace Config {

const std::vector<TableEntry> contentTables = {};

} // namespace Config
