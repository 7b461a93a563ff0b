#pragma once
#include "engine/files/stream.h"
#include "engine/ordered_map.h"

#include <functional>

namespace CsvCommon {

using Row = std::vector<std::string>;

/// Rows of cells from a text with one separator character. There is no unquoting: quotation marks
/// only keep line breaks inside a row.
class CsvReader {
public:
    virtual ~CsvReader() = default;

    /// From "Data/", or else from the work folder.
    virtual bool LoadFile(const std::string& file, char separator, bool append = false);
    /// Line by line: comments are skipped, an empty line is an empty row, and the line breaks
    /// inside of quotation marks go.
    void Load(std::string_view text, char separator, bool append = false);
    /// Character by character: there are no comments, an empty line is no row, and the line breaks
    /// inside of quotation marks stay.
    void LoadByText(std::string_view text, char separator, bool append = false)
    {
        LoadByChars(text.data(), int32_t(text.size()), separator, append);
    }
    void LoadByChars(const char* chars, int32_t length, char separator, bool append = false);
    void LoadStream(Stream& stream, char separator, bool append = false);

    /// Takes the next line off the text, with those that a quotation mark holds together.
    static std::optional<std::string> ReadLine(std::string_view& text);
    /// Whether its quotation marks come in pairs.
    static bool CheckVaild(std::string_view line);

    int32_t YCount() const { return int32_t(m_dataList.size()); }
    /// 0 outside of the rows.
    int32_t GetXCount(int32_t row) const;
    const Row& getList(int32_t row) const { return m_dataList.at(size_t(row)); }
    /// From `begin` up to, not including, `end`. A failure is logged, and the next row follows.
    using Action = std::function<void(int32_t index, const Row& row)>;
    void ForEach(const Action& action, int32_t begin = 0, std::optional<int32_t> end = {}) const;

    std::string workPath;
    std::string filename; // the last one that LoadFile opened

protected:
    virtual void OnClear() {}

    std::vector<Row> m_dataList;
};

/// A table whose columns are found by the texts of one row.
class KeyCsvReader : public CsvReader {
public:
    explicit KeyCsvReader(std::string folder = {}) { workPath = std::move(folder); }

    void generateKey(int32_t row);
    /// -1, with an error in the log, if there is no such column.
    int32_t GetIndex(std::string_view key) const;
    /// -1 if there is no such column.
    int32_t TryIndex(std::string_view key) const;

protected:
    void OnClear() override { KeyToIndexList.clear(); }

    OrderedMap<std::string, int32_t> KeyToIndexList;
};

} // namespace CsvCommon
