/*
 * Loads a text table through TextLoad and looks up its cells by row and column.
 */
#include "config/csv_load_key.h"

#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"
#include "resources/packs/text_load.h"

namespace CsvCommon {

bool CsvLoadKey::LoadFile(const std::string& file, char separator, bool append)
{
    HOTFIX(LoadFile, file, separator, append);
    // A file that is not found returns before LoadStream, so rows read earlier are left alone.
    auto stream = TQ::TextLoad::GetStream(file);
    if (!stream) {
        Log::Error("file:{0} not find!", file);
        return false;
    }
    LoadStream(*stream, separator, append);
    return true;
}

std::string CsvLoadKey::getStr(int32_t row, int32_t column) const
{
    HOTFIX(getStr, row, column);
    // The column is checked against the width of this row, so rows may differ in length.
    bool exists = column >= 0 && column < GetXCount(row);
    return exists ? getList(row)[size_t(column)] : std::string();
}

std::vector<std::string> CsvLoadKey::getStrs(int32_t row, int32_t column, char separator) const
{
    HOTFIX(getStrs, row, column, separator);
    std::string cell = getStr(row, column);
    // An empty or absent cell gives no pieces at all.
    if (cell.empty())
        return {};
    auto pieces = split(cell, std::string_view(&separator, 1));
    return {pieces.begin(), pieces.end()};
}

} // namespace CsvCommon
