#pragma once
#include "config/config_utility.h"
#include "config/table_writer.h"
#include "game/test_content.h"

/// A client whose packs hold these tables; all others are empty.
struct ClientWithTables : TestContent {
    void load(const std::vector<Config::TableRows>& tables) const
    {
        write("Data/AllConfig.bytes", Config::WriteTables(tables));
        ConfigUtility::LoadAllConfig();
    }
};
