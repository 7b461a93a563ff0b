#include "engine/draw/shader.h"

namespace {

struct Names {
    std::deque<std::string> byId;
    std::unordered_map<std::string_view, PropertyId> ids;
};

Names& names()
{
    static Names all;
    return all;
}

} // namespace

PropertyId propertyId(std::string_view name)
{
    auto& [byId, ids] = names();
    if (auto found = ids.find(name); found != ids.end())
        return found->second;
    auto id = PropertyId(byId.size());
    ids.emplace(byId.emplace_back(name), id);
    return id;
}

const std::string& propertyName(PropertyId id)
{
    return names().byId.at(size_t(id));
}
