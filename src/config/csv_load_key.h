/*
 * Gives the cells of a text table as typed values: each getter fetches the text through getStr and
 * hands it to the parser in Util for its type, so a column out of range reaches the parser as an
 * empty text.
 */
#pragma once
#include "foundation/values/csv_reader.h"
#include "foundation/values/csv_util.h"

namespace CsvCommon {

/// A text table from the packs' data folder, with its cells as values. A cell that is not there
/// reads as the empty text.
class CsvLoadKey : public KeyCsvReader {
public:
    using KeyCsvReader::KeyCsvReader;

    bool LoadFile(const std::string& file, char separator, bool append = false) override;

    std::string getStr(int32_t row, int32_t column) const;
    std::vector<std::string> getStrs(int32_t row, int32_t column, char separator) const;

    // The default goes to the parser together with the text, so it is the parser that decides when
    // it applies. The same holds for the other getters with a default.
    int32_t getInt(int32_t row, int32_t column, int32_t byDefault = 0) const
    {
        return Util::IntParse(getStr(row, column), byDefault);
    }
    float getFloat(int32_t row, int32_t column, float byDefault = 0) const
    {
        return Util::FloatParse(getStr(row, column), byDefault);
    }
    int64_t getLong(int32_t row, int32_t column, int64_t byDefault = 0) const
    {
        return Util::LongParse(getStr(row, column), byDefault);
    }
    bool getBool(int32_t row, int32_t column, bool byDefault = false) const
    {
        return Util::BoolParse(getStr(row, column), byDefault);
    }
    // The separator divides the values within one cell and is independent of the one given to
    // LoadFile.
    std::vector<int32_t> getInts(int32_t row, int32_t column, char separator) const
    {
        return Util::IntsParse(getStr(row, column), separator);
    }
    std::vector<float> getFloats(int32_t row, int32_t column, char separator) const
    {
        return Util::FloatsParse(getStr(row, column), separator);
    }
    std::vector<Flag> getBools(int32_t row, int32_t column, char separator) const
    {
        return Util::BoolsParse(getStr(row, column), separator);
    }
    // The caller has to name T, since no argument tells it.
    template <class T>
    T getJosnObjParse(int32_t row, int32_t column) const
    {
        return Util::JosnObjParse<T>(getStr(row, column));
    }
};

} // namespace CsvCommon
