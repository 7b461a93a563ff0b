/*
 * Keeps indexes over the armour tables. A getter that finds its map empty fills it from Alls, and
 * OnAllLoadEnd empties the maps, so that the next call sees the new rows. Callers get references
 * to the shared maps, whose contents go at that point.
 */
#include "config/records/growth/armor.h"

#include "engine/reflection/hotfix.h"

namespace Config {

// Made when somebody first asks after a load: few players get so far.
static auto& stars = *new ArmorStarConfigLO::Stars;
static auto& steps = *new std::map<int32_t, int32_t>;
static auto& lines = *new ArmorEnhancePropertyConfigLO::Lines;

void ArmorStarConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    // Both must be emptied together: filling looks at stars alone, and would add to counts left in
    // steps.
    stars.clear();
    steps.clear();
}

void ArmorStarConfigLO::InitArmorStarDict()
{
    HOTFIX_STATIC(InitArmorStarDict);
    if (!stars.empty())
        return;
    for (auto& [id, row] : Alls) {
        stars.try_emplace({row->armorId, row->level}, row);
        // Counts rows, level 0 included: levels 0, 1 and 2 give 3.
        ++steps[row->armorId];
    }
}

const ArmorStarConfigLO::Stars& ArmorStarConfigLO::ArmorStarDict()
{
    if (stars.empty())
        InitArmorStarDict();
    return stars;
}

const std::map<int32_t, int32_t>& ArmorStarConfigLO::ArmorStartCountDict()
{
    if (steps.empty())
        InitArmorStarDict();
    return steps;
}

void ArmorEnhancePropertyConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    lines.clear();
}

void ArmorEnhancePropertyConfigLO::InitArmorEnhanceTypeDict()
{
    HOTFIX_STATIC(InitArmorEnhanceTypeDict);
    // The rows of a line keep the order of Alls; nothing sorts them by level.
    if (lines.empty())
        for (auto& [id, row] : Alls)
            lines[row->enhanceType].push_back(row);
}

const ArmorEnhancePropertyConfigLO::Lines& ArmorEnhancePropertyConfigLO::ArmorEnhanceTypeDict()
{
    if (lines.empty())
        InitArmorEnhanceTypeDict();
    return lines;
}

} // namespace Config
