#include "engine/place.h"

#include "engine/text.h"

std::string placeText(std::source_location place)
{
    constexpr std::string_view own = std::source_location::current().file_name();
    constexpr std::string_view root = own.substr(0, own.rfind("src/engine/place.cpp"));
    std::string_view file = place.file_name();
    if (file.starts_with(root))
        file.remove_prefix(root.size());
    return filled("{0}:{1}", file, place.line());
}
