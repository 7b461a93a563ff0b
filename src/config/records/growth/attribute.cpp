#include "config/records/growth/attribute.h"

void Config::AttributeConfigLO::OnAllLoadEnd()
{
    NeedShowAttributes.clear();
    for (auto& [id, row] : Alls)
        if (row->isShow)
            NeedShowAttributes.emplace(id, 0.f);
}
