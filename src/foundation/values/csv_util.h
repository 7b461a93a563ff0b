#pragma once
#include "engine/files/json.h"
#include "foundation/log/log.h"
#include "foundation/values/flag.h"

/// The cells of text tables: taken apart, read as values, written.
///
/// An empty text is the default. One that is no such value is too, with an error in the log.
namespace CsvCommon::Util {

int32_t IntParse(std::string_view text, int32_t byDefault = 0);
int64_t LongParse(std::string_view text, int64_t byDefault = 0);
float FloatParse(std::string_view text, float byDefault = 0);
/// Everything is true but "0..." and "false".
bool BoolParse(std::string_view text, bool byDefault = false);

std::vector<int32_t> IntsParse(std::string_view text, char separator);
std::vector<float> FloatsParse(std::string_view text, char separator);
std::vector<Flag> BoolsParse(std::string_view text, char separator);

template <class T>
T JosnObjParse(std::string_view text)
{
    if (text.empty())
        return {};
    try {
        return fromJson<T>(text);
    } catch (...) {
        Log::Error("str:{0} type:{1} error!", text, typeName<T>());
        Log::Caught();
        return {};
    }
}

/// Quotation marks stay, \n becomes a line break, and a separator at the end adds no cell. False
/// for the empty line.
bool Split(std::string_view line, std::vector<std::string>& cells, char separator);
/// One line a row, without quoting.
std::string Write(const std::vector<std::vector<std::string>>& rows, char separator);

} // namespace CsvCommon::Util
