#pragma once
#include "config/csv_load_all.h"

namespace Config {

/// Rows that do not fit their table; the message names table, row and column.
class BadTable : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// One variant of a table: an array of objects with the column names as members.
struct TableRows {
    std::string table; // "ConfigValueLO"
    std::string json;
    std::string variant; // "", "cn", "cn_forcheck"
};

/// Writes the file that the client loads, from the column descriptions that it is read with.
///
/// A missing member gets the default of its column. What the file keeps as one text, rewards for
/// example, is a text here too. Tables without rows are written as absent.
Bytes WriteTables(std::span<const TableRows> all,
                  std::span<const TableEntry> records = CsvLoadAll::tables());

} // namespace Config
