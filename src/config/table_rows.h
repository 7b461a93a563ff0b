#pragma once
#include "config/table.h"

/// A table as scripts have it, its rows by their keys. They change a row, enter one as a table of
/// its columns, written as the client's own tables are, or take one away:
///
///     local goods = Config.StoreGoodsConfigLO.GetAll()
///     goods[101].price = 50
///     goods[9001] = {type = "HOT", goodsStr = "2_1101_1", trueCostStr = "0_1_30", limit = 10}
///     goods[102] = nil
Any rowsForScripts(const TableEntry& table);
