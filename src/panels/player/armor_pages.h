#pragma once
#include "config/records/growth/armor.h"
#include "engine/ui/slider.h"
#include "net/messages/armor.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The level that all armours share.
class ArmorLevelUpPage : public Component {
public:
    void OnInit();
    void OnShow(const NetProto::ArmorInfo& armor); // its id is 0 while the player has none
    void OnHide();

    Ref<Text> nameLvTxt, speedValTxt, materialNameTxt, materialNumTxt;
    std::vector<Ref<AttributeItem>> attributes;
    Ref<SceneObject> materialArea;
    Ref<CommonIcon> materialIcon;
    Ref<CommonCost> coinCost;
    Ref<Button> wearBtn, takeOffBtn, levelUpBtn;
    Ref<StateRoot> levelUpState; // 1: the highest level
    NetProto::ArmorInfo Data;

private:
    void ShowAttributes();
    void ShowCosts();

    REFLECT_DERIVED(ArmorLevelUpPage, Component, nameLvTxt, speedValTxt, materialNameTxt,
                    materialNumTxt, attributes, materialArea, materialIcon, coinCost, wearBtn,
                    takeOffBtn, levelUpBtn, levelUpState, Data)
};

/// The row of an ArmorEnhancePropertyConfigLO, named after its material.
class ArmorEnhanceComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<CommonIcon> icon;
    Ref<Text> nameTxt, numTxt;
    Ref<Slider> numSld;
    std::vector<Ref<Text>> attrTxt;
    REFLECT_DERIVED(ArmorEnhanceComponent, ItemComponentBase, icon, nameTxt, numTxt, numSld,
                    attrTxt)
};

/// The lines in which the armour is enhanced, all with one request.
class ArmorEnhancePage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();

    Ref<ItemTileView> armorList;
    Ref<Button> useBtn;

private:
    void Enhance();

    REFLECT_DERIVED(ArmorEnhancePage, Component, armorList, useBtn)
};

struct ArmorUpStarData {
    NetProto::ArmorInfo info; // without stars, if it is not owned
    Ptr<const Config::ArmorConfigLO> lo;
    bool unlock = false; // owned
    REFLECT(ArmorUpStarData, info, lo, unlock)
};

/// The row of an ArmorUpStarData.
class ArmorUpStarComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<CommonIcon> icon;
    Ref<Text> nameTxt, accessTipsTxt;
    std::vector<Ref<StateRoot>> stars; // 1: lit
    std::vector<Ref<Text>> upStarAttrTxts, wearAttrTxts;
    Ref<Button> wearBtn, takeOffBtn, upStarBtn, btn;
    Ref<SceneObject> btnArea;
    ArmorUpStarData Data;

private:
    void ShowStars();
    void UpStar();

    REFLECT_DERIVED(ArmorUpStarComponent, ItemComponentBase, icon, nameTxt, accessTipsTxt, stars,
                    upStarAttrTxts, wearAttrTxts, wearBtn, takeOffBtn, upStarBtn, btn, btnArea,
                    Data)
};

/// All armours that there are, with their stars.
class ArmorUpStarPage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();

    Ref<ItemTileView> itemList;
    REFLECT_DERIVED(ArmorUpStarPage, Component, itemList)
};

} // namespace TQ::UI
