#pragma once
#include "config/rewards.h"
#include "panels/screen.h"

namespace TQ::UI {

/// One attribute: its name, its value, and what the next level adds.
class AttributeItem : public Component {
public:
    void SetDataWithAttrId(const std::string& attrId, float value);
    void SetDiffValue(float change);

    Ref<Text> nameTxt, valueTxt, diffValueTxt;
    Ref<SceneObject> diffObj;
    bool showAdd = false; // a "+" before the value
    bool isRate = false;
    REFLECT_DERIVED(AttributeItem, Component, nameTxt, valueTxt, diffValueTxt, diffObj, showAdd,
                    isRate, SetDataWithAttrId, SetDiffValue)
};

struct AttributeData {
    std::string attrid;
    float value = 0, addValue = 0;
    REFLECT(AttributeData, attrid, value, addValue)
};

/// The row of an AttributeData.
class AttributeCompontent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<AttributeItem> attributeItem;
    REFLECT_DERIVED(AttributeCompontent, ItemComponentBase, attributeItem)
};

/// A list of the attributes that players get to see.
class AttributePanel : public Component {
public:
    void Init();
    /// With the change to the next values, for those that have one.
    void SetData(const Config::AttributeMap& attributes, const Config::AttributeMap& next = {});

    Ref<ItemTileView> itemTileView;
    REFLECT_DERIVED(AttributePanel, Component, itemTileView, Init, SetData)
};

struct PlayerAttributeItem {
    std::string attrId;
    float attrValue = 0;
    bool showBG = false;
    REFLECT(PlayerAttributeItem, attrId, attrValue, showBG)
};

/// The row of a PlayerAttributeItem; every other one has a band behind it.
class PlayerAttributeItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<AttributeItem> attributeItem;
    Ref<SceneObject> bg;
    REFLECT_DERIVED(PlayerAttributeItemComponent, ItemComponentBase, attributeItem, bg)
};

} // namespace TQ::UI

DESCRIBED_ONCE(TQ::UI::AttributeItem);
DESCRIBED_ONCE(Ref<TQ::UI::AttributeItem>);
DESCRIBED_ONCE(TQ::UI::AttributePanel);
DESCRIBED_ONCE(Ref<TQ::UI::AttributePanel>);
