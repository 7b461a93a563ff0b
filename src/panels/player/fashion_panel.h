/*
 * Declares the screens around fashions: a wardrobe panel with a model and a list of tiles, the row
 * that such a tile shows, and a panel that presents a single fashion. Both panels hold a
 * FashionTalentPanel, so a change to that component reaches both of them. It is given a plain
 * fashion id, while the row is given its data as an Any, like other tiles.
 */
#pragma once
#include "battle/models/rt_model.h"
#include "config/records/growth/fashion.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"

namespace TQ {
struct FashionItemData;
}

namespace TQ::UI {

/// The talent of some clothes, folded up until the player asks.
class FashionTalentPanel : public Component {
public:
    // Not an override: the owner calls it with an id. It is also named in the reflection list
    // below, unlike Unfold.
    void SetData(int32_t fashionId);

    void onDisabled() override;

    Ref<StateRoot> stateRoot;
    Ref<Button> btn_Talent, btn_TalenSkill;
    Ref<SceneObject> obj_Ground, obj_TalentSkill; // which those unfold
    Ref<Text> txt_Name, txt_Desc, txt_TalentSkillDesc;
    Ref<AttributePanel> attributePanel;
    Ref<Image> img_Icon;
    // Both parts start folded, and each has a flag of its own.
    bool isShow = false, isShowTalentSkill = false;

private:
    // Takes the state of both parts at once, so whoever changes one has to pass on what the other
    // should be.
    void Unfold(bool details, bool skill);

    REFLECT_DERIVED(FashionTalentPanel, Component, stateRoot, btn_Talent, btn_TalenSkill,
                    obj_Ground, obj_TalentSkill, txt_Name, txt_Desc, txt_TalentSkillDesc,
                    attributePanel, img_Icon, isShow, isShowTalentSkill, SetData)
};

/// The row of a FashionItemData.
class FashionComponent : public ItemComponentBase {
public:
    // The values number the states of state_Btn: Buy is 0, PutOn 1, PutOff 2 and Nothing 3.
    // Reordering them means reordering the states in the template.
    enum Offer : int32_t { Buy, PutOn, PutOff, Nothing };

    void SetData(const Any& item) override;

    Ref<StateRoot> state_Select, state_Btn; // the latter by Offer
    Ref<CommonIcon> commonIcon;
    Ref<Text> txt_Name, txt_Attribute, text_Open;
    Ref<CommonCost> commonCost;
    Ref<Button> btn_Active, btn_PutOn, btn_PutOff;

private:
    void ShowOffer(const FashionItemData& data);

    REFLECT_DERIVED(FashionComponent, ItemComponentBase, state_Select, state_Btn, commonIcon,
                    txt_Name, txt_Attribute, text_Open, commonCost, btn_Active, btn_PutOn,
                    btn_PutOff)
};

/// The wardrobe, where the hero tries on whatever the player chooses.
class FashionPanel : public UIPanelBase {
public:
    Ref<RTModel> rTModel;
    Ref<StateRoot> state_Fashion; // 0: clothes; else a kind of weapon
    Ref<Button> btn_js, btn_sdq, btn_ssq, btn_hjt, btn_dsn;
    Ref<ItemTileView> fashion_TileView;
    Ref<FashionTalentPanel> fashionTalentPanel;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowTalent(int32_t fashionId);
    void SetFashionData();
    void OnTabsChanged();
    void RefreshData();
    void OnSelectFashion(int32_t index);

    REFLECT_DERIVED(FashionPanel, UIPanelBase, rTModel, state_Fashion, btn_js, btn_sdq, btn_ssq,
                    btn_hjt, btn_dsn, fashion_TileView, fashionTalentPanel)
};

/// Presents the fashion whose id it is shown with.
class RoleRewardPanel : public UIPanelBase {
public:
    Ref<RTModel> role;
    Ref<Button> gotoBtn;
    Ref<FashionTalentPanel> talentPanel;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

    REFLECT_DERIVED(RoleRewardPanel, UIPanelBase, role, gotoBtn, talentPanel)
};

} // namespace TQ::UI
