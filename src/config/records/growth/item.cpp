/*
 * Sorts an item into a tab of the bag: types 1 and 3 are Material, the rest Consumables.
 */
#include "config/records/growth/item.h"

#include "engine/reflection/hotfix.h"

using TQ::UI::PackType;

PackType Config::ItemCommon::GetPackType(const ItemConfigLO& item)
{
    HOTFIX_STATIC(GetPackType, item);
    return item.itemType == 1 || item.itemType == 3 ? PackType::Material : PackType::Consumables;
}
