/*
 * Reads table cells as numbers, flags and lists, and cuts and joins rows. The parsers of single
 * numbers share one helper, which takes an empty text silently as the default and logs an
 * unreadable one. The list parsers hand those same functions to a second helper, which applies
 * them piece by piece.
 */
#include "foundation/values/csv_util.h"

#include "engine/text/parse.h"
#include "foundation/codes/escapes.h"

std::string readEscapes(std::string_view text)
{
    return replaced(replaced(text, "\\n", "\n"), "\\r", "\r");
}

std::string_view takeLine(std::string_view& text)
{
    auto line = text.substr(0, text.find_first_of("\r\n"));
    text.remove_prefix(line.size());
    // "\r\n" goes as one break. The minimum covers a last line without a break, after which there
    // is nothing left to remove.
    text.remove_prefix(text.starts_with("\r\n") ? 2 : std::min<size_t>(text.size(), 1));
    return line;
}

namespace CsvCommon::Util {
namespace {

template <class T>
T number(std::string_view text, T byDefault, std::string_view failure)
{
    if (text.empty())
        return byDefault;
    auto value = parseNumber<T>(text);
    if (!value)
        Log::Error(failure, text);
    return value.value_or(byDefault);
}

template <class T, class Parse>
std::vector<T> numbers(std::string_view text, char separator, Parse parse)
{
    std::vector<T> values;
    // An unreadable piece becomes 0 rather than being left out, so later values keep their places:
    // "1,x,3" gives 1, 0, 3.
    for (auto piece : split(text, {&separator, 1}))
        values.push_back(parse(piece, 0));
    return values;
}

} // namespace

int32_t IntParse(std::string_view text, int32_t byDefault)
{
    return number(text, byDefault, "int.TryParse Error! str:{0}");
}

int64_t LongParse(std::string_view text, int64_t byDefault)
{
    return number(text, byDefault, "long.TryParse Error! str : {0}");
}

float FloatParse(std::string_view text, float byDefault)
{
    return number(text, byDefault, "float.TryParse Error! str : {0}");
}

bool BoolParse(std::string_view text, bool byDefault)
{
    if (text.empty())
        return byDefault;
    // Only the first character is compared with 0, so "0.5" and "01" are false while "no" is true.
    return text[0] != '0' && !equalIgnoringCase(text, "false");
}

std::vector<int32_t> IntsParse(std::string_view text, char separator)
{
    return text.empty() ? std::vector<int32_t>() : numbers<int32_t>(text, separator, IntParse);
}

std::vector<float> FloatsParse(std::string_view text, char separator)
{
    return text.empty() ? std::vector<float>() : numbers<float>(text, separator, FloatParse);
}

std::vector<Flag> BoolsParse(std::string_view text, char separator)
{
    return numbers<Flag>(text, separator, BoolParse);
}

bool Split(std::string_view line, std::vector<std::string>& cells, char separator)
{
    cells.clear();
    auto pieces = split(line, {&separator, 1});
    // Just one empty piece is dropped: "a,b," gives two cells, "a,b,," gives three with the last
    // one empty.
    if (pieces.back().empty())
        pieces.pop_back();
    for (auto piece : pieces)
        cells.push_back(replaced(piece, "\\n", "\n"));
    return !line.empty();
}

std::string Write(const std::vector<std::vector<std::string>>& rows, char separator)
{
    std::string text;
    for (auto& row : rows) {
        for (size_t i = 0; i < row.size(); ++i) {
            if (i)
                text += separator;
            text += row[i];
        }
        text += '\n';
    }
    return text;
}

} // namespace CsvCommon::Util
