#include "engine/place.h"

#include "engine/text/text.h"

std::string placeText(std::source_location place)
{
    std::string_view file = place.file_name(); // which may lead over the build's folder
    for (std::string_view top : {"/src/", "/tests/", "/tools/", "/benchmarks/"})
        if (size_t at = file.rfind(top); at != file.npos)
            file.remove_prefix(at + 1);
    return filled("{0}:{1}", file, place.line());
}
