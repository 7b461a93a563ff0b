/*
 * Declares the card list, its rows, and the two panels that a chosen card goes through. The page
 * holds the filter and rebuilds the list from it, while card rows and panels keep a PackCard in
 * Data for later button presses. Data is set when a card is shown, so a press acts on the card
 * that was shown last. The skill and suit rows keep no data and draw straight from an id.
 */
#pragma once
#include "modules/barrack/barrack_data.h"
#include "panels/widgets/common_cost.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// The barrack's page with all cards that there are.
class CardPackPage : public Component {
public:
    void OnInit();
    void OnShow();
    void OnHide();
    // Applies quality and onlyOwn to the module's cards; whoever changes either must call it for
    // the list to follow.
    void UpdatePackList();

    Ref<StateRoot> menuState; // 1 to 6, in the order of the buttons
    Ref<Button> allBtn, redBtn, orangeBtn, purpleBtn, blueBtn, greenBtn, filterBtn;
    Ref<SceneObject> filterChk;
    Ref<ItemTileView> cardList;
    // Flipped by OnFilter and left alone by OnShow, so the filter outlasts hiding the page.
    bool onlyOwn = false;
    int32_t quality = 0; // 0: all

private:
    void OnMenuChanged();
    void OnFilter();

    REFLECT_DERIVED(CardPackPage, Component, menuState, allBtn, redBtn, orangeBtn, purpleBtn,
                    blueBtn, greenBtn, filterBtn, filterChk, cardList, onlyOwn, quality, OnShow,
                    UpdatePackList)
};

/// The row of a PackCard.
class CardPackItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;
    void onCreated() override;

    Ref<Image> icon, frame, border;
    Ref<Text> amount, name;
    Ref<GreyObject> greyObj;
    Ref<Button> btn;
    // Has no lo until SetData gets a card with a config row; OnClick checks for that.
    PackCard Data;

private:
    void OnClick();

    REFLECT_DERIVED(CardPackItemComponent, ItemComponentBase, icon, frame, border, amount, name,
                    greyObj, btn, Data)
};

/// The row of a skill's id.
class CardSkillItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> skillName, skillDesc;
    REFLECT_DERIVED(CardSkillItemComponent, ItemComponentBase, skillName, skillDesc)
};

/// The row of a suit's id.
class CardSuitNameItemComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> suitName;
    REFLECT_DERIVED(CardSuitNameItemComponent, ItemComponentBase, suitName)
};

/// Tells all of a PackCard.
class CardTipsPanel : public UIPanelBase {
public:
    Ref<Image> background, cardFrame, cardIcon, cardBorder;
    Ref<Text> cardName, cardDesc, cardAccess, suitTitle;
    Ref<ItemTileView> skillList, suitList;
    Ref<Button> resloveBtn;
    // Handed on to CardReslovePanel by resloveBtn, which is shown only if canReslove is set.
    PackCard Data;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

    REFLECT_DERIVED(CardTipsPanel, UIPanelBase, background, cardFrame, cardIcon, cardBorder,
                    cardName, cardDesc, cardAccess, suitTitle, skillList, suitList, resloveBtn,
                    Data)
};

/// Takes some of a PackCard apart.
class CardReslovePanel : public UIPanelBase {
public:
    Ref<Image> cardFrame, cardIcon, cardBorder;
    Ref<Text> name, suit, ownAmount, numTxt;
    Ref<Button> subBtn, addBtn, maxBtn, resloveBtn, btn_HasCost, btn_GetCost;
    Ref<CommonCost> hasCost, getCost;
    PackCard Data;
    // After Select it lies between 1 and Data.amount, or equals Data.amount if that is below 1.
    int32_t selectedAmount = 0;
    // What one card yields; Select multiplies it by selectedAmount.
    Config::RewardSO singleReward;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    /// At least one and at most all.
    void Select(int64_t amount);
    // Sends selectedAmount, so Select must have run for the present Data.
    void OnReslove();

    REFLECT_DERIVED(CardReslovePanel, UIPanelBase, cardFrame, cardIcon, cardBorder, name, suit,
                    ownAmount, numTxt, subBtn, addBtn, maxBtn, resloveBtn, btn_HasCost, btn_GetCost,
                    hasCost, getCost, Data, selectedAmount, singleReward)
};

} // namespace TQ::UI
