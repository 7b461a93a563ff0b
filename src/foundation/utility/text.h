#pragma once
#include "engine/math.h"
#include "engine/reflection/any.h"

/// Sizes, vectors, rectangles and lists as texts. Reading throws std::invalid_argument where
/// numbers are missing.
namespace XTools::Utility {

/// A number of bytes as "1024 b", "1.5k" or "2.25m".
std::string ToMb(int64_t bytes);

std::string ToString(const Vector4& v);
std::string ToString(Vector2 v);
std::string ToRect(const Rect& v);
Vector4 ToVector4(std::string_view cols);
Vector2 ToVector2(std::string_view cols);

/// "a,b": empty parts are left out.
std::vector<std::string> SplitURL(std::string_view text);
std::string UnionURL(const std::vector<std::string>& urls);

inline bool isInherited(const Type& type, const Type& baseType)
{
    return type.is(baseType);
}
inline std::string GetTypeName(const Type& type)
{
    return std::string(type.name);
}

/// The first numbers of a text with commas, as many as asked for.
std::vector<float> readNumbers(std::string_view text, size_t count);

} // namespace XTools::Utility
