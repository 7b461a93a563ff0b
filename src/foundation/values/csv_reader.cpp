/*
 * Fills m_dataList with rows of cells from a file, a stream or a text in memory. LoadFile goes
 * through Load, which takes its lines from ReadLine; LoadStream ends in LoadByChars, which scans
 * the characters itself. Both leave the cutting into cells to Util::Split. KeyCsvReader maps the
 * texts of one row to column numbers, so generateKey has to run after loading and before a lookup.
 */
#include "foundation/values/csv_reader.h"

#include "engine/text/utf.h"
#include "foundation/codes/escapes.h"
#include "foundation/values/csv_util.h"

namespace CsvCommon {

bool CsvReader::LoadFile(const std::string& file, char separator, bool append)
{
    std::string path = "Data/" + file;
    if (!files::isFile(path))
        path =
            workPath.empty() || workPath.ends_with('/') ? workPath + file : workPath + "/" + file;
    auto text = files::readText(path);
    if (!text) {
        Log::Error("file:{0} not find!", file);
        return false;
    }
    filename = path;
    Load(textOfMarked(*text), separator, append);
    return true;
}

void CsvReader::Load(std::string_view text, char separator, bool append)
{
    if (!append) {
        m_dataList.clear();
        // Lets KeyCsvReader drop its keys, which would otherwise still name the columns of the old
        // rows.
        OnClear();
    }
    while (auto line = ReadLine(text))
        if (!line->starts_with("//"))
            Util::Split(*line, m_dataList.emplace_back(), separator);
}

void CsvReader::LoadByChars(const char* chars, int32_t length, char separator, bool append)
{
    if (!chars)
        return;
    // A negative length means that the text ends at its first zero character.
    auto text = length < 0 ? std::string_view(chars) : std::string_view(chars, size_t(length));
    if (!append)
        m_dataList.clear();
    bool quoted = false;
    size_t begin = 0;
    // Runs one step past the last character, so that a final row without a line break is closed
    // too.
    for (size_t i = 0; i <= text.size(); ++i) {
        if (i < text.size() && text[i] == '"')
            quoted = !quoted;
        bool ends = i == text.size() || (!quoted && (text[i] == '\r' || text[i] == '\n'));
        if (!ends)
            continue;
        // Between the two characters of "\r\n" nothing lies, so the pair adds no extra row.
        if (i > begin)
            Util::Split(text.substr(begin, i - begin), m_dataList.emplace_back(), separator);
        begin = i + 1;
    }
}

void CsvReader::LoadStream(Stream& stream, char separator, bool append)
{
    Bytes bytes = readAll(stream);
    LoadByText(textOfMarked(textOf(bytes)), separator, append);
}

std::optional<std::string> CsvReader::ReadLine(std::string_view& text)
{
    if (text.empty())
        return {};
    std::string line(takeLine(text));
    // An odd number of quotation marks opens the row, and the next line with an odd number closes
    // it: a,"b and c",d become a,"bc",d. The end of the text closes it as well.
    for (bool open = !CheckVaild(line); open && !text.empty();) {
        auto next = takeLine(text);
        open = CheckVaild(next);
        line += next;
    }
    return line;
}

bool CsvReader::CheckVaild(std::string_view line)
{
    return std::ranges::count(line, '"') % 2 == 0;
}

int32_t CsvReader::GetXCount(int32_t row) const
{
    return row >= 0 && row < YCount() ? int32_t(m_dataList[size_t(row)].size()) : 0;
}

void CsvReader::ForEach(const Action& action, int32_t begin, std::optional<int32_t> end) const
{
    for (int32_t i = begin; i < end.value_or(YCount()); ++i)
        Log::Guard([&] { action(i, getList(i)); });
}

void KeyCsvReader::generateKey(int32_t row)
{
    if (m_dataList.empty())
        return;
    auto& cells = getList(row);
    // The first column with a text keeps it, and empty cells get no key. In a table with rows, a
    // row number outside of them makes getList throw.
    for (size_t i = 0; i < cells.size(); ++i)
        if (!cells[i].empty() && !KeyToIndexList.emplace(cells[i], int32_t(i)).second)
            Log::Error("Key:{0} Repeat!", cells[i]);
}

int32_t KeyCsvReader::GetIndex(std::string_view key) const
{
    int32_t index = TryIndex(key);
    if (index < 0)
        Log::Error("file:{0} key:{1} not fild!", filename, key);
    return index;
}

int32_t KeyCsvReader::TryIndex(std::string_view key) const
{
    auto at = KeyToIndexList.find(key);
    return at == KeyToIndexList.end() ? -1 : at->second;
}

} // namespace CsvCommon
