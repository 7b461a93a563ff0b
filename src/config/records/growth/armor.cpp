#include "config/records/growth/armor.h"

namespace Config {

void ArmorStarConfigLO::OnAllLoadEnd()
{
    ArmorStarDict.clear();
    ArmorStartCountDict.clear();
    for (auto& [id, row] : Alls) {
        ArmorStarDict.try_emplace({row->armorId, row->level}, row);
        ++ArmorStartCountDict[row->armorId];
    }
}

void ArmorEnhancePropertyConfigLO::OnAllLoadEnd()
{
    ArmorEnhanceTypeDict.clear();
    for (auto& [id, row] : Alls)
        ArmorEnhanceTypeDict[row->enhanceType].push_back(row);
}

} // namespace Config
