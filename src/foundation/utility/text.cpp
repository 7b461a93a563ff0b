#include "foundation/utility/text.h"

#include "engine/text/parse.h"
#include "engine/text/text.h"

namespace XTools::Utility {

std::string ToMb(int64_t bytes)
{
    if (bytes <= 1024)
        return filled("{0} b", bytes);
    float kilobytes = float(bytes) * (1 / 1024.0f);
    if (kilobytes < 1024)
        return filled("{0:F1}k", kilobytes);
    return filled("{0:0.00}m", float(bytes) * (1 / 1048576.0f));
}

std::string ToString(const Vector4& v)
{
    return filled("{0},{1},{2},{3}", v.x, v.y, v.z, v.w);
}

std::string ToString(Vector2 v)
{
    return filled("{0},{1}", v.x, v.y);
}

std::string ToRect(const Rect& v)
{
    return filled("{0},{1},{2},{3}", v.x, v.y, v.width, v.height);
}

std::vector<float> readNumbers(std::string_view text, size_t count)
{
    std::vector<float> numbers;
    for (auto part : split(text, ",")) {
        if (numbers.size() == count)
            break;
        auto number = parseNumber<float>(part);
        if (!number)
            break;
        numbers.push_back(*number);
    }
    if (numbers.size() < count)
        throw std::invalid_argument(filled("\"{0}\" does not hold {1} numbers", text, count));
    return numbers;
}

Vector4 ToVector4(std::string_view cols)
{
    auto n = readNumbers(cols, 4);
    return {n[0], n[1], n[2], n[3]};
}

Vector2 ToVector2(std::string_view cols)
{
    auto n = readNumbers(cols, 2);
    return {n[0], n[1]};
}

std::vector<std::string> SplitURL(std::string_view text)
{
    std::vector<std::string> urls;
    for (auto part : split(text, ","))
        if (!part.empty())
            urls.emplace_back(part);
    return urls;
}

std::string UnionURL(const std::vector<std::string>& urls)
{
    std::string text;
    for (auto& url : urls)
        text += (&url == &urls.front() ? "" : ",") + url;
    return text;
}

} // namespace XTools::Utility
