#pragma once
#include "engine/ui/slider.h"
#include "modules/pet/pet_module.h"
#include "panels/widgets/common_icon.h"

namespace TQ::UI {

/// The row of a shared PetSelectData.
class PetDevourComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<StateRoot> state_Select;
    Ref<CommonIcon> itemIcon;
    Ref<Button> btn_Select;
    Shared<PetSelectData> petSelectData;

private:
    void OnClick();

    REFLECT_DERIVED(PetDevourComponent, ItemComponentBase, state_Select, itemIcon, btn_Select,
                    petSelectData)
};

/// Feeds other pets to the PetVo that it is shown with.
class PetDevourTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<CommonIcon> ItemIcon_Current, ItemIcon_Next;
    Ref<StateRoot> state_CurrentName, state_NextName; // by grade
    Ref<ItemTileView> Pet_TileView;
    Ref<Text> txt_Return, txt_Exp;
    Ref<Slider> slider_Exp;
    Ref<Button> btn_Check, btn_Devour;
    Ref<StateRoot> stateRoot; // 1: it has the highest quality
    PetModule::Pet petVo;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnHide() override;

private:
    void ShowNextQuality();
    void OnDevour();

    REFLECT_DERIVED(PetDevourTips, UIPanelBase, ItemIcon_Current, ItemIcon_Next, state_CurrentName,
                    state_NextName, Pet_TileView, txt_Return, txt_Exp, slider_Exp, btn_Check,
                    btn_Devour, stateRoot, petVo, RefreshData)
};

/// The row of a shared PetVarSelectData.
class PetDevourSelectComponent : public ItemComponentBase {
public:
    void SetData(const Any& item) override;

    Ref<Text> txt_Name;
    Ref<StateRoot> state_Select;
    Ref<Button> button;
    REFLECT_DERIVED(PetDevourSelectComponent, ItemComponentBase, txt_Name, state_Select, button)
};

/// Chooses the pets to be devoured by their grades, of those that neither fight nor have grown.
class PetDevourSelectTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<ItemTileView> grade_TileView;
    Ref<Button> btn_Confirm;
    std::vector<Shared<PetVarSelectData>> petGradeSelectList;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;

private:
    void OnConfirm();

    REFLECT_DERIVED(PetDevourSelectTips, UIPanelBase, grade_TileView, btn_Confirm, RefreshData,
                    petGradeSelectList)
};

} // namespace TQ::UI
