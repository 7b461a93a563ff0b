/*
 * Collects the attributes flagged isShow, each at 0, in one shared map. A call that finds it empty
 * fills it from Alls, and OnAllLoadEnd empties it so that changed flags take effect.
 */
#include "config/records/growth/attribute.h"

#include "engine/reflection/hotfix.h"

namespace Config {

static auto& needShowAttributes = *new AttributeMap;

const AttributeMap& AttributeConfigLO::NeedShowAttributes()
{
    HOTFIX_STATIC(NeedShowAttributes);
    if (needShowAttributes.empty())
        for (auto& [id, row] : Alls)
            if (row->isShow)
                needShowAttributes.emplace(id, 0.f);
    return needShowAttributes;
}

void AttributeConfigLO::OnAllLoadEnd()
{
    HOTFIX_STATIC(OnAllLoadEnd);
    needShowAttributes.clear();
}

} // namespace Config
