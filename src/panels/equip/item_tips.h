#pragma once
#include "modules/equip/equip_data.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// Something that can be done with the thing.
class ItemTipsOperateBtn : public Component {
public:
    /// Shown, beside the original.
    static ItemTipsOperateBtn& Clone(const Ref<SceneObject>& original);
    void SetData(const std::string& txt, const std::string& img, std::function<void()> action);

    void onCreated() override;

    Ref<Text> btnTxt;
    Ref<Image> btnImg;
    std::function<void()> OnClick;
    REFLECT_DERIVED(ItemTipsOperateBtn, Component, btnTxt, btnImg, OnClick, SetData)
};

/// A slot for a gem, and what the gem in it adds.
class GemAttributeItem : public Component {
public:
    void SetData(int32_t gemId); // 0: empty

    Ref<Image> icon;
    Ref<Text> nameTxt, valueTxt;
    REFLECT_DERIVED(GemAttributeItem, Component, icon, nameTxt, valueTxt, SetData)
};

/// All that there is to know of a thing, in the sections that suit its kind.
class ItemTips : public Component {
public:
    void SetData(const IconDataPtr& data);

    void onDisabled() override;

    Ref<Image> itemInfoBg;
    Ref<CommonIcon> itemIcon;
    Ref<Text> itemNameTxt, itemType, itemQuality, itemLevelNeed, itemAmount;
    Ref<SceneObject> description, access, basicAttribute, additionalAttribute, preciousStones;
    Ref<SceneObject> suitSeries, buttons, defaultOperate;
    Ref<Text> descTxt, accessTxt, suitTitle;
    std::vector<Ref<AttributeItem>> basicAttrs, additionAttrs;
    std::vector<Ref<GemAttributeItem>> gemAttrs;
    std::vector<Ref<Text>> suitAttrTxts;
    Ref<Button> lockBtn;
    Ref<StateRoot> lockState; // 1: locked

    bool NeedShowBtns = true;
    IconDataPtr currentItem;
    std::vector<Ref<ItemTipsOperateBtn>> operates;

private:
    void ShowHead();
    void ShowTexts();
    void ShowAttributes(const EquipPtr& equip);
    void ShowGems(const EquipPtr& equip);
    void ShowSuit(const EquipPtr& equip);
    void ShowLock(const EquipPtr& equip);
    void ShowOperates(const EquipPtr& equip);
    void ClearOperates();

    REFLECT_DERIVED(ItemTips, Component, itemInfoBg, itemIcon, itemNameTxt, itemType, itemQuality,
                    itemLevelNeed, itemAmount, description, access, basicAttribute,
                    additionalAttribute, preciousStones, suitSeries, buttons, defaultOperate,
                    descTxt, accessTxt, suitTitle, basicAttrs, additionAttrs, gemAttrs,
                    suitAttrTxts, lockBtn, lockState, NeedShowBtns, currentItem, SetData, operates)
};

/// What a tap on an icon tells; a piece of equipment stands beside the one that is worn. It is
/// shown with an ItemTipsData.
class ItemTipsPanel : public UIPanelBase {
public:
    Ref<ItemTips> currentItemTips, usedItemTips;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(ItemTipsPanel, UIPanelBase, currentItemTips, usedItemTips)
};

} // namespace TQ::UI
