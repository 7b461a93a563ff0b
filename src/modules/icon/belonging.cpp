/*
 * Turns icon data into the plain values that the tips' buttons need: equipment counts as one
 * piece, an item without a Vo gets the id 0, and other icon data yields an empty Belonging.
 */
#include "modules/icon/belonging.h"

#include "modules/equip/equip_data.h"
#include "modules/icon/item_data.h"

namespace TQ {

needs::Belonging belongingOf(const Any& iconData)
{
    using needs::Belonging;
    if (auto equip = iconData.as<EquipData>())
        return {Belonging::Equip, equip->Vo->id, equip->code, 1, equip->equipConfigLO->equipLv,
                equip->IsLocked()};
    if (auto item = iconData.as<ItemData>())
        return {Belonging::Item, item->Vo ? item->Vo->id : 0, item->code,
                saturate<int32_t>(item->amount)};
    if (!iconData.as<IIconData>())
        throw BadValue(filled("{0} is no icon data", iconData.type().name));
    return {};
}

} // namespace TQ
