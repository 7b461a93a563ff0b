#include "modules/icon/icon_data.h"

namespace TQ {

std::vector<Ptr<const Config::PortalLO>> operationsOf(const std::vector<int32_t>& ids)
{
    std::vector<Ptr<const Config::PortalLO>> all;
    for (int32_t id : ids)
        if (auto row = Config::PortalLO::Get(id))
            all.push_back(row);
    return all;
}

} // namespace TQ

DESCRIBE(TQ::IconDataBase);
