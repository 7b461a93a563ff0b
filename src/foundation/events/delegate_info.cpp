/*
 * Turns the compiler's name for a callback's type into a short "Owner.Method" for the log.
 */
#include "foundation/events/delegate_info.h"

#include "engine/text/text.h"

namespace XTools::Utility {

std::string writtenIn(const char* compilerText)
{
    std::string place = typenames::dotted(typenames::aroundLambda(compilerText));
    // Without a parenthesis find answers npos, and min keeps the whole text.
    place.resize(std::min(place.find('('), place.size()));
    auto method = shortName(place);
    // Relies on the method being the tail of place.
    std::string_view owner(place.data(), place.size() - method.size());
    if (owner.ends_with('.'))
        owner.remove_suffix(1);
    return filled("{0}.{1}", shortName(owner), method);
}

std::string describeCallback(const char* compilerText)
{
    return "method target:null " + writtenIn(compilerText);
}

} // namespace XTools::Utility
