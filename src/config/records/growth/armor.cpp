#include "config/records/growth/armor.h"

namespace Config {

// Made when somebody first asks after a load: few players get so far.
static auto& stars = *new ArmorStarConfigLO::Stars;
static auto& steps = *new std::map<int32_t, int32_t>;
static auto& lines = *new ArmorEnhancePropertyConfigLO::Lines;

void ArmorStarConfigLO::OnAllLoadEnd()
{
    stars.clear();
    steps.clear();
}

const ArmorStarConfigLO::Stars& ArmorStarConfigLO::ArmorStarDict()
{
    if (stars.empty())
        for (auto& [id, row] : Alls) {
            stars.try_emplace({row->armorId, row->level}, row);
            ++steps[row->armorId];
        }
    return stars;
}

const std::map<int32_t, int32_t>& ArmorStarConfigLO::ArmorStartCountDict()
{
    ArmorStarDict();
    return steps;
}

void ArmorEnhancePropertyConfigLO::OnAllLoadEnd()
{
    lines.clear();
}

const ArmorEnhancePropertyConfigLO::Lines& ArmorEnhancePropertyConfigLO::ArmorEnhanceTypeDict()
{
    if (lines.empty())
        for (auto& [id, row] : Alls)
            lines[row->enhanceType].push_back(row);
    return lines;
}

} // namespace Config
