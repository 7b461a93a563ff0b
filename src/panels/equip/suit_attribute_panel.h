#pragma once
#include "config/records/growth/equip.h"
#include "panels/screen.h"

namespace TQ::UI {

/// The bonus for a whole set of one quality, or why there is none.
class SuitAttributeItem : public Component {
public:
    void SetData(Ptr<const Config::EquipQualityAttrsConfigLO> bonus, bool isCurrent);

    Ref<Text> suitInfoTxt, tipsTxt;
    Ref<ItemTileView> attributeList;
    REFLECT_DERIVED(SuitAttributeItem, Component, suitInfoTxt, tipsTxt, attributeList)
};

/// What the quality of the worn set gives, and what the next one would.
class SuitAttributePanel : public UIPanelBase {
public:
    Ref<SuitAttributeItem> currentSuit, nextSuit;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(SuitAttributePanel, UIPanelBase, currentSuit, nextSuit)
};

} // namespace TQ::UI
