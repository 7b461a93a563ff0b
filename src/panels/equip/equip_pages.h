#pragma once
#include "modules/equip/equip_data.h"
#include "modules/reply.h"
#include "panels/widgets/attributes.h"
#include "panels/widgets/common_cost.h"

namespace TQ::UI {

/// Raises the level of the part on which a piece is worn.
class UpgradePage : public Component {
public:
    void Init();
    void SetData(const EquipPtr& equip, Action onUpgrade, Action onSuperUpgrade);

    Ref<Text> levelTxt, gradeTxt;
    std::vector<Ref<AttributeItem>> basicAttrs;
    Ref<Button> upgradeBtn, superUpgradeBtn; // once, ten times
    Ref<CommonCost> upgradeCost;
    Ref<SceneObject> maxTips;
    Action onUpgradeClick, onSuperUpgradeClick;
    Config::CostSO costItem; // of one upgrade

private:
    void RunIfPaid(Action action);

    REFLECT_DERIVED(UpgradePage, Component, levelTxt, gradeTxt, basicAttrs, upgradeBtn,
                    superUpgradeBtn, upgradeCost, maxTips, onUpgradeClick, onSuperUpgradeClick,
                    costItem, Init, SetData)
};

/// Takes the attributes of a piece to their next step.
class RecastPage : public Component {
public:
    void Init();
    void SetData(const EquipPtr& equip, Action onRecast);

    std::vector<Ref<AttributeItem>> basicAttrs, additionalAttrs;
    Ref<Button> recastBtn;
    Ref<CommonCost> recastCost;
    Ref<SceneObject> maxTips;
    Action onRecastClick;
    REFLECT_DERIVED(RecastPage, Component, basicAttrs, additionalAttrs, recastBtn, recastCost,
                    maxTips, onRecastClick, Init, SetData)
};

} // namespace TQ::UI
