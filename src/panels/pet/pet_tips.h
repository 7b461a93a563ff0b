#pragma once
#include "app/markers/badge_manager.h"
#include "config/records/growth/pet.h"
#include "engine/ui/slider.h"
#include "net/messages/pet.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"
#include "panels/widgets/common_icon.h"
#include "ui/widgets/grey_object.h"

namespace TQ::UI {

/// How far a pet is on the way to its next quality.
void showQualityExp(const Ref<Slider>& bar, const Ref<Text>& text, int64_t exp, int32_t needed);
/// The same where there is none.
void showTopQuality(const Ref<Slider>& bar, const Ref<Text>& text);

/// One of the player's pets, and all that can be done with it. It is shown with a PetVo.
class PetTips : public UIPanelBase {
public:
    void RefreshData();

    Ref<Text> txt_PetName, txt_Fight, txt_Exp, txt_PetSkill, material_Num;
    Ref<CommonIcon> pet_Icon, material_Icon;
    Ref<Slider> slider_Exp;
    Ref<AttributePanel> attributePanel_Base, attributePanel_Addition;
    Ref<StateRoot> state_Btn;     // 1: it fights
    Ref<StateRoot> state_Upgrade; // 1: it has the highest level
    Ref<Button> btn_Reset, btn_Battle, btn_Rest, btn_Upgrade, btn_Devour;
    Ref<CommonCost> commonCost;
    Ref<GreyObject> grey_Upgrade, grey_Devour;
    Ref<BadgeComponent> badge;
    Shared<NetProto::PetVo> petVo;

protected:
    void OnInit() override;
    void OnShow(const Any& args) override;
    void OnRefresh(const Any& args) override;

private:
    // Never null:
    Ptr<const Config::PetQualityConfigLO> Quality() const;
    Ptr<const Config::PetLevelConfigLO> Level(int32_t more = 0) const;

    void ShowQuality();
    void ShowLevel();
    void ShowCosts(const std::vector<Config::CostSO>& costs);
    void ShowSkills();
    void OnBattle();
    void OnRest();
    void OnUpgrade();
    void OnReset();
    void OnDevour();

    REFLECT_DERIVED(PetTips, UIPanelBase, txt_PetName, txt_Fight, txt_Exp, txt_PetSkill,
                    material_Num, pet_Icon, material_Icon, slider_Exp, attributePanel_Base,
                    attributePanel_Addition, state_Btn, state_Upgrade, btn_Reset, btn_Battle,
                    btn_Rest, btn_Upgrade, btn_Devour, commonCost, grey_Upgrade, grey_Devour, badge,
                    petVo, RefreshData)
};

} // namespace TQ::UI
