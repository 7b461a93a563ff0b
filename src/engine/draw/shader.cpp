/*
 * Numbers property names from 0 in the order they are first asked for.
 */
#include "engine/draw/shader.h"

PropertyId propertyId(std::string_view name)
{
    static std::map<std::string, PropertyId, std::less<>> ids;
    auto found = ids.find(name);
    return found != ids.end() ? found->second
                              : ids.emplace(name, PropertyId(ids.size())).first->second;
}
