/*
 * Turns attribute ids and numbers into rows of name, value and gain. AttributePanel builds one
 * AttributeData for each visible attribute and hands the list to its tile view;
 * AttributeCompontent unpacks such a record into an AttributeItem. The item takes the value first
 * and the gain second, because the first call hides the gain and decides how it is formatted.
 */
#include "panels/widgets/attributes.h"

#include "config/records/growth/attribute.h"
#include "modules/player/attribute_common.h"

namespace TQ::UI {

void AttributeItem::SetDataWithAttrId(const std::string& attrId, float value)
{
    HOTFIX(SetDataWithAttrId, attrId, value);
    setShown(diffObj, false);
    auto info = Config::AttributeCommon::GetAttributeInfo(attrId, value);
    // Kept for SetDiffValue, which has no id to look it up with.
    isRate = info.isRate;
    nameTxt->setText(info.name);
    valueTxt->setText((showAdd && value > 0 ? "+" : "") + info.value);
}

void AttributeItem::SetDiffValue(float change)
{
    HOTFIX(SetDiffValue, change);
    setShown(diffObj, change != 0);
    if (change == 0)
        return;
    diffValueTxt->setText("+" + Config::AttributeCommon::ValueText(std::abs(change), isRate));
    diffValueTxt->setColor({0, 1, 0, 1});
}

void AttributeCompontent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto data = item.as<AttributeData>()) {
        attributeItem->SetDataWithAttrId(data->attrid, data->value);
        attributeItem->SetDiffValue(data->addValue);
    }
}

void AttributePanel::Init()
{
    HOTFIX(Init);
    itemTileView->Init();
}

void AttributePanel::SetData(const Config::AttributeMap& attributes,
                             const Config::AttributeMap& next)
{
    HOTFIX(SetData, attributes, next);
    std::vector<AttributeData> rows;
    for (auto& [name, value] : attributes) {
        auto row = Config::AttributeConfigLO::TryGetValue(name);
        auto later = next.find(name);
        // An attribute at 100 now and 120 next gets an addValue of 20; one that is absent from
        // next gets 0, which hides its gain. Names found only in next get no row.
        if (row && row->isShow)
            rows.push_back({name, value, later == next.end() ? 0 : later->second - value});
    }
    itemTileView->SetDatas(rows);
}

void PlayerAttributeItemComponent::SetData(const Any& item)
{
    HOTFIX(SetData, item);
    if (auto data = item.as<PlayerAttributeItem>()) {
        attributeItem->SetDataWithAttrId(data->attrId, data->attrValue);
        setShown(bg, data->showBG);
    }
}

} // namespace TQ::UI

DESCRIBE(TQ::UI::AttributeItem);
DESCRIBE(Ref<TQ::UI::AttributeItem>);
DESCRIBE(TQ::UI::AttributePanel);
DESCRIBE(Ref<TQ::UI::AttributePanel>);
